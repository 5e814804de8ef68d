/*
 * Lets people follow, unfollow, join and leave clubs. All four events pass through On, so the
 * handlers can count on a club that exists and belongs to somebody else. Each handler writes both
 * flags of the sender's tie through ClubTies.Put, and only Join involves the wallet.
 */
using Wire;

namespace Server;

/// <summary>Following a club is free. Joining it costs its price in gems, which leaving does not bring back.</summary>
public sealed class ClubMembership
{
    readonly GameServer _server;
    readonly ClubRegister _clubs;

    public ClubMembership(GameServer server)
    {
        _server = server;
        _clubs = server.Feature<ClubRegister>();
        On("followClub", (session, club, _) => Follow(session, club, follows: true, "clubFollowed"));
        On("unfollowClub", (session, club, _) => Follow(session, club, follows: false, "clubunFollowed"));
        On("joinClub", (session, club, _) => Join(session, club));
        On("unjoinClub", (session, club, request) => Unjoin(session, club, request["unFollow"].Flag == true));
    }

    /// <summary>
    /// The owner is turned away because ClubTies.Of derives the owner's tie from the club and would
    /// ignore a row.
    /// </summary>
    void On(string name, Action<Session, Club, Payload> handler) => _server.Club.On(name, (session, request) =>
    {
        if (_clubs.Find(request["clubId"].Text) is not { } club)
            _server.RefuseInClubs(session, "This club is closed.");
        else if (club.OwnerId == session.Account.Id)
            _server.RefuseInClubs(session, "This is your own club.");
        else
            handler(session, club, request);
    });

    void Follow(Session session, Club club, bool follows, string answer)
    {
        // Put overwrites both flags, so the old tie is read first to keep the membership.
        _clubs.Ties.Put(club, session.Account, _clubs.Ties.Of(club, session.Account) with { Follows = follows });
        session.Send(answer);
    }

    /// <summary>A member is confirmed again, and not charged.</summary>
    void Join(Session session, Club club)
    {
        var person = session.Account;
        bool isMember = _clubs.Ties.Of(club, person).IsMember;
        // The count includes the owner and the residents. In a full club a member still gets
        // through, to be confirmed again.
        if (!isMember && _clubs.Ties.MembersOf(club).Count >= _clubs.CapacityOf(club))
        {
            _server.RefuseInClubs(session, "This club has no room for more members.");
            return;
        }

        // With a cost of 25, a newcomer pays 25 and a member 0. The tie is written with the
        // booking, and joining also makes the person a follower.
        var booking = _server.Wallets.Book(person, Reasons.ClubJoin, take: [Reward.Diamonds(isMember ? 0 : club.JoinCost)],
            alsoWrite: () => _clubs.Ties.Put(club, person, new(Follows: true, IsMember: true)));
        if (booking == Booking.TooPoor)
            _server.RefuseInClubs(session, "Not enough gems");
        else
            session.Send("clubJoined");
        _server.Profiles.SendOwn(session);
    }

    void Unjoin(Session session, Club club, bool unfollows)
    {
        // Follows is set from the request and not from the old tie: without the flag, whoever
        // leaves is a follower afterwards.
        _clubs.Ties.Put(club, session.Account, new(Follows: !unfollows, IsMember: false));
        session.Send("clubUnjoined", new() { ["unFollow"] = unfollows });
    }
}
