using Rules;

namespace Game;

/// <summary>The one way to read a seat, a pawn or squares from the wire. What does not exist on a board reads as missing.</summary>
public static class Boardfields
{
    /// <summary>The length of a step where the server names none, as in a board state.</summary>
    public const float usualTurnSeconds = 10;

    extension(Payload value)
    {
        public int? asSeat => value.Int is >= 0 and < Seats.Count and int seat ? seat : null;

        /// <summary>A pawn's number within its seat.</summary>
        public int? asPawn => value.Int is >= 0 and < Seats.PawnsEach and int pawn ? pawn : null;

        /// <summary>Empty unless every entry is a number. Whether a pawn may stand there is for the rules to say.</summary>
        public int[] asSquares => value.Ints is { Length: <= Squares.Count } squares ? squares : [];

        public float secondsOfTurn =>
            value["rollDiceAllowedTime"].Int is > 0 and int milliseconds ? milliseconds / 1000f : usualTurnSeconds;

        /// <summary>For a seat without which the message makes no sense: its absence ends the handler, and the log says why.</summary>
        public int needSeat(string key) => value[key].asSeat ?? throw Payload.Missing(key);
    }
}
