namespace Rules;

/// <summary>All that one move does, in its order: landing, capture, arrow, capture on the arrow's head, home.</summary>
/// <param name="After">The position when everything has come to rest.</param>
/// <param name="Seat">The owner of the pawn.</param>
/// <param name="Captured">The id (0 to 15) of the pawn captured on the landing square.</param>
/// <param name="ArrowHead">Where the arrow on the landing square carried the pawn.</param>
/// <param name="CapturedAtHead">The id of the pawn captured there.</param>
public readonly record struct MoveResult(Position After, int Seat, int Landing, int? Captured, int? ArrowHead, int? CapturedAtHead)
{
    /// <summary>Where the pawn stands in the end.</summary>
    public int Square => ArrowHead ?? Landing;

    public bool HasCaptured => Captured != null || CapturedAtHead != null;

    /// <summary>The squares of the ride, tail and head included; empty without an arrow.</summary>
    public int[] ArrowPath => ArrowHead is { } head ? Routes.Between(Seat, Landing, head) : [];

    public bool CameHome => Square == Squares.Final(Seat);

    /// <summary>This move finished the pawn's seat. Its pawns that are not home are in their nests in <see cref="After"/>.</summary>
    public bool Finished => CameHome && After.HasFinished(Seat);

    public bool TeamWon => Finished && After.HasTeamWon(Seat);

    /// <summary>One more roll, however many reasons there are for it.</summary>
    public bool ExtraRoll => Finished ? (After.IsTeam && !TeamWon) : (HasCaptured || ArrowHead != null || CameHome);
}
