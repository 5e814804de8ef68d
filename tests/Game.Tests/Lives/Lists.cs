/*
 * Compares what the client shows of lists, clubs and rooms with what the server holds at that
 * moment. Each public method gives null when both sides agree or there is nothing to compare, and
 * otherwise a sentence that tells the difference. Nothing is kept between calls, so they can be
 * asked in any order.
 */
namespace Game.Tests;

/// <summary>What the client and the server say of the same people.</summary>
static class Lists
{
    /// <summary>The words of an empty list, and how many the server has for it.</summary>
    static readonly (string Words, Func<Life, Server.Account, int> Count)[] Empty =
    [
        ("No game buddies yet", (life, account) => life.Game.World.Server.Feature<Server.Buddies>().CountOf(account)),
        ("No Friend Requests", (life, account) => life.Game.World.Server.Feature<Server.BuddyRequests>().CountFor(account)),
        ("No clubs found", (life, _) => Clubnavigationbar.instance.section == Clubsection.hot ? life.Game.Clubs.All.Count() : 0),
        ("You havent joined any Club.", (life, account) =>
            life.Game.Clubs.All.Except([life.Game.Clubs.OwnedBy(account)]).Count(club => life.Game.Clubs.Ties.Of(club!, account).IsMember)),
    ];

    /// <summary>
    /// A count of 0 clears a row, so a list that cannot be judged counts 0 too, as the clubs do
    /// outside the hot section.
    /// </summary>
    public static string? CalledEmpty(Life life) => life.Account is not { } account ? null : (
        from list in Empty
        where life.Game.Sees(list.Words) && list.Count(life, account) > 0
        select $"\"{list.Words}\", but there are {list.Count(life, account)}.").FirstOrDefault();

    /// <summary>What the server knows of the player and the room, and what the room's keys say.</summary>
    public static string? WrongTie(Life life)
    {
        var club = life.Account is { } account ? life.Game.ClubRooms.RoomOf(account)?.Club : null;
        if (club is null || Clubchatmanager.instance?.chatdata is not { } room)
            return null;
        var tie = life.Game.Clubs.Ties.Of(club, life.Account!);
        // Both halves must match: a follower who is no member is (true, false), and a room that
        // says (true, true) is reported.
        return (tie.Follows, tie.IsMember) == (room.isFollowing, room.isJoined) ? null : $"In truth it is {tie}.";
    }

    public static string? ClubLeftOut(Life life)
    {
        bool hasClub = life.Account is { } account && life.Game.Clubs.OwnedBy(account) is not null;
        // Looks for the button that must not be there, so a page with neither button gives null.
        return life.Game.CanTap(hasClub ? "Create your club" : "Delete my club") ? $"The player has {(hasClub ? "a" : "no")} club." : null;
    }

    public static string? RoomLeftBehind(Life life)
    {
        bool isInside = Scenemanager.active == Scene.clubs && Clubchatmanager.instance is { userisInsideClub: true };
        bool isListed = life.Account is { } account && life.Game.ClubRooms.RoomOf(account) is not null;
        // Agreement covers both cases, inside and listed as well as neither.
        return isListed == isInside ? null : isListed ? "The server lists the player in a room." : "The server knows of no room.";
    }
}
