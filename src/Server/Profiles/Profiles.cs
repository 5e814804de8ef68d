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
        server.Main.On("loadLobby", (session, request) => session.Answer("profileSent", () => Own(session, ProfileFields.Of(request))));
        server.Main.On("sendProfile", (session, request) => SendAsked(session, request["id"].Text ?? "", request));
        server.Club.On("sendProfile", (session, request) => SendAsked(session, request["userId"].Text ?? "", request));
    }

    /// <summary>A feature adds what anybody may see of an account. It is in the own profile too.</summary>
    public event Action<Account, Session, JsonObject>? WritingCard;

    /// <summary>A feature adds what only the player sees.</summary>
    public event Action<Session, JsonObject, ProfileFields>? WritingOwn;

    public void SendOwn(Account account) => _server.Main.Send(account.Id, "profileSent", session => Own(session, ProfileFields.Usual));

    /// <summary>On the session's own line, which may be the club line.</summary>
    public void SendOwn(Session session) => session.Answer("profileSent", () => Own(session, ProfileFields.Usual));

    void SendAsked(Session session, string id, Payload request)
    {
        if (id is "" or UnknownOwnId || id == session.Account.Id)
            session.Answer("profileSent", () => Own(session, ProfileFields.Of(request)));
        else if (_server.Accounts.Find(id) is { } other)
            session.Answer("profileSent", () => Card(other, session));
        else
            session.ShowError("This player is no longer here.");
    }

    /// <summary>A client reads a meaning into missing keys (no country, no membership), so named fields can only add to this.</summary>
    JsonObject Own(Session session, ProfileFields fields)
    {
        var account = session.Account;
        var profile = Card(account, session);
        profile["username"] = account.Username;
        profile["dice"] = account.Dice;
        profile["boardSkin"] = account.BoardSkin;
        profile["timeBasedAssets"] = Running(("Membership", account.MembershipEnd), ("VideoCredit", account.VideoCreditEnd));
        profile["timeBasedRewards"] = Running(("xpBooster", account.XpBoosterEnd));
        profile.Section("assets")["stake"] = _server.Boards.BookedStake(account);
        profile.Section("assets")["nuzoPoints"] = account.Points;
        profile.Section("assets")["dices"] = Json.List(account.OwnedDice);
        profile.Section("assets")["boardSkins"] = Json.List(account.OwnedBoardSkins);
        _server.Tell(WritingOwn, feature => feature(session, profile, fields));
        return profile;
    }

    JsonObject Card(Account account, Session viewer)
    {
        var card = account.WriteIdentity(Basics(account, viewer), viewer);
        _server.Tell(WritingCard, feature => feature(account, viewer, card));
        return card;
    }

    JsonObject Basics(Account account, Session viewer) => new()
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
        ["level"] = new JsonObject { ["number"] = level, ["name"] = Levels.Title(level) },
    };

    /// <summary>The seconds left of each time that still runs. A key that is there at all tells the client that it does.</summary>
    JsonObject Running(params (string Key, DateTimeOffset End)[] times) =>
        new(times.Where(time => time.End > _server.Now).Select(time => KeyValuePair.Create(time.Key, (JsonNode?)SecondsUntil(time.End))));

    internal int SecondsUntil(DateTimeOffset end) => (int)Math.Clamp(Math.Ceiling((end - _server.Now).TotalSeconds), 0, int.MaxValue);
}
