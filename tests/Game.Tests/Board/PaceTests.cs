/*
 * Measures how long a player has to watch the resident players, and whether the client keeps up
 * with them. Whole games are played in simulated time: PassUntil calls its condition once per
 * frame, and that condition both makes the own moves through PlayStep and adds FrameSeconds to the
 * tallies. The sums are then divided by turns or squares taken from the server's traffic, or
 * sorted for a median.
 */
using Rules;

namespace Game.Tests;

public sealed class PaceTests
{
    [AvaloniaTheory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    public void A_player_alone_with_residents_sees_all_their_steps_and_waits_little_between_them(int seed)
    {
        using var game = Testgame.OnBoard(Mode.Arrow, players: 4, seed: seed);
        var start = game.Time.GetUtcNow();
        double watching = 0;
        double standstill = 0;

        game.PassUntil(atMost: 3600, hasHappened: () =>
        {
            game.PlayStep();
            // Frames of the own turn are left out, since their length depends on the player and
            // not on the residents.
            if (game.Board.isOwnTurn)
                return State.board.gameEndDispalyed;
            watching += game.FrameSeconds;
            // Standstill is a frame in which no pawn walks and the die of the seat in turn does
            // not roll.
            if (!game.Table.anyMoving && !game.Table.seat(game.Board.playerturnNumber).die.isRolling)
                standstill += game.FrameSeconds;
            return State.board.gameEndDispalyed;
        });

        int turns = game.World.Wire.Sent("turnPassed").Count(pass => pass["locationId"].Int != game.Board.ownSeat);
        double whole = (game.Time.GetUtcNow() - start).TotalSeconds;
        // The limit is a mean: 100 turns of others may hold 240 seconds of standstill. Without any
        // such turn the quotient is no number below 2.4, and the test fails.
        Assert.True(standstill / turns < 2.4, $"{whole:0} s, {watching:0} s watching, {standstill:0} s standstill in {turns} turns");
        Assert.Empty(game.World.Wire.Received("sendBoardStateLite"));
    }

    [AvaloniaFact]
    public void The_few_frames_of_a_minimised_window_keep_up_with_brisk_residents()
    {
        using var game = Testgame.OnBoard(Mode.Quick, players: 4);
        List<string> notices = [];
        game.Board.notice += notices.Add;
        // Ten frames a second give the client few chances to work off what the server sends.
        game.FrameSeconds = .1;

        game.PlayUntil(() => State.board.gameEndDispalyed);

        Assert.Empty(notices);
        Assert.Empty(game.World.Wire.Received("sendBoardStateLite"));
    }

    [AvaloniaFact]
    public void Three_residents_take_five_seconds_at_the_median_and_still_each_value_is_seen_and_each_pawn_walks()
    {
        // The last entry is the one being filled, so both lists start with a zero to add to. They
        // run on through all modes.
        List<double> rounds = [0];
        List<double> valuesSeen = [0];
        double walking = 0;
        int squares = 0;
        foreach (var mode in Enum.GetValues<Mode>())
        {
            using var game = Testgame.OnBoard(mode, players: 4);
            game.FrameSeconds = .02;
            game.PassUntil(atMost: 3600, hasHappened: () =>
            {
                game.PlayStep();
                // The first frame of an own turn closes the round by adding a new zero. In later
                // frames the last entry is that zero, so no further ones are added.
                if (!game.Board.isOwnTurn)
                    Watch(game);
                else if (rounds[^1] > 0)
                    rounds.Add(0);
                return State.board.gameEndDispalyed;
            });
            // A path includes the square it starts from: [5,6,7,8] has four entries but three
            // steps.
            squares += game.World.Wire.Sent("pawnMoved").Sum(move => move.NeedInts("pawnPath").Length - 1);
        }

        Assert.InRange(rounds.Order().ElementAt(rounds.Count / 2), 3, 5);
        // The last entry is still open, and may be a zero that would spoil the minimum.
        Assert.InRange(valuesSeen.SkipLast(1).Min(), .2, 1);
        Assert.InRange(walking / squares, .08, .2);

        void Watch(Testgame game)
        {
            rounds[^1] += game.FrameSeconds;
            if (game.Table.anyMoving)
                walking += game.FrameSeconds;
            // A value counts as seen for as long as the die shows it; the first frame without one
            // closes the entry.
            if (game.Table.seat(game.Board.playerturnNumber).die.value > 0)
                valuesSeen[^1] += game.FrameSeconds;
            else if (valuesSeen[^1] > 0)
                valuesSeen.Add(0);
        }
    }
}
