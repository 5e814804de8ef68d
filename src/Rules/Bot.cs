/*
 * Plays by looking one move ahead. Choose lists the legal moves, has Worth try each one on the
 * position and takes the highest score; replies of the opponents are not played out. PlayOut uses
 * it to drive a match to its end, taking whichever step the turn has due.
 */
namespace Rules;

/// <summary>A decent player: it captures, comes home, leaves the nest, rides arrows, and otherwise keeps out of harm's way.</summary>
public static class Bot
{
    /// <summary>
    /// The weights are added up, so their gaps set the priorities: a capture outweighs the other
    /// four rewards together, 5000 + 2500 + 1200 + 300 = 9000, before place and pursuers count.
    /// </summary>
    const int ForCapture = 10_000;
    const int ForHome = 5_000;
    const int ForLeavingNest = 2_500;
    const int ForArrow = 1_200;
    const int ForShelter = 300;
    const int AgainstEachPursuer = 60;

    /// <summary>The best move of a turn in which one is due.</summary>
    public static Move Choose(in Position position, in Turn turn)
    {
        Span<Move> moves = stackalloc Move[Moves.Most];
        int count = Moves.Legal(position, position.OwnerFor(turn.Seat), turn.Hand, moves);
        if (count == 0)
            throw new InvalidOperationException($"No move is left: {turn}, {position}");
        var best = moves[0];
        int bestWorth = int.MinValue;
        // A single legal move is taken without scoring it.
        for (int index = 0; index < count && count > 1; index++)
        {
            int worth = Worth(position, moves[index]);
            // On a tie the earlier move stays, so the same position and turn give the same choice.
            if (worth > bestWorth)
            {
                best = moves[index];
                bestWorth = worth;
            }
        }
        return best;
    }

    /// <summary>Plays every seat until the game is over.</summary>
    public static Match PlayOut(Match match, Random random)
    {
        // The match refuses any step once it is over, so this is checked before each one.
        while (!match.IsOver)
        {
            if (match.Turn.Due == Due.Roll)
                match.Roll(Dice.Roll(random, match.Turn.Sixes, match.Turn.Hand.Count));
            else if (match.Turn.Due == Due.Move)
                match.Move(Choose(match.Position, match.Turn));
            else
                match.Pass();
        }
        return match;
    }

    /// <summary>
    /// The place on the route is the base score, so with all else equal the pawn that ends furthest
    /// along wins.
    /// </summary>
    static int Worth(in Position position, Move move)
    {
        int from = position[move.Seat, move.Pawn];
        var result = Moves.Play(position, move);
        int worth = Routes.Place(move.Seat, result.Square);
        worth += result.HasCaptured ? ForCapture : 0;
        worth += result.CameHome ? ForHome : 0;
        worth += Squares.IsNest(from) ? ForLeavingNest : 0;
        worth += result.ArrowHead != null ? ForArrow : 0;
        worth += Squares.IsTrack(from) && !IsExposed(result.Square) ? ForShelter : 0;
        // Danger left behind counts for the move and danger met counts against it: from 3 pursuers
        // to 1 adds 60 * 2 = 120, from 0 to 2 takes 120 off.
        return worth + AgainstEachPursuer * (Pursuers(position, move.Seat, from) - Pursuers(result.After, move.Seat, result.Square));
    }

    static bool IsExposed(int square) => Squares.IsTrack(square) && !Squares.IsSafe(square);

    static int Pursuers(in Position position, int seat, int square)
    {
        if (!IsExposed(square))
            return 0;
        int pursuers = 0;
        // Looks back as far as one die can reach. Going round by the track length less 2 ends 2
        // squares behind, which also works across the start of the track.
        for (int steps = 1; steps <= Dice.Six; steps++)
            pursuers += position.OpponentsOn(Routes.Round(square, Squares.TrackLength - steps), seat);
        return pursuers;
    }
}
