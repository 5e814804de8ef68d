namespace Rules;

/// <summary>What the seat on turn has to do next.</summary>
public enum Due
{
    Roll,
    Move,

    /// <summary>The turn is over, unless an undo saves it.</summary>
    Pass,
}

/// <summary>A turn as it stands. A value: every step gives a new one. <c>new Turn(seat)</c> is its beginning.</summary>
/// <param name="Sixes">Sixes since the turn began or since its last extra roll.</param>
/// <param name="Undos">Undos since the turn began or since its last capture or home arrival.</param>
/// <param name="JustRolled">The last step was a roll.</param>
public readonly record struct Turn(int Seat, Due Due = Due.Roll, Hand Hand = default, int Sixes = 0, int Undos = 0, bool JustRolled = false)
{
    public const int SixesThatRollAgain = 2;
    public const int MostUndos = 2;

    public bool MayUndo => JustRolled && Undos < MostUndos;

    public bool IsThirdSix => Sixes > SixesThatRollAgain;

    /// <summary>Whether a roll is due and the dice could show this value.</summary>
    public bool AllowsRoll(int value) => Due == Due.Roll && Dice.IsValue(value) && (Hand.Count < Dice.FullHand || value == 1);

    public bool AllowsUndo(int newValue) => MayUndo && Dice.IsValue(newValue) && newValue != Dice.Six;

    public bool Allows(in Position position, Move move) =>
        Due == Due.Move
        && move.Seat == position.OwnerFor(Seat)
        && move.Pawn is >= 0 and < Seats.PawnsEach
        && Hand.Contains(move.Value)
        && Moves.Fits(position, move);

    public Turn AfterRoll(in Position position, int value)
    {
        var turn = this with { Hand = Hand.With(value), JustRolled = true };
        if (value != Dice.Six)
            return turn.Offering(position);
        return turn with { Sixes = Sixes + 1, Due = Sixes < SixesThatRollAgain ? Due.Roll : Due.Pass };
    }

    /// <summary>
    /// After somebody else's roll or undo, of which the whole hand is reported. No message counts the sixes in a row, and one that
    /// comes twice must not add to them.
    /// </summary>
    public Turn AfterReportedRoll(in Position position, Hand reported)
    {
        if (reported.Count == 0)
            return this with { Hand = reported };
        var before = reported.WithoutLast();
        int sixes = Math.Min(Sixes, Dice.SixesAtTheEnd(before.ToArray()));
        return (this with { Hand = before, Sixes = sixes }).AfterRoll(position, reported.Last);
    }

    /// <summary>The last value is thrown away and the new one takes its place.</summary>
    public Turn AfterUndo(in Position position, int newValue)
    {
        var before = this with { Hand = Hand.WithoutLast(), Sixes = Hand.Last == Dice.Six ? Sixes - 1 : Sixes, Undos = Undos + 1 };
        return before.AfterRoll(position, newValue);
    }

    public Turn AfterMove(in MoveResult result, int value)
    {
        var turn = this with { Hand = Hand.Without(value), JustRolled = false };
        if (result.ExtraRoll)
            return turn with { Due = Due.Roll, Sixes = 0, Undos = result.HasCaptured || result.CameHome ? 0 : Undos };
        return result.Finished ? turn with { Due = Due.Pass, Hand = default } : turn.Offering(result.After);
    }

    /// <summary>The turn once no roll is owed: a move is due if any value in hand can be used.</summary>
    public Turn Offering(in Position position) =>
        this with { Due = Moves.Any(position, position.OwnerFor(Seat), Hand) ? Due.Move : Due.Pass };
}
