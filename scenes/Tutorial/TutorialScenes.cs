/*
 * Drives a Testgame to chosen moments of the tutorial and leaves it standing there, one moment for
 * each method marked with a Scene name. Most go through Show, which hands a sentence to
 * FollowTutorial and then lets a little time pass; some go on from there with taps and clicks of
 * their own. The offer, offline, done and first-game scenes do without Show and steer the game
 * directly.
 */
namespace Scenes;

static class TutorialScenes
{
    [Scene("tutorial-0-offer")]
    static void Offer(Testgame game) => game.GoToTutorialOffer();

    [Scene("tutorial-0-offline")]
    static void Offline(Testgame game)
    {
        // The wire goes offline only once GoHome has returned. The wait then ends on a condition,
        // not after a fixed time.
        game.GoHome().World.Wire.IsOffline = true;
        game.PassUntil(() => game.CanTap("Tutorial"));
    }

    [Scene("tutorial-1-nest")]
    static void Nest(Testgame game) => Show(game, "Tap the token to move out of nest", "Move 6");

    [Scene("tutorial-2-change")]
    static void Change(Testgame game)
    {
        Show(game, "Tap the token to move along the path");
        game.Click(game.Tutorial.table.pawn(0));
        game.Pass(2.5);
    }

    [Scene("tutorial-2-capture")]
    static void Capture(Testgame game) => Show(game, "Tap your Token");

    [Scene("tutorial-3-win")]
    static void Win(Testgame game)
    {
        // The key is "Move 2", while the tap below is on "Move 6", filled in from the pattern. The
        // pawn is clicked 1.2 seconds after that tap, and the scene stops 0.6 seconds later.
        Show(game, "Lets Move to the end to Win", "Move 2");
        game.Tap(Words.of("Move {0}", 6));
        game.Pass(1.2);
        game.Click(game.Tutorial.table.pawn(0));
        game.Pass(.6);
    }

    [Scene("tutorial-4-emoji")]
    static void Emoji(Testgame game) => Show(game, "Now Tap on tongue emoji to show");

    [Scene("tutorial-5-auto")]
    static void Auto(Testgame game) => Show(game, "You can turn off AutoPlay mode after your turn");

    [Scene("tutorial-6-calling")]
    static void Calling(Testgame game)
    {
        Show(game, "Tap on video button to start Video Chat");
        game.Tap("Video call");
        game.Pass(1);
    }

    [Scene("tutorial-6-incoming")]
    static void Incoming(Testgame game) => Show(game, "Opponent'S call request can be accepted by tapping on accept button");

    [Scene("tutorial-7-chat")]
    static void Chat(Testgame game) => Show(game, "Now Press the send button");

    [Scene("tutorial-8-done")]
    static void Done(Testgame game)
    {
        game.TakeTutorial().FollowTutorial();
        game.Pass(3.6);
    }

    [Scene("tutorial-9-first-game")]
    static void FirstGame(Testgame game)
    {
        game.GoToTutorialOffer().Tap("Skip");
        game.Pass(1);
    }

    [Scene("tutorial-9-first-game-start")]
    static void FirstGameStart(Testgame game)
    {
        // Continues from the state FirstGame leaves, so a change there moves this scene too.
        FirstGame(game);
        game.Tap("2 Players");
        game.Pass(1);
    }

    static void Show(Testgame game, string sentence, string? key = null)
    {
        // Without a key, null is passed on. Names is called 0.7 seconds after FollowTutorial
        // returns, and callers continue at 0.8.
        game.TakeTutorial().FollowTutorial(sentence, key);
        game.Pass(.7);
        game.Names();
        game.Pass(.1);
    }
}
