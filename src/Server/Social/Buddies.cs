using System.Text.Json.Nodes;

namespace Server;

/// <summary>Whom a player can invite: the people of their private games, and a few residents, so that nobody begins alone.</summary>
sealed class Buddies
{
    const int ResidentsForEveryone = 4;

    readonly GameServer _server;

    public Buddies(GameServer server)
    {
        _server = server;
        server.Database.Upgrade("buddies",
            "CREATE TABLE IF NOT EXISTS buddies (account TEXT NOT NULL, buddy TEXT NOT NULL, PRIMARY KEY (account, buddy))");
        server.Boards.Started += Acquaint;
        server.Accounts.DeleteAlong("buddies", "account", "buddy");
        server.Profiles.WritingOwn += WriteProfile;
    }

    void WriteProfile(Session session, JsonObject profile, ProfileFields fields)
    {
        if (fields.Include("friends"))
            profile["friends"] = new JsonObject { ["FB"] = new JsonArray(), ["gameBuddies"] = ListFor(session) };
    }

    JsonArray ListFor(Session session)
    {
        var ids = _server.Database.Query("SELECT buddy FROM buddies WHERE account = ?1", row => row.GetString(0), session.Account.Id);
        var people = ids.Select(_server.Accounts.Find).OfType<Account>();
        return Json.List(people.Concat(_server.Residents.All.Take(ResidentsForEveryone)), buddy => Entry(buddy, session));
    }

    void Acquaint(Board board)
    {
        if (!board.Terms.IsAmongFriends)
            return;
        _server.Database.Transaction(() =>
        {
            foreach (var one in board.People)
            {
                foreach (var other in board.People.Where(other => other != one))
                    _server.Database.Execute("INSERT OR IGNORE INTO buddies VALUES (?1, ?2)", one.Account.Id, other.Account.Id);
            }
        });
    }

    JsonObject Entry(Account buddy, Session viewer)
    {
        var entry = new JsonObject
        {
            ["_id"] = buddy.Id,
            ["name"] = buddy.Name,
            ["isOnline"] = buddy.IsResident || _server.Main.IsOnline(buddy.Id),
            ["countryId"] = buddy.CountryId,
            ["image"] = buddy.PictureFor(viewer),
        };
        if (_server.Boards.StakeOf(buddy) is { } board)
            entry["board"] = board.Id;
        return entry;
    }
}
