using Rules;

namespace Game;

/// <summary>One board event that waits for its replay.</summary>
public abstract record Eventsreciever
{
    /// <summary>The values among these numbers; an impossible one is left out.</summary>
    public static Hand handOf(IEnumerable<int>? numbers) => Hand.Of((numbers ?? []).Where(Dice.IsValue).TakeLast(2 * Dice.FullHand));

    static int seat(Payload payload, string key) =>
        payload.NeedInt(key) is var number && Boardstate.isSeat(number) ? number : throw new FormatException($"\"{key}\" is no seat.");

    /// <param name="dicenumberList">The seat's values in hand, this one last.</param>
    public sealed record Roll(int locationid, int diceNumber, Hand dicenumberList, bool isUndo, bool isAutoPlay) : Eventsreciever
    {
        public static Roll read(Payload payload) => new(
            seat(payload, "locationId"),
            payload["number"].Int ?? 0,
            handOf(payload["diceNumbers"].Ints),
            payload["isUndo"].Flag ?? false,
            payload["isAutoPlay"].Flag ?? false);
    }

    /// <param name="locationid">The pawn's owner.</param>
    /// <param name="pawnMover">The seat that made the move: in a team it may be the owner's partner.</param>
    public sealed record Pawnmove(int locationid, int pawnIndex, int pawnMover, int[] pawnpath, int[] dicenumbersused) : Eventsreciever
    {
        public static Pawnmove read(Payload payload) => new(
            seat(payload, "locationId"),
            payload.NeedInt("pawnId"),
            seat(payload, payload.Has("pawnMoverLocationId") ? "pawnMoverLocationId" : "locationId"),
            payload["pawnPath"].Ints ?? [],
            payload["diceNumberUsed"].Ints ?? []);
    }

    /// <param name="cameBundled">It arrived in the same frame as the event before it: the line had stalled.</param>
    public sealed record Turnpass(int locationid, int[] boardstate, float timetorollDice, bool isAutoPlay, bool cameBundled)
        : Eventsreciever
    {
        public static Turnpass read(Payload payload, bool cameBundled) => new(
            seat(payload, "locationId"),
            payload["boardState"].Ints ?? [],
            secondsOfTurn(payload),
            payload["isAutoPlay"].Flag ?? false,
            cameBundled);

        public static float secondsOfTurn(Payload payload) =>
            payload["rollDiceAllowedTime"].Int is > 0 and int milliseconds ? milliseconds / 1000f : Timer.usualSeconds;
    }

    public sealed record Gameend(Payload result) : Eventsreciever;
}
