using System.Text.Json.Nodes;
using Wire;

namespace Server;

/// <summary>"profileSent": a player's own record, or the card that others may see.</summary>
public sealed class Profiles
{
    /// <summary>What a client calls itself while it has no id of its own.</summary>
    const string UnknownOwnId = "id not found";

    readonly GameServer _server;

    internal Profiles(GameServer server)
    {
        _server = server;
        server.Main.On("loadLobby", (session, request) => session.Send("profileSent", Own(session, request["fields"].Text ?? "")));
        server.Main.On("sendProfile", SendAsked);
    }

    public void SendOwn(Account account) => _server.Main.Send(account.Id, "profileSent", Own);

    void SendAsked(Session session, Payload request)
    {
        string id = request["id"].Text ?? "";
        if (id is "" or UnknownOwnId || id == session.Account.Id)
            session.Send("profileSent", Own(session, request["fields"].Text ?? ""));
        else if (_server.Accounts.Find(id) is { } other)
            session.Send("profileSent", Card(other, session));
        else
            session.ShowError("This player is no longer here.");
    }

    /// <summary>
    /// A client reads a meaning into missing keys (no country, no membership), so the fields that it names can only add to the
    /// record. No fields at all means everything.
    /// </summary>
    JsonObject Own(Session session, string fields)
    {
        var profile = Own(session);
        if (fields == "" || fields.Split(' ').Contains("friends"))
            profile["friends"] = new JsonObject { ["FB"] = new JsonArray(), ["gameBuddies"] = _server.Feature<Buddies>().ListFor(session) };
        return profile;
    }

    JsonObject Own(Session session)
    {
        var account = session.Account;
        var profile = Card(account, session);
        profile["username"] = account.Username;
        profile["hasPurchased"] = false;
        profile["imageUpdateCost"] = 0;
        profile["imageUpdatePendingTime"] = 0;
        profile["dice"] = account.Dice;
        profile["boardSkin"] = account.BoardSkin;
        profile["levelUpReward"] = Reward.List(Levels.Rewards(account.Level));
        profile["timeBasedAssets"] = Running(("Membership", account.MembershipEnd), ("VideoCredit", account.VideoCreditEnd));
        profile["timeBasedRewards"] = Running(("xpBooster", account.XpBoosterEnd));
        profile["assets"]!["nuzoPoints"] = 0;
        profile["assets"]!["dices"] = Json.List(account.OwnedDice);
        profile["assets"]!["boardSkins"] = Json.List(account.OwnedBoardSkins);
        profile["stats"]!["withDraw"] = false;
        profile["stats"]!["nuzoProgramJoined"] = false;
        return profile;
    }

    JsonObject Card(Account account, Session viewer) => new()
    {
        ["id"] = account.Id,
        ["name"] = account.Name,
        ["image"] = account.PictureFor(viewer),
        ["countryId"] = account.CountryId,
        ["gender"] = account.Gender,
        ["bio"] = account.Bio,
        ["assets"] = new JsonObject
        {
            ["coins"] = account.Coins,
            ["diamonds"] = account.Diamonds,
            ["xps"] = account.Xp,
            ["chests"] = account.Chests,
            ["xpBoosters"] = SecondsUntil(account.XpBoosterEnd),
        },
        ["stats"] = Statistics(account.Stats, account.Level),
        ["timeBasedAssets"] = Running(("Membership", account.MembershipEnd)),
    };

    static JsonObject Statistics(Stats stats, int level) => new()
    {
        ["gamePlayed"] = stats.GamesPlayed,
        ["gameWon"] = stats.GamesWon,
        ["twoPlayerWon"] = stats.TwoPlayerWon,
        ["fourPlayerWon"] = stats.FourPlayerWon,
        ["privateWon"] = stats.PrivateWon,
        ["teamWon"] = stats.TeamWon,
        ["tournamentWon"] = 0,
        ["pawnKilled"] = stats.PawnsKilled,
        ["winRate"] = stats.WinPercent,
        ["winStreak"] = stats.WinStreak,
        ["badges"] = new JsonArray(),
        ["level"] = new JsonObject { ["number"] = level, ["name"] = Levels.Title(level) },
    };

    /// <summary>The seconds left of each time that still runs. A key that is there at all tells the client that it does.</summary>
    JsonObject Running(params (string Key, DateTimeOffset End)[] times) =>
        new(times.Where(time => time.End > _server.Now).Select(time => KeyValuePair.Create(time.Key, (JsonNode?)SecondsUntil(time.End))));

    int SecondsUntil(DateTimeOffset end) => (int)Math.Clamp(Math.Ceiling((end - _server.Now).TotalSeconds), 0, int.MaxValue);
}
