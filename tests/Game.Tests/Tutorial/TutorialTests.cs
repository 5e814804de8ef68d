/*
 * Plays the tutorial by the names on screen and checks its lessons, timing, pointing hand and ways
 * out, with and without a connection. FollowTutorial does the steps, up to a given sentence and
 * key or to the end, and calls beforeEach ahead of each one so that a test can look at the table.
 * What is sent is read from the wire, whose IsOffline also plays the lost connection. PassUntil
 * returns the time it took, which the tests compare with the expected waits.
 */
using Avalonia;
using Avalonia.Automation.Peers;
using Avalonia.Input;

namespace Game.Tests;

public class TutorialTests
{
    /// <summary>
    /// Pawn numbers as the table's squareOf takes them.
    /// </summary>
    const int BluePawn = 0;
    const int GreenPawn = 8;

    [AvaloniaTheory]
    [InlineData(Language.english)]
    [InlineData(Language.arabic)]
    public void All_lessons_are_played_by_names_without_a_connection(Language language)
    {
        using var game = new Testgame { OffersTutorial = true };
        game.Launch(preferences => preferences.SetInt(Words.preference, (int)language)).TakeTutorial();
        // Set only after the tutorial has begun, so the lessons themselves have to do without the
        // server; it is lifted again before the first game is offered.
        game.World.Wire.IsOffline = true;
        var boards = new List<(int Blue, int Green)>();

        game.FollowTutorial(beforeEach: _ => boards.Add((game.Tutorial.table.squareOf(BluePawn), game.Tutorial.table.squareOf(GreenPawn))));

        // Drops only repeats that stand next to each other: 76, 76, 0 becomes 76, 0. The later
        // returns to 76, 27 and 30 therefore stay in the list.
        var stations = boards.Select(board => board.Blue).Where((blue, i) => i == 0 || blue != boards[i - 1].Blue);
        Assert.Equal([76, 0, 27, 30, 48, 50, 76, 27, 30], stations);
        Assert.Equal(84, boards[^1].Green);
        Assert.True(game.Sees("Finally message delivered to the opponent") && game.Sees("Say hello"));
        Assert.Equal(3, game.PassUntil(() => game.CanTap("Let's play")), tolerance: .15);
        Assert.False(game.Sees("Skip"));
        game.Tap("Let's play");
        game.World.Wire.IsOffline = false;
        game.PassUntil(() => game.Sees("Your first game"));
        Assert.Contains("tutorial_completed", game.Tracked());
    }

    [AvaloniaTheory]
    [InlineData(false, false)]
    [InlineData(false, true)]
    [InlineData(true, false)]
    [InlineData(true, true)]
    public void Who_waits_for_a_connection_can_take_it_and_then_play(bool wasAtHome, bool connectsMeanwhile)
    {
        using var game = wasAtHome ? Testgame.AtHome() : new Testgame { OffersTutorial = true };
        // At home this cuts an open link; a new guest has not even started yet and finds no
        // network at launch.
        game.World.Wire.IsOffline = true;
        if (!wasAtHome)
            game.Launch().Tap("Play as guest");

        game.PassUntil(() => game.CanTap("Tutorial"), atMost: 5);
        game.Tap("Tutorial");
        // A player who was at home is known by name, while a guest who has never reached the
        // server is simply YOU.
        Assert.True(game.Sees(wasAtHome ? game.Account.Name.ToUpperInvariant() : "YOU"));
        // Either the network returns before the lessons, or it stays away until the tutorial has
        // been left.
        game.World.Wire.IsOffline = !connectsMeanwhile;
        game.FollowTutorial();
        game.PassUntil(() => game.CanTap("Let's play"));
        game.Tap("Let's play");
        game.World.Wire.IsOffline = false;

        game.PassUntil(() => game.Sees("Your first game"));
        game.TapEach("2 Players");
        game.PassUntil(() => game.CanTap("Start"));
        game.Tap("Start");
        game.PassUntil(() => Scenemanager.onBoard);
    }

    [AvaloniaFact]
    public void Who_loses_the_connection_on_the_way_to_a_board_is_not_led_away()
    {
        using var game = Testgame.AtHome();
        game.TapEach("2 Players", "Start");

        game.World.Wire.IsOffline = true;
        game.Pass(5);

        // Unlike at home, waiting for a board must not bring up the way into the tutorial.
        Assert.True(game.Sees("Connecting Please Wait.."));
        Assert.False(game.Sees("Tutorial"));
    }

    [AvaloniaFact]
    public void The_hand_shows_each_step_and_nothing_else_reacts_or_is_sent()
    {
        using var game = new Testgame().TakeTutorial();
        // Clears the record so that only messages from the lessons themselves are judged below.
        game.World.Wire.Forget();

        game.FollowTutorial(beforeEach: name =>
        {
            // While a bubble is open at a pawn, the step is not checked against the hand.
            if (game.Tutorial.table.bubblePawn is not null)
                return;
            game.PassUntil(() => game.Tutorial.Hand.pointsAt is not null, atMost: 1);
            Assert.StartsWith(name, ControlAutomationPeer.CreatePeerForElement(game.Tutorial.Hand.pointsAt!).GetName());
            // Names that contain the step's name, or are contained in it, count as the same
            // target, as with "Blue pawn 1" and "Blue pawn 1 on square 0". Of the rest, only Skip
            // may react.
            Assert.Equal(["Skip"], game.Names().Where(other => !other.Contains(name) && !name.Contains(other) && game.CanTap(other)));
        });

        Assert.DoesNotContain(game.World.Wire.Delivered, message => message is { Way: Way.ToServer, Name: not "closeSocket" });
    }

    [AvaloniaTheory]
    [InlineData(Language.english)]
    [InlineData(Language.arabic)]
    public void The_fingertip_touches_the_dice_in_both_directions_of_reading(Language language)
    {
        using var game = new Testgame { OffersTutorial = true };
        game.Launch(preferences => preferences.SetInt(Words.preference, (int)language)).TakeTutorial();
        var hand = game.Find<PointingHand>();
        var die = game.Tutorial.table.seat(0).die;

        game.Pass(.2);
        game.Window.UpdateLayout();

        // The fingertip is the middle of the hand's upper edge, taken into window coordinates.
        var tip = hand.TranslatePoint(new Point(hand.Width / 2, 0), game.Window)!.Value;
        // The rectangle starts at the die's own origin, because the transform already contains its
        // position; using Bounds whole would count the offset in its parent twice.
        Assert.True(new Rect(die.Bounds.Size).TransformToAABB(die.TransformToVisual(game.Window)!.Value).Contains(tip));
    }

    [AvaloniaFact]
    public void Only_the_six_leaves_the_nest_and_the_last_value_moves_without_a_bubble()
    {
        using var game = new Testgame().TakeTutorial();
        game.FollowTutorial("Tap the token to move out of nest", "Move 6");

        // The five must do nothing while the pawn is in the nest; the six brings it to square 0.
        game.Tap("Move 5");
        game.Pass(1);
        Assert.True(game.Sees("Blue pawn 1 in the nest"));
        game.Tap("Move 6");
        game.PassUntil(() => game.CanTap("Blue pawn 1 on square 0"));
        game.Tap("Blue pawn 1");
        // With one value left there is nothing to choose, so the pawn goes at once from 0 to 5.
        Assert.False(game.Sees("Move 5"));
        game.PassUntil(() => game.Sees("Blue pawn 1 on square 5"), atMost: 1);
    }

    [AvaloniaFact]
    public void The_call_and_the_chat_keep_their_times_and_an_empty_line_can_be_sent()
    {
        using var game = new Testgame().TakeTutorial();
        game.FollowTutorial("Tap on video button to start Video Chat");

        game.Tap("Video call");
        Assert.Equal(6, game.PassUntil(() => game.Sees("Call not answered")), tolerance: .15);
        // Counted from the unanswered call, not from the tap: the incoming call comes about 13.5
        // after it.
        Assert.Equal(7.5, game.PassUntil(() => game.CanTap("Accept")), tolerance: .2);
        game.Tap("Accept");
        game.PassUntil(() => game.CanTap("Chat"));
        game.Tap("Chat");
        // Idling here shows that the chat waits for the player and does not send by itself.
        game.Pass(10);
        game.Type("Message", "");
        game.Press(PhysicalKey.Enter);
        Assert.Equal(3, game.PassUntil(() => game.CanTap("Send")), tolerance: .2);
        game.Press(PhysicalKey.Enter);
        game.PassUntil(() => game.CanTap("Let's play"));
    }

    [AvaloniaTheory]
    [InlineData("Tap the token to move out of nest", "Move 6")]
    [InlineData("You can turn off AutoPlay mode after your turn", "Auto play")]
    [InlineData("Now Press the send button", "Send")]
    public void Left_half_way_it_begins_clean_and_from_the_settings_it_leads_to_no_game(string sentence, string key)
    {
        using var game = Testgame.AtHome();
        game.OpenTutorialFromSettings();
        game.FollowTutorial(sentence, key);

        // Skip follows directly on the step, so whatever the step has started is still under way
        // when the tutorial is left.
        game.Tap(key);
        game.Tap("Skip");
        game.Pass(5);
        Assert.True(game.CanTap("4 Players"));
        game.OpenTutorialFromSettings();
        // A complete second run shows that nothing of the abandoned one was left behind.
        game.FollowTutorial();
        game.PassUntil(() => game.CanTap("Let's play"));

        string[] ways = ["tutorial_btn_clicked_from_settings", "skip_tutorial_btn", "tutorial_btn_clicked_from_settings"];
        // Every tracked name with "tutorial" in it counts, so a second skip or an additional
        // opening would fail here.
        Assert.Equal(ways, game.Tracked().Where(name => name.Contains("tutorial")));
    }
}
