namespace Game.Tests;

/// <summary>What the client and the server say of the same people.</summary>
static class Lists
{
    public static string? CalledEmpty(Life life)
    {
        int buddies = life.Account is { } account ? life.Game.World.Server.Feature<Server.Buddies>().CountOf(account) : 0;
        return buddies > 0 && life.Game.Sees("No game buddies yet") ? $"The player has {buddies} buddies." : null;
    }

    public static string? RoomLeftBehind(Life life)
    {
        bool isInside = Scenemanager.active == Scene.clubs && Clubchatmanager.instance is { userisInsideClub: true };
        bool isListed = life.Account is { } account && life.Game.ClubRooms.RoomOf(account) is not null;
        return isListed == isInside ? null : isListed ? "The server lists the player in a room." : "The server knows of no room.";
    }
}
