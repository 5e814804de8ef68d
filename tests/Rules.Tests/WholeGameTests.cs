namespace Rules.Tests;

public class WholeGameTests
{
    const int MostSteps = 50_000;

    static readonly int Games = Environment.GetEnvironmentVariable("ZOZI_LONG_RUN") == "1" ? 100_000 : 100;

    public static MatrixTheoryData<Mode, string> Kinds => new(Enum.GetValues<Mode>(), ["2", "3", "4", "4 in teams"]);

    [Theory]
    [MemberData(nameof(Kinds))]
    public void Random_games_end_and_the_referee_agrees_with_every_step(Mode mode, string players) =>
        Parallel.For(0, Games, seed => PlayWatched(mode, isTeam: players.Length > 1, Seats.InPlay(players[0] - '0'), seed));

    [Fact]
    public void No_seat_is_favoured_beyond_its_place_in_the_order()
    {
        const int games = 1000;
        var random = new Random(7);
        var wins = Enumerable.Range(0, games).CountBy(_ => Bot.PlayOut(new Match(Mode.Quick, false, [0, 1, 2, 3]), random).Ranking()[0]);
        Assert.All(wins, seat => Assert.InRange(seat.Value, games * 0.19, games * 0.31));
    }

    static void PlayWatched(Mode mode, bool isTeam, int[] seats, int seed)
    {
        var random = new Random(seed);
        var match = new Match(mode, isTeam, seats);
        var referee = new Referee(mode, isTeam, seats);
        for (int step = 0; !match.IsOver; step++)
        {
            Step(match, referee, random);
            bool agrees = (match.Turn.Seat, match.Turn.Due, match.IsOver) == (referee.OnTurn, referee.Due, referee.IsOver)
                && match.Position.ToArray().SequenceEqual(referee.Board)
                && match.Turn.Hand.ToArray().SequenceEqual(referee.Values);
            if (!agrees || step == MostSteps)
                Assert.Fail($"Game {seed}/{step}: {match.Turn} {match.Position}, not {referee.Due} {string.Join(' ', referee.Board)}");
        }
        Assert.Equal(referee.Finished, match.Finishers);
    }

    static void Step(Match match, Referee referee, Random random)
    {
        if (match.Turn.Due == Due.Move)
        {
            MoveAtRandom(match, referee, random);
        }
        else if (match.Turn.Due == Due.Roll)
        {
            int value = Dice.Roll(random, match.Turn.Sixes, match.Turn.Hand.Count);
            match.Roll(value);
            referee.Roll(value);
        }
        else
        {
            match.Pass();
            referee.Pass();
        }
    }

    /// <summary>The move is also replayed as another player's client would: from the sixteen squares and the path.</summary>
    static void MoveAtRandom(Match match, Referee referee, Random random)
    {
        var before = match.Position;
        Span<Move> legal = stackalloc Move[Moves.Most];
        legal = legal[..Moves.Legal(before, before.OwnerFor(match.Turn.Seat), match.Turn.Hand, legal)];
        Assert.True(legal.SequenceEqual([.. referee.Options()]), "The legal moves differ.");
        var move = legal[random.Next(legal.Length)];
        int[] path = Moves.Path(before, move);
        Assert.True(path.SequenceEqual(referee.Walk(move)!), "The paths differ.");
        var replayed = Moves.Replay(Position.From(referee.Board, before.Mode, before.IsTeam, referee.Captors), move.Seat, move.Pawn, path);
        Assert.True(match.Move(move) == replayed, "The replay differs.");
        referee.Move(move);
    }
}
