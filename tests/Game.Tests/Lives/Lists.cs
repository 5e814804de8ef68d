namespace Game.Tests;

/// <summary>What the client and the server say of the same people.</summary>
static class Lists
{
    public static string? CalledEmpty(Life life)
    {
        int buddies = life.Account is { } account ? life.Game.World.Server.Feature<Server.Buddies>().CountOf(account) : 0;
        return buddies > 0 && life.Game.Sees("No game buddies yet") ? $"The player has {buddies} buddies." : null;
    }

    /// <summary>What the server knows of the player and the room, and what the room's keys say.</summary>
    public static string? WrongTie(Life life)
    {
        var club = life.Account is { } account ? life.Game.ClubRooms.RoomOf(account)?.Club : null;
        if (club is null || Clubchatmanager.instance?.chatdata is not { } room)
            return null;
        var tie = life.Game.Clubs.Ties.Of(club, life.Account!);
        return (tie.Follows, tie.IsMember) == (room.isFollowing, room.isJoined) ? null : $"In truth it is {tie}.";
    }

    public static string? ClubLeftOut(Life life)
    {
        bool hasClub = life.Account is { } account && life.Game.Clubs.OwnedBy(account) is not null;
        return life.Game.CanTap(hasClub ? "Create your club" : "Delete my club") ? $"The player has {(hasClub ? "a" : "no")} club." : null;
    }

    public static string? RoomLeftBehind(Life life)
    {
        bool isInside = Scenemanager.active == Scene.clubs && Clubchatmanager.instance is { userisInsideClub: true };
        bool isListed = life.Account is { } account && life.Game.ClubRooms.RoomOf(account) is not null;
        return isListed == isInside ? null : isListed ? "The server lists the player in a room." : "The server knows of no room.";
    }
}
