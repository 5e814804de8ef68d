namespace Game;

/// <summary>The room that the player is in.</summary>
public sealed class Clubchatmanager : Clubpart<Clubchatmanager>
{
    /// <summary>A room was entered, told again by the server, or changed by its owner.</summary>
    public readonly Signal changed = new();

    /// <summary>The player has left the room: what was opened from it closes.</summary>
    public readonly Signal left = new();

    public Clubsdata? chatdata { get; private set; }

    public bool userisInsideClub => chatdata is not null;

    /// <summary>The server has let the player in. The same club again means that the player is back after a loss.</summary>
    public void onClubClick(Clubsdata entered)
    {
        chatdata = entered;
        changed.Raise();
    }

    public void onClubChatExist()
    {
        if (chatdata is not { } club)
            return;

        chatdata = null;
        left.Raise();
        Clubentry.instance.leave(club);
        connection.CallFireBase("exitclub");
    }
}
