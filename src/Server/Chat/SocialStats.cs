/*
 * Sends a player three counts: friends, buddies and open requests. The constructor ties Send to
 * the events that can change them, and each Send asks the other features for the numbers again, so
 * nothing is kept here that could grow stale.
 */
using System.Text.Json.Nodes;

namespace Server;

/// <summary>The three counters of a client's social tab: at each connect, after each "markAsRead", and whenever one changes.</summary>
sealed class SocialStats
{
    readonly GameServer _server;

    public SocialStats(GameServer server)
    {
        _server = server;
        var requests = server.Feature<BuddyRequests>();
        // Only the invitee is told here, while an acceptance or a parting goes to both.
        requests.Asked += (_, invitee) => Send(invitee);
        requests.Rejected += Send;
        requests.Accepted += SendToBoth;
        server.Feature<Buddies>().Parted += SendToBoth;
        server.Chat.Greet = session => Send(session.Account);
        server.Chat.On("markAsRead", (session, _) => Send(session.Account));
    }

    void SendToBoth(Account one, Account other)
    {
        Send(one);
        Send(other);
    }

    /// <summary>
    /// All three counts go out together, whichever of them changed.
    /// </summary>
    void Send(Account account) => _server.Chat.Send(account.Id, "socialStats", _ => new()
    {
        ["data"] = new JsonObject
        {
            ["fbFriends"] = _server.Feature<Acquaintances>().FriendsOf(account).Count,
            ["gameBuddies"] = _server.Feature<Buddies>().CountOf(account),
            ["friendRequestCount"] = _server.Feature<BuddyRequests>().CountFor(account),
        },
    });
}
