using Rules;

namespace Game;

/// <summary>One board event that waits for its replay. A message that makes no sense reads as null.</summary>
public abstract record Eventsreciever
{
    const double briskSpeed = 1.75;

    /// <summary>The next step comes soon: the player is alone with residents.</summary>
    public bool isBrisk { get; private init; }

    /// <summary>Of the motions with which it is shown.</summary>
    public double speed => isBrisk ? briskSpeed : 1;

    /// <summary>The values among these numbers; an impossible one is left out.</summary>
    public static Hand handOf(IEnumerable<int>? numbers) => Hand.Of((numbers ?? []).Where(Dice.IsValue).TakeLast(2 * Dice.FullHand));

    static bool asksForBrisk(Payload payload) => payload["isBrisk"].Flag ?? false;

    /// <param name="dicenumberList">The seat's values in hand, this one last.</param>
    public sealed record Roll(int locationid, int diceNumber, Hand dicenumberList, bool isUndo, bool isAutoPlay) : Eventsreciever
    {
        public static Roll? read(Payload payload)
        {
            if (payload["locationId"].asSeat is not { } seat || payload["number"].Int is not { } value || !Dice.IsValue(value))
                return null;
            var hand = handOf(payload["diceNumbers"].Ints);
            if (hand.Count == 0)
                return null;
            return new(seat, value, hand, payload["isUndo"].Flag ?? false, payload["isAutoPlay"].Flag ?? false) { isBrisk = asksForBrisk(payload) };
        }
    }

    /// <param name="locationid">The pawn's owner.</param>
    /// <param name="pawnMover">The seat that made the move: in a team it may be the owner's partner.</param>
    public sealed record Pawnmove(int locationid, int pawnIndex, int pawnMover, int[] pawnpath, int[] dicenumbersused) : Eventsreciever
    {
        public static Pawnmove? read(Payload payload)
        {
            int? mover = payload[payload.Has("pawnMoverLocationId") ? "pawnMoverLocationId" : "locationId"].asSeat;
            if (payload["locationId"].asSeat is not { } owner || payload["pawnId"].asPawn is not { } pawn || mover is null)
                return null;
            return new(owner, pawn, mover.Value, payload["pawnPath"].asSquares, payload["diceNumberUsed"].Ints ?? []) { isBrisk = asksForBrisk(payload) };
        }
    }

    /// <param name="stall">Set if it arrived in the same frame as the event before it: the line had stalled for so long at most.</param>
    public sealed record Turnpass(int locationid, int[] boardstate, float timetorollDice, bool isAutoPlay, double? stall)
        : Eventsreciever
    {
        public static Turnpass? read(Payload payload, double? stall) => payload["locationId"].asSeat is { } seat
            ? new(seat, payload["boardState"].asSquares, payload.secondsOfTurn, payload["isAutoPlay"].Flag ?? false, stall)
            : null;
    }

    public sealed record Gameend(Payload result) : Eventsreciever;
}
