/*
 * Plays the part of the crowd that deals with buddies, chats and referrals. Socialize draws one
 * such deed and afterwards checks the buddy tables as a whole, while TendBuddy, Chat and
 * CollectReferrals also check their own results. Counts and random ids are read straight from the
 * database, so they do not rely on what the server answers.
 */
using System.Text.Json.Nodes;

namespace Server.Tests;

public sealed partial class CrowdTests
{
    /// <summary>
    /// Each of these tables must have no rows left once everybody is deleted.
    /// </summary>
    static readonly string[] SocialRows = ["buddy_requests", "chat_rooms", "chat_messages", "referrals", "links"];
    static readonly string[] BuddyEvents = ["requestGameBuddy", "acceptGameBuddy", "acceptGameBuddy", "rejectGameBuddy", "removeGameBuddy"];

    static readonly string[] ChatEvents =
    [
        "sendNewMessage", "sendNewMessage", "sendNewMessage", "markAsRead", "getRoomMessages", "getRoomMessages", "getRoomById",
        "getRoomsByUser", "getFriendRequests", "recordChatDeleteDate", "closeSocket",
    ];

    /// <summary>
    /// A chat connection is kept from one deed to the next and opened again only when it is no
    /// longer signed in.
    /// </summary>
    readonly Dictionary<ScriptedPlayer, ScriptedPlayer> _chats = [];

    void Socialize(ScriptedPlayer person)
    {
        // One time in four the other side is a resident. Otherwise it is anybody in the crowd,
        // perhaps the person itself.
        var other = _chance.Next(4) == 0 ? _mischief.Any(_world.Server.Residents.All) : _mischief.Any(_people).Account;
        Action deed = _chance.Next(10) switch
        {
            0 => () => CollectReferrals(person),
            1 => () => Checked("request", () => _world.Server.Feature<BuddyRequests>().Ask(other, person.Account)),
            < 5 => () => TendBuddy(person, other),
            _ => () => Chat(person, other),
        };
        deed();
        // A friendship is stored as two rows, one in each direction, so a row without its mirror
        // is an error.
        Require(Count("buddies WHERE (buddy, account) NOT IN (SELECT account, buddy FROM buddies)") == 0, "a pair has one half");
        Require(Count("buddies JOIN buddy_requests ON account = invitee AND buddy = inviter") == 0, "a buddy still asks");
    }

    /// <summary>
    /// The first argument becomes part of the SQL and may carry a WHERE or a JOIN; ids belong in
    /// the values, which are bound to ?1 and onwards.
    /// </summary>
    long Count(string rows, params object[] values) => _world.Server.Database.Number($"SELECT count(*) FROM {rows}", values);

    void TendBuddy(ScriptedPlayer person, Account other)
    {
        string name = _mischief.Any(BuddyEvents);
        var buddies = _world.Server.Feature<Buddies>();
        const string Askers = "SELECT inviter FROM buddy_requests WHERE invitee = ?1";
        // Prefers somebody who has really asked, since an acceptance would otherwise hardly ever
        // find a matching request.
        string inviter = AnyOf(Askers, person.Id) ?? other.Id;
        // Copied before the request goes out: present buddies and open askers. Read later, it
        // would include the very buddy that is to be checked.
        var mayJoin = _world.Server.Database.Query(Askers, row => row.GetString(0), person.Id)
            .Concat(buddies.Of(person.Account).Select(buddy => buddy.Id))
            .ToList();
        var request = new JsonObject
        {
            ["inviteeId"] = other.Id,
            ["inviterId"] = inviter,
            ["friendId"] = other.Id,
            ["fId"] = _chance.Next(30),
        };

        Checked($"{person.Id} {name} {request.ToJsonString()}", () => person.Emit(name, request));

        Require(buddies.Of(person.Account).All(buddy => mayJoin.Contains(buddy.Id)), "a buddy never asked");
    }

    /// <summary>Each text names its writer, so that it can be told wherever it turns up.</summary>
    void Chat(ScriptedPlayer person, Account other)
    {
        if (_chats.GetValueOrDefault(person) is not { IsSignedIn: true })
            _chats[person] = person.On(LineKind.Chat);
        var chat = _chats[person];
        string name = _mischief.Any(ChatEvents);
        // One time in four the room belongs to the other account, to see that its messages do not
        // reach this person. It is null when that account has no room.
        string? room = AnyOf("SELECT id FROM chat_rooms WHERE account = ?1", _chance.Next(4) == 0 ? other.Id : person.Id);
        var data = new JsonObject { ["roomId"] = room, ["message"] = $"by {person.Id}", ["emoji"] = _mischief.Any([-1, -1, -1, 3, 99]) };
        var frame = new JsonObject { ["roomId"] = room, ["userId"] = other.Id, ["messageId"] = $"{_chance.Next(50)}", ["data"] = data };

        Checked($"{person.Id} {name} {frame.ToJsonString()}", () => chat.Emit(name, frame));

        foreach (var message in chat.All("newMessagesSent").Concat(chat.All("getRoomMessagesSent")).SelectMany(sent => sent["data"].Items))
        {
            string text = message.NeedText("message");
            // A text "by 7" must carry 7 as its creator. Texts that do not begin this way are not
            // judged here.
            Require(!text.StartsWith("by ", StringComparison.Ordinal) || text == $"by {message["creatorId"].Text}", "a writer is forged");
            Require(message["slug"].Text == "system" || message.NeedText("slug").Contains(person.Id), "a message went astray");
        }

        // Checked forgets only what the people in _people have heard, and this connection is not
        // among them.
        chat.Forget();
    }

    /// <summary>
    /// Asks twice for the same reward. The referrals are counted beforehand, so with two of them
    /// the total must lie between twice the least and twice the most gems, and with none it must be
    /// zero. A second payment would push it out of that range or come close to its top.
    /// </summary>
    void CollectReferrals(ScriptedPlayer person)
    {
        long earned = Count("referrals WHERE referrer = ?1 AND stage = 1", person.Id);
        long before = person.Account.Diamonds;

        person.Emit("collectReferralReward");
        person.Emit("collectReferralReward");

        long paid = person.Account.Diamonds - before;
        Checked($"{person.Id} collectReferralReward", () => { });
        Require(paid >= earned * Tables.FewestReferralGems && paid <= earned * Tables.MostReferralGems, $"{earned} referrals paid {paid}");
    }

    /// <summary>
    /// Gives null when the query finds nothing, which callers use to fall back or to send no room.
    /// </summary>
    string? AnyOf(string query, string id) =>
        _world.Server.Database.Query(query, row => row.GetString(0), id) is [_, ..] found ? _mischief.Any(found) : null;
}
