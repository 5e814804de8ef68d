/*
 * Plays at a board through the keyboard of a headless window and checks which control or game
 * action a key reaches. The tests place the focus by hand, as a pointer or the Tab key would,
 * press Space, Enter or Escape, and then look at the board, the focused name or what the server
 * received. The rule behind most of them is that Space belongs to the game in the own turn, even
 * when another key holds the focus. The last two follow the hint that tells of Space.
 */
using Avalonia.Controls;
using Avalonia.Headless;
using Avalonia.Input;
using Avalonia.VisualTree;
using Rules;

namespace Game.Tests;

public sealed class KeyboardTests
{
    [AvaloniaTheory]
    [InlineData(0)]
    [InlineData(2)]
    public void Space_never_presses_a_key_that_was_only_clicked(int seatOnTurn)
    {
        // Seat 0 is the player, so Space must roll there and do nothing while seat 2 is on turn.
        // In both cases the sound must stay muted.
        using var game = Testgame.OnBoard().Arrange(new Turn(seatOnTurn), [[10]]);
        game.Tap("Mute");
        // The tap has changed the tip from Mute to Unmute, so the button is looked up by its new
        // text.
        var mute = game.Window.GetVisualDescendants().OfType<Button>().Single(key => $"{ToolTip.GetTip(key)}".StartsWith("Unmute"));
        mute.Focus(NavigationMethod.Pointer);

        game.Press(PhysicalKey.Space);
        game.Pass(.2);

        Assert.True(game.Sees("Unmute"));
        Assert.Equal(seatOnTurn == 0 ? 1 : 0, game.World.Wire.Received("rollDice").Count);
    }

    [AvaloniaFact]
    public void A_turn_is_played_with_space_alone_and_a_held_key_moves_nothing()
    {
        // A 3 does not bring pawn 0 out of its nest, so the pawn that Space moves is pawn 1, from
        // 10 to 13.
        using var game = Testgame.OnBoard().Arrange(new Turn(0), [[Squares.FirstNest, 10, 20]]);
        game.NextRolls.Enqueue(3);
        game.Names();

        game.Window.KeyPressQwerty(PhysicalKey.Space, RawInputModifiers.None);
        game.PassUntil(() => game.Board.offered == Due.Move);
        // A second press without a release in between is what a held key sends. It must not play
        // the move that the roll has just made possible; the fresh press further down does.
        game.Window.KeyPressQwerty(PhysicalKey.Space, RawInputModifiers.None);
        game.Window.KeyReleaseQwerty(PhysicalKey.Space, RawInputModifiers.None);
        Assert.Equal(10, game.Board.position[1]);

        game.Press(PhysicalKey.Space);
        Assert.Equal(13, game.Board.position[1]);
    }

    /// <summary>A screen reader names Space for it, and the player may have gone to another key by then.</summary>
    [AvaloniaFact]
    public void Space_ends_auto_play_from_any_key()
    {
        using var game = Testgame.OnBoard();
        game.PassUntil(() => game.CanTap("Auto play") && !game.Board.isOwnTurn, 60);
        // Space would normally open the gifts from here. Both assertions matter: auto play has
        // ended, and no gift is on show.
        game.Table.bar.giftKey.Focus(NavigationMethod.Tab);

        game.Press(PhysicalKey.Space);
        game.Pass(.2);

        Assert.False(game.Sees("Auto play"));
        Assert.False(game.CanTap("Rose"));
    }

    /// <summary>Its keys would else come after all others of the window.</summary>
    [AvaloniaFact]
    public void Gifts_that_are_opened_by_keyboard_are_chosen_there_and_the_own_turn_takes_the_keyboard_back()
    {
        // The gifts are opened in the rival's turn, so the own turn begins while the focus is
        // still on the gift key.
        using var game = Testgame.OnBoard().Arrange(new Turn(2), [[10]]);
        string rival = game.Table.seat(2).name;
        game.Names();
        game.Table.bar.giftKey.Focus(NavigationMethod.Tab);
        game.Press(PhysicalKey.Enter);
        Assert.Equal($"To {rival}", game.FocusedName());

        game.Tap("Rose");
        Assert.Equal("Gifts", game.FocusedName());

        game.PassUntil(() => game.Board.offered == Due.Roll);
        // The focus was last seen on Gifts, yet Space has to roll instead of opening them again.
        game.Press(PhysicalKey.Space);
        Assert.True(game.Board.ownDice.isRolling);
        game.Pass(5);
        Assert.Contains($"{game.Table.seat(0).name}: Rose to {rival}", game.ScreenReader.Said);
    }

    [AvaloniaTheory]
    [InlineData(Due.Roll)]
    [InlineData(Due.Move)]
    public void A_panel_that_is_closed_in_the_own_turn_leaves_the_keyboard_to_the_game(Due due)
    {
        using var game = Testgame.OnBoard().Arrange(new Turn(0), [[10]]);
        game.NextRolls.Enqueue(3);
        // A move is due only after a roll, so this case rolls its 3 first. The pawn then has to go
        // from 10 to 13 at the end.
        if (due == Due.Move)
            game.Press(PhysicalKey.Space);
        game.PassUntil(() => game.Board.offered == due);
        game.Press(PhysicalKey.Tab);
        // Opens the panel of the own seat by keyboard and closes it with Escape. The focus must
        // not stay where the next Space would open it again.
        game.Table.seat(0).faceKey.Focus(NavigationMethod.Tab);
        game.Press(PhysicalKey.Enter);
        game.Pass(1);
        game.Press(PhysicalKey.Escape);
        game.Pass(1);

        game.Press(PhysicalKey.Space);

        Assert.True(due == Due.Roll ? game.Board.ownDice.isRolling : game.Board.position[0] == 13);
    }

    [AvaloniaTheory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_first_roll_of_a_game_names_its_key_until_that_was_used(bool usesKey)
    {
        using var game = Testgame.OnBoard();
        game.Pass(.2);
        Assert.True(game.Sees("Space rolls, too"));
        if (usesKey)
            game.Press(PhysicalKey.Space);
        else
            game.Roll(1);
        game.Pass(1.5);
        Assert.False(game.Sees("Space rolls, too"));

        game.Leave();
        game.PassUntil(() => Scenemanager.inLobby);
        // A second game by the same player: the hint returns if the first roll was made with the
        // mouse, and stays away once Space has been used.
        game.SitDown().Pass(.2);

        Assert.Equal(!usesKey, game.Sees("Space rolls, too"));
    }

    [AvaloniaFact]
    public void The_hint_gives_way_to_the_news_of_ratings_and_comes_back()
    {
        using var game = Testgame.OnBoard();
        game.Act(() => Uicontroller.uicontroller!.enableFreeMilesPanel("5 Ratings earned"));
        game.Pass(.2);
        Assert.Equal(0, game.Table.bar.keyHint.Opacity);

        game.Pass(4.5);

        // Both values are compared because a control can count as visible while its opacity is 0,
        // as it was during the news.
        Assert.Equal((true, 1), (game.Table.bar.keyHint.IsVisible, game.Table.bar.keyHint.Opacity));
    }
}
