namespace Game;

/// <summary>The player's wish for a mic seat, or to leave theirs. An answer that comes when it has ended is no answer to the next.</summary>
/// <param name="place">None to leave.</param>
public sealed record Seatrequest(int? place, Clubrequest sent)
{
    public bool isOpen => sent.isOpen;

    /// <summary>A granted seat opens the microphone, unless the player mutes it while they wait.</summary>
    public bool isMuted { get; set; }
}
