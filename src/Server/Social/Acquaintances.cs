/*
 * Keeps clients informed about a player's friends and buddies: who is online, who is playing and
 * how they look. Events of the lines and boards lead to Announce, which finds the sessions that
 * know the account and has each sent a fresh list over the chat line. Arrivals go over the main
 * line instead, as "friendOnline". Two brakes hold the traffic down: _moves with _restless for the
 * account that moves, and _awaitingPresence for the session that listens.
 */
using System.Text.Json.Nodes;

namespace Server;

/// <summary>Whom a player knows, friends and game buddies alike, and where they are. Only they can write or challenge.</summary>
public sealed class Acquaintances
{
    const double SecondsOfMoves = 10;

    readonly GameServer _server;
    readonly Buddies _buddies;
    readonly ResidentHours _hours;
    readonly SignInService _signIn;

    /// <summary>Of somebody who comes and goes faster, only where they are in the end is told.</summary>
    readonly Allowance _moves;

    readonly HashSet<string> _restless = [];

    /// <summary>Whoever will be told where everybody is: each in a turn of their own, and once for many moves.</summary>
    readonly HashSet<Session> _awaitingPresence = [];

    internal Acquaintances(GameServer server)
    {
        _server = server;
        _moves = new(server.Time, times: 10, seconds: SecondsOfMoves);
        _buddies = server.Feature<Buddies>();
        _hours = server.Feature<ResidentHours>();
        _signIn = server.Feature<SignInService>();
        server.Profiles.WritingOwn += WriteProfile;
        server.Feature<ProfileEdits>().Changed += AnnounceLook;
        server.Main.SignedIn += session => Announce(session.Account);
        server.Feature<Arrivals>().Arrived += session => TellOfArrival(session.Account);
        server.Main.Gone += session => Announce(session.Account);
        server.Chat.SignedIn += SendPresence;
        server.Boards.Started += board => server.ForEach(board.Players, player => Announce(player.Account));
        // Posted, so that the player's place is read in a later turn and not in the midst of the
        // settling.
        server.Boards.Settled += (_, player, _) => server.Post(() => Announce(player.Account));
    }

    public IReadOnlyList<Account> FriendsOf(Account account) => _signIn.FriendsOf(account);

    public IReadOnlyList<Account> Of(Account account) => [.. FriendsOf(account).Union(_buddies.Of(account))];

    public bool Know(Account one, Account other) => _buddies.Are(one, other) || _signIn.AreFriends(one, other);

    /// <summary>Tells all who know the account that it has come.</summary>
    internal void Arrive(Account account)
    {
        Announce(account);
        TellOfArrival(account);
    }

    /// <summary>Tells all who know the account where it is now.</summary>
    internal void Announce(Account account)
    {
        // Of 12 moves within a second, ten are told at once, the 11th sets the timer and the 12th
        // is dropped, as its id is in _restless already. When the timer fires, the state of that
        // moment is sent.
        if (_moves.TryUse(account.Id))
        {
            _server.ForEach(WhoKnow(account, _server.Chat), SendPresenceSoon);
        }
        else if (_restless.Add(account.Id))
        {
            _server.After(SecondsOfMoves, () =>
            {
                // Removed first: if the allowance refuses the next call too, that call must be
                // able to set a new timer, or the last move would go untold.
                _restless.Remove(account.Id);
                Announce(account);
            });
        }
    }

    /// <summary>Clients offer to challenge whoever has come, and take them to be in the lobby.</summary>
    void TellOfArrival(Account account)
    {
        if (IsPlaying(account))
            return;
        _server.ForEach(WhoKnow(account, _server.Main), listener => listener.Post(() =>
        {
            var news = new JsonObject { ["userId"] = account.Id, ["image"] = account.PictureFor(listener) };
            account.WriteIdentity(news, listener);
            // A guest or a person of the "apple" kind has no "FB" section by now, so they get one
            // with empty texts.
            news["FB"] ??= new JsonObject { ["id"] = "", ["name"] = "", ["dpUrl"] = "" };
            listener.Send("friendOnline", news);
        }));
    }

    /// <summary>
    /// A person counts by the main line alone, so a chat session without it is not online. A
    /// resident at a started board is online even outside their hours.
    /// </summary>
    internal bool IsOnline(Account account) =>
        account.IsResident ? _hours.IsHere(account) || IsPlaying(account) : _server.Main.IsOnline(account.Id);

    void AnnounceLook(Account account) =>
        _server.ForEach(WhoKnow(account, _server.Chat), listener => listener.Send("friendChanged", Entry(account, listener)));

    /// <summary>
    /// A seat at a board that has not started is not playing. A resident may also be playing by
    /// their hours alone, without a board.
    /// </summary>
    bool IsPlaying(Account account) => account.IsResident
        ? _hours.IsPlaying(account) || _server.Boards.All.Any(board => board.IsStarted && board.PlayerOf(account) is not null)
        : _server.Boards.StakeOf(account) is { IsStarted: true };

    /// <summary>
    /// For a person it goes from friends and buddies to their sessions; for a resident it starts
    /// from the sessions and asks of each whether they know them.
    /// </summary>
    List<Session> WhoKnow(Account account, EventLine line) => account.IsResident
        ? [.. KnowingResident(account, line.Sessions)]
        : [.. FriendsOf(account).Select(friend => line.SessionOf(friend.Id)).OfType<Session>().Union(_buddies.Of(account, line))];

    IEnumerable<Session> KnowingResident(Account resident, IReadOnlyList<Session> sessions)
    {
        var buddies = _buddies.Among(sessions.Select(session => session.Account.Id), resident);
        return sessions.Where(session => buddies.Contains(session.Account.Id) || _signIn.AreFriends(session.Account, resident));
    }

    void SendPresenceSoon(Session session)
    {
        // Three friends who move before the posted turn comes cause one message. Nothing is lost,
        // as SendPresence reads all places when it runs, and the session is removed before that,
        // so a later move queues another.
        if (_awaitingPresence.Add(session))
        {
            session.Post(() =>
            {
                _awaitingPresence.Remove(session);
                SendPresence(session);
            });
        }
    }

    /// <summary>The main line has no event for one who leaves or sits down, so the chat line says where everybody is.</summary>
    void SendPresence(Session session)
    {
        var known = Of(session.Account);
        session.Send("presenceSent", new()
        {
            ["online"] = Json.List(known.Where(IsOnline), other => other.Id),
            ["playing"] = Json.List(known.Where(IsPlaying), other => other.Id),
        });
    }

    void WriteProfile(Session session, JsonObject profile, ProfileFields fields)
    {
        var friends = FriendsOf(session.Account);
        // Counts only the friends who are online, and no buddies: 12 friends with 3 online give 3.
        // It is written even if the friends themselves are not asked for.
        profile["totalfriends"] = friends.Count(IsOnline);
        if (!fields.Include("friends"))
            return;
        profile["friends"] = new JsonObject
        {
            ["FB"] = Json.List(friends, friend => Entry(friend, session)),
            ["gameBuddies"] = Json.List(_buddies.Of(session.Account), buddy => Entry(buddy, session)),
        };
    }

    JsonObject Entry(Account other, Session viewer)
    {
        var entry = new JsonObject
        {
            ["_id"] = other.Id,
            ["name"] = other.Name,
            ["isOnline"] = IsOnline(other),
            ["countryId"] = other.CountryId,
            ["image"] = other.PictureFor(viewer),
        };
        // The empty object is a mark by its presence; whoever is not playing has no "board" at
        // all.
        if (IsPlaying(other))
            entry["board"] = new JsonObject();
        return other.WriteIdentity(entry, viewer);
    }
}
