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

    void Collect(Session session)
    {
        var record = _gifts.RecordOf(session.Account);
        if (record.VideoDay is null || AreAllWatched(record))
            return;

        bool isRepeat = _server.Now < record.LastVideoClaim + RepeatsWithin;
        record.LastVideoClaim = _server.Now;
        if (isRepeat)
        {
            _gifts.Save(session.Account, record);
            return;
        }

        var reward = Tables.DailyVideos[record.VideosWatched];
        record.VideosWatched++;
        _gifts.Pay(session.Account, Reasons.DailyVideo, [reward], record);
        var answer = new JsonObject { ["reward"] = reward.ToJson() };
        if (AreAllWatched(record))
            answer["remainingTime"] = SecondsUntilNextList(record);
        session.Send("videoRewardCollected", answer);
    }
}
