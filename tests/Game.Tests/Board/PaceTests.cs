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
            if (game.Board.isOwnTurn)
                return State.gameEndDispalyed;
            watching += game.FrameSeconds;
            if (!game.Table.anyMoving && !game.Table.seat(game.Board.playerturnNumber).die.isRolling)
                standstill += game.FrameSeconds;
            return State.gameEndDispalyed;
        });

        int turns = game.World.Wire.Sent("turnPassed").Count(pass => pass["locationId"].Int != game.Board.ownSeat);
        double whole = (game.Time.GetUtcNow() - start).TotalSeconds;
        Assert.True(standstill / turns < 2.4, $"{whole:0} s, {watching:0} s watching, {standstill:0} s standstill in {turns} turns");
        Assert.Empty(game.World.Wire.Received("sendBoardStateLite"));
    }
}
