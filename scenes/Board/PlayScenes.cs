/*
 * Scenes are set up by Arrange, which puts pawns on given squares and says whose turn it is, and
 * then go on with real rolls, moves or waiting. Arrange needs a board, so SitDown comes first.
 */
using Rules;

namespace Scenes;

/// <summary>The board in the telling moments of a game that is really played.</summary>
public static class PlayScenes
{
    /// <summary>
    /// One row for each seat, one square for each pawn listed. Several scenes share it, so a
    /// changed square shows in them too.
    /// </summary>
    static readonly int[][] Midgame = [[7, 3, 57], [29, 15], [34, 34, 69, 10], [46, 72]];

    [Scene("play-first-roll")]
    static void FirstRoll(Testgame game) => game.GoHome().SitDown().Pass(1);

    [Scene("play-choice")]
    static void Choice(Testgame game)
    {
        game.GoHome().SitDown(Mode.Arrow, 4).Arrange(new Turn(0), Midgame);
        game.Roll(6);
        game.Roll(4);
        // The 6 and the 4 are both still unplayed, so this click leaves a choice between them.
        game.Click(game.Table.pawn(0));
        game.Pass(.7);
    }

    [Scene("play-capture")]
    static void Capture(Testgame game)
    {
        game.GoHome().SitDown(Mode.Classic, 4).Arrange(new Turn(0), Midgame);
        game.Roll(3);
        // Pawn 0 stands on 7, and 3 steps take it to 10, where the third row has a pawn to
        // capture.
        game.Move(0, 3);
        game.Pass(.65);
    }

    [Scene("play-partners-pawns")]
    static void PartnersPawns(Testgame game)
    {
        game.GoHome().SitDown(Mode.Quick, 4, isTeam: true, seat: 1).Arrange(new Turn(1), [[4, 21], [63], [26, 21], [41, 2]], 1, 2);
        game.Roll(5);
        game.Pass(.5);
    }

    [Scene("play-last-seconds")]
    static void LastSeconds(Testgame game)
    {
        // Two players sit at seats 0 and 2, so the row between them is empty.
        game.GoHome().SitDown(Mode.Arrow).Arrange(new Turn(0), [Midgame[0], [], Midgame[2]]);
        game.Roll(2);
        game.PassUntil(() => game.Table.seat(0).isRingLit);
    }

    [Scene("play-auto")]
    static void Auto(Testgame game)
    {
        game.GoHome().SitDown(players: 3).Arrange(new Turn(0), Midgame[..3]);
        game.PassUntil(() => game.Table.bar.autoSwitch.IsEnabled && game.Table.seat(game.Board.playerturnNumber).die.value > 0, 60);
        game.Pass(.3);
    }

    [Scene("play-auto-ends")]
    static void AutoEnds(Testgame game)
    {
        game.GoHome().SitDown(players: 3).Arrange(new Turn(0), Midgame[..3]);
        game.PassUntil(() => game.Board.autoplay.serverPlaying && game.Table.seat(0).die.value > 0, 60);
        game.Tap("Auto play");
        game.Pass(.3);
    }

    [Scene("play-reconnecting")]
    static void Reconnecting(Testgame game)
    {
        game.GoHome().SitDown(players: 4).Arrange(new Turn(0), Midgame);
        // Stopped after the pawns are in place, so the board is full when the connection goes.
        game.World.Stop();
        game.Pass(1);
    }
}
