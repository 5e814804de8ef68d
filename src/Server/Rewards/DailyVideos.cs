using System.Text.Json.Nodes;

namespace Server;

/// <summary>Each day's list of videos, paid row by row. A list holds until the client asks for the next.</summary>
sealed class DailyVideos
{
    /// <summary>A client repeats its collect every three seconds until it is answered, and a video takes five.</summary>
    static readonly TimeSpan RepeatsWithin = TimeSpan.FromSeconds(4);

    readonly GameServer _server;
    readonly FreeRewards _gifts;

    public DailyVideos(GameServer server, FreeRewards gifts)
    {
        _server = server;
        _gifts = gifts;
        server.Main.On("sendVideoReward", (session, _) => SendList(session));
        server.Main.OnClaim("collectVideoReward", (session, _) => Collect(session));
    }

    Period Today => _server.Calendar.Today;

    static bool AreAllWatched(GiftRecord record) => record.VideosWatched >= Tables.DailyVideos.Count;

    int SecondsUntilNextList(GiftRecord record) => record.VideoDay == Today.Key ? Today.SecondsLeft(_server.Now) : 0;

    void SendList(Session session)
    {
        var record = _gifts.RecordOf(session.Account);
        if (record.VideoDay != Today.Key)
        {
            record.VideoDay = Today.Key;
            record.VideosWatched = 0;
            _gifts.Save(session.Account, record);
        }

        if (AreAllWatched(record))
        {
            session.Send("sendVideoRewardError", new() { ["remainingTime"] = SecondsUntilNextList(record) });
            return;
        }

        var rows = Json.List(Tables.DailyVideos.Index(), row =>
            new JsonObject { ["reward"] = row.Item.ToJson(), ["hasWatched"] = row.Index < record.VideosWatched });
        session.Send("videoRewardSent", new() { ["videoReward"] = rows });
    }

    /// <summary>
    /// A repeat means that the answer got lost: it comes again, and with it the true purse, as a client adds each answer.
    /// After the last video there is nothing else to collect, so whatever comes then is a repeat, also after a long reconnect.
    /// </summary>
    void Collect(Session session)
    {
        var record = _gifts.RecordOf(session.Account);
        if (record.VideoDay is null)
            return;

        bool isRepeat = AreAllWatched(record) || (record.VideosWatched > 0 && _server.Now < record.LastVideoClaim + RepeatsWithin);
        record.LastVideoClaim = _server.Now;
        if (!isRepeat)
            record.VideosWatched++;
        var reward = Tables.DailyVideos[record.VideosWatched - 1];
        _gifts.Pay(session.Account, Reasons.DailyVideo, isRepeat ? [] : [reward], record);
        Answer(session, record, reward);
        if (isRepeat)
            _server.Profiles.SendOwn(session.Account);
    }

    void Answer(Session session, GiftRecord record, Reward reward)
    {
        var answer = new JsonObject { ["reward"] = reward.ToJson() };
        if (AreAllWatched(record))
            answer["remainingTime"] = SecondsUntilNextList(record);
        session.Send("videoRewardCollected", answer);
    }
}
