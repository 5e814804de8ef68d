namespace Game;

/// <summary>What the lobby's offers want to know of the boards before. It outlives the reset after a game.</summary>
public sealed class Lastgame
{
    /// <summary>A board has been opened in this run.</summary>
    public bool BackFromLobby { get; set; }

    /// <summary>The player has left a board without a place. The lobby takes this back when it has seen it.</summary>
    public bool isGameLost { get; set; }

    /// <summary>The own prize of the last result.</summary>
    public long howMuchWinnin { get; set; }
}
