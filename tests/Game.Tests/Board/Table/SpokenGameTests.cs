/*
 * Checks what a screen reader gets to hear during a game, in a room and on the pages around them.
 * ScreenReader.Said collects the spoken sentences in order; tests clear it to forget the prelude
 * and then search it for what was said, how often and in what order. Names that are read on focus
 * are checked through FocusedName or an automation peer. NoteReading makes the announcer believe
 * that a long text is being read, which shows what happens to news that has to wait. Pauses by
 * Pass matter, since sentences need time to be spoken.
 */
using Avalonia.Automation;
using Avalonia.Automation.Peers;
using Avalonia.Controls.Primitives;
using Avalonia.Input;
using Avalonia.VisualTree;
using Rules;

namespace Game.Tests;

public sealed class SpokenGameTests
{
    [AvaloniaTheory]
    [InlineData(Language.english, "Your turn", "You rolled 2", "You captured a pawn of {0}", "1 at home", "{0} rolled ")]
    [InlineData(Language.arabic, "دورك", "رميت 2", "أكلت قطعة من قطع {0}", "1 في البيت", "رمية {0}: ")]
    public void A_screen_reader_tells_of_turns_rolls_captures_and_pawns_at_home(Language language, params string[] expected)
    {
        using var game = Testgame.OnBoard();
        Words.showIn(language);
        // The second pawn stands three short of its last square, so the 3 takes it home. The first
        // stands on 8, and the 2 takes it to 10, where a pawn of seat 2 is captured.
        int home = Squares.Final(0);
        // The turn is first given to seat 2 and only then to the player, so that the change of
        // turn is announced after the list was cleared.
        game.Arrange(new Turn(2), [[8, home - 3], [], [10]]);
        game.ScreenReader.Said.Clear();
        game.Arrange(new Turn(0), [[8, home - 3], [], [10]]);
        string rival = game.Table.seat(2).name;

        game.Roll(2);
        game.Move(0, 2);
        game.Roll(3);
        game.Move(1, 3);
        game.PassUntil(() => game.Board.offered == Due.Roll);
        game.Roll(1);
        game.Move(0, 1);
        game.PassUntil(() => game.Board.offered == Due.Roll && game.Board.turn.Seat == 0);

        int heard = -1;
        foreach (string sentence in expected)
            heard = game.ScreenReader.Said.FindIndex(heard + 1, said => said.Contains(string.Format(sentence, rival)));
        Assert.True(heard >= 0, string.Join('\n', game.ScreenReader.Said));
    }

    [AvaloniaFact]
    public void A_player_hears_that_a_six_rolls_again_and_which_values_are_left()
    {
        using var game = Testgame.OnBoard().Arrange(new Turn(0), [[10, 20], [], [48]]);
        game.Pass(3);
        game.Roll(6);
        game.Pass(3);
        game.Roll(3);
        game.Pass(3);
        game.Move(0, 6);
        game.Pass(5);
        // The rival's rolls also contain the word, so only the first three matches are compared.
        // Of 6 and 3, the 3 is left once the 6 has been played.
        Assert.Equal(
            ["You rolled 6. Roll again", "You rolled 3. Moves left: 6, 3", "Moves left: 3"],
            game.ScreenReader.Said.Where(said => said.Contains("rolled") || said.Contains("left")).Take(3));
    }

    /// <summary>The keyboard comes back to the die in each own turn, and a quick player is gone before the reader has named it.</summary>
    [AvaloniaFact]
    public void The_die_is_named_no_more_once_it_has_been_rolled()
    {
        using var game = Testgame.OnBoard();
        ControlAutomationPeer.CreatePeerForElement(game.Window);
        for (int round = 0; round < 3; round++)
        {
            game.PassUntil(() => game.Board.offered == Due.Roll);
            game.NextRolls.Enqueue(3);
            game.Press(PhysicalKey.Space);
            game.Pass(3);
        }

        // Only the last turn counts, as the die may be named in earlier ones. If the sentence were
        // missing, the index of -1 would make Skip leave out nothing, and the whole list would be
        // searched.
        int lastTurn = game.ScreenReader.Said.LastIndexOf("Your turn");
        Assert.DoesNotContain("Roll the dice", game.ScreenReader.Said.Skip(lastTurn));
    }

    [AvaloniaFact]
    public void Who_plays_by_keyboard_hears_the_value_before_the_first_pawn_that_can_use_it()
    {
        using var game = Testgame.OnBoard().Arrange(new Turn(0), [[10, 20]]);
        game.NextRolls.Enqueue(3);
        game.Press(PhysicalKey.Space);
        game.PassUntil(() => game.Board.offered == Due.Move);
        // The value is part of the focused pawn's name, so one utterance tells both. After Tab,
        // neither pawn carries it any more.
        Assert.Equal("You rolled 3. Blue pawn 1 on square 10", game.FocusedName());

        game.Press(PhysicalKey.Tab);
        game.Pass(1);
        Assert.Equal("Blue pawn 2 on square 20", game.FocusedName());
        Assert.True(game.CanTap("Blue pawn 1 on square 10"));
        // Looks for an entry that is exactly this text: the roll must not be announced a second
        // time beside the focused name.
        Assert.DoesNotContain("You rolled 3", game.ScreenReader.Said);
    }

    /// <summary>A reader says at once what gets the keyboard, and cuts off what the others have rolled.</summary>
    [AvaloniaTheory]
    [InlineData(10)]
    [InlineData(Squares.FirstNest)]
    public void The_keyboard_rests_from_the_own_step_to_the_next_roll(int square)
    {
        using var game = Testgame.OnBoard().Arrange(new Turn(0), [[square]]);
        game.NextRolls.Enqueue(3);
        game.Press(PhysicalKey.Space);
        // From 10 the 3 can be moved, while from the nest it cannot and the turn passes by itself.
        // The wait covers both.
        game.PassUntil(() => game.Board.offered == Due.Move || !game.Board.isOwnTurn);
        game.Press(PhysicalKey.Space);
        // The focus rests on an element without a name, so a reader has nothing to say when it
        // lands there. The same element must still hold it when the next roll is due.
        var rest = game.Window.FocusManager.GetFocusedElement();
        Assert.Equal("", game.FocusedName());

        game.PassUntil(() => game.Board.offered == Due.Roll);
        Assert.Same(rest, game.Window.FocusManager.GetFocusedElement());
        // From the resting place, Tab leads first to the rival's seat and not to some control at
        // the end of the window.
        game.Press(PhysicalKey.Tab);
        Assert.Equal(game.Table.seat(2).name, game.FocusedName());
    }

    [AvaloniaFact]
    public void Who_looks_round_by_Tab_while_another_with_a_long_name_plays_hears_that_roll_once_and_whole()
    {
        using var game = Testgame.AtHome();
        // Renamed before sitting down, so whichever resident takes the other seat has the long
        // name.
        foreach (var resident in game.World.Server.Residents.All)
            resident.Name = "Yusuf Abdul Rahman";
        game.SitDown().Arrange(new Turn(0), [[10], [], [5]]);
        game.NextRolls.Enqueue(3);
        game.Press(PhysicalKey.Space);
        game.PassUntil(() => game.Board.offered == Due.Move);
        game.Press(PhysicalKey.Space);
        var rest = game.Window.FocusManager.GetFocusedElement();
        game.Pass(1);
        game.ScreenReader.Said.Clear();
        // Leaves the resting place, so the focus is on some named control while the rival plays.
        // The own turn must bring it back.
        game.Press(PhysicalKey.Tab);
        Assert.NotSame(rest, game.Window.FocusManager.GetFocusedElement());

        game.PassUntil(() => game.Board.offered == Due.Roll && game.Board.isOwnTurn);
        game.Pass(5);

        Assert.Same(rest, game.Window.FocusManager.GetFocusedElement());
        // Heard once, and with no Hushed entry in the list, which would show that the reader had
        // been cut short.
        Assert.Single(game.ScreenReader.Said, said => said.StartsWith("Yusuf Abdul Rahman rolled"));
        Assert.DoesNotContain(NotingReader.Hushed, game.ScreenReader.Said);
    }

    /// <summary>A reader keeps a page in its mouth that has gone, and the first turn lasts no longer than that.</summary>
    [AvaloniaFact]
    public void The_first_turn_is_not_told_after_all_that_stood_on_the_page_before()
    {
        using var game = Testgame.AtHome();
        game.Names();
        game.SetUp().Tap("Start");
        game.PassUntil(() => Managevspanel.managevspanel is not null && game.Sees("Finding players"));
        // Pretends that 500 characters of the old page are still being read when the game begins.
        // The reader has to be hushed, and the very next entry must be the start of the game.
        Device.Announcer.NoteReading(new string('x', 500));

        game.PassUntil(() => Scenemanager.onBoard);
        game.Pass(1);

        int cut = game.ScreenReader.Said.LastIndexOf(NotingReader.Hushed);
        Assert.Equal("Your game begins!", game.ScreenReader.Said[cut + 1]);
    }

    [AvaloniaFact]
    public void The_result_says_whose_the_coins_are()
    {
        using var game = Testgame.OnBoard().Finish();
        game.Names();
        // The result is the topmost layer, and its automation name is the text a reader speaks.
        // Each player's name must be followed by an amount of coins.
        string result = ControlAutomationPeer.CreatePeerForElement(game.Window.layers.Top!).GetName();
        Assert.Contains(" Won", result);
        foreach (var player in State.board.boardPlayers)
            Assert.Matches($@"{player.name}, \d+ coins", result);
    }

    [AvaloniaFact]
    public void Nothing_of_the_game_is_said_after_its_result()
    {
        using var game = Testgame.OnBoard();
        game.Pass(5);
        game.ScreenReader.Said.Clear();
        // With 900 characters supposedly being read, news of the game has to wait. The result must
        // discard it, so even a minute later nothing has been said.
        Device.Announcer.NoteReading(new string('x', 900));
        game.Finish().Pass(60);
        Assert.Empty(game.ScreenReader.Said);
    }

    [AvaloniaFact]
    public void Nothing_of_a_game_is_said_once_the_player_has_left_it()
    {
        using var game = Testgame.OnBoard();
        string rival = game.Table.seat(2).name;
        game.PassUntil(() => game.CanTap("Roll the dice"));
        // Makes the roll and what follows wait behind a long text, so that there is something left
        // to discard when the player leaves.
        Device.Announcer.NoteReading(new string('x', 900));
        game.Tap("Roll the dice");
        game.Pass(12);
        game.ScreenReader.Said.Clear();
        game.Leave();
        game.Pass(60);
        // Shows that the reader still speaks after the game, so the silence about rolls and the
        // rival is no accident.
        Assert.Contains("Home", game.ScreenReader.Said);
        Assert.DoesNotContain(game.ScreenReader.Said, said => said.Contains("rolled") || said.Contains(rival));
    }

    [AvaloniaFact]
    public void A_seat_says_its_name_only_when_that_has_changed()
    {
        using var game = new Testgame();
        var table = game.AtTable(Mode.Classic, 0);
        List<object?> names = [];
        // Records changes of the automation name and ignores other properties, since a change
        // notice makes a reader speak.
        ControlAutomationPeer.CreatePeerForElement(table.seat(1).faceKey).PropertyChanged += (_, change) =>
            names.AddRange(change.Property == AutomationElementIdentifiers.NameProperty ? [change.NewValue] : []);

        (table.seatOnTurn, table.seat(1).isVip) = (1, true);
        game.Pass(.2);
        // A new turn and VIP status leave the name as it was; being played automatically changes
        // it.
        Assert.Empty(names);

        table.seat(1).isBot = true;
        game.Pass(.2);
        Assert.Equal(["Omar, played automatically"], names);
    }

    [AvaloniaFact]
    public void A_name_for_which_a_seat_has_no_room_is_read_out_whole()
    {
        using var game = Testgame.OnBoard();
        var seat = game.Table.seat(0);
        Assert.Equal(game.Account.Name, ControlAutomationPeer.CreatePeerForElement(seat.faceKey).GetName());
        // The visible text is cut off with dots, while the automation name keeps the whole of it.
        Assert.EndsWith("...", seat.nameText.Text);
    }

    [AvaloniaFact]
    public void What_is_said_at_a_board_or_in_a_room_is_read_out_with_the_name_of_who_says_it()
    {
        // The block disposes of the board before the club game is created.
        using (var game = Testgame.OnBoard(players: 4))
        {
            game.Names();
            game.Hear(2, "message3");
            game.Pass(5);
            Assert.Contains($"{game.Table.seat(2).name}: Well played!", game.ScreenReader.Said);
        }

        using var club = new Testgame().EnterRoom();
        club.OtherWrites(club.OtherEntersRoom(), "The tea is warm");
        club.Pass(20);
        club.ResidentGives("gift-rose", count: 3);
        club.Pass(20);
        Assert.Contains("Ann: The tea is warm", club.ScreenReader.Said);
        Assert.Contains($"{club.ServerRoom.Visitors[0].Name}: Rose to {club.Account.Name} x3", club.ScreenReader.Said);
    }

    /// <summary>The faster modes begin at a higher one.</summary>
    [AvaloniaTheory]
    [InlineData("Raise the bet")]
    [InlineData("Quick")]
    public void A_bet_is_read_out_as_it_is_raised(string key)
    {
        using var game = Testgame.AtHome();
        game.SetUp("4 Players").Tap(key);
        game.Pass(20);
        // Both keys lead to the same bet, one by raising it and the other by choosing a mode. The
        // last sentence after a long pause must be the new amount.
        Assert.Equal("2K", game.ScreenReader.Said[^1]);
    }

    [AvaloniaFact]
    public void A_tab_that_is_opened_by_keyboard_is_read_out()
    {
        using var game = Testgame.AtHome();
        game.Names();
        game.Window.GetVisualDescendants().OfType<TabStripItem>().Single(tab => tab.Content is "Dice").Focus(NavigationMethod.Tab);
        game.Press(PhysicalKey.Space);
        game.Pass(5);
        Assert.Equal("Dice", game.ScreenReader.Said[^1]);
    }

    [AvaloniaFact]
    public void A_key_that_is_meant_for_the_screen_reader_plays_nothing()
    {
        using var game = Testgame.OnBoard();
        game.PassUntil(() => game.CanTap("Roll the dice"));
        // While the reader takes the keys, the die must stay unrolled. The second half presses the
        // same key without it, to show that it would have rolled.
        game.ScreenReader.TakesKeys = true;
        game.Press(PhysicalKey.Space);
        Assert.True(game.CanTap("Roll the dice"));

        game.ScreenReader.TakesKeys = false;
        game.Press(PhysicalKey.Space);
        Assert.False(game.CanTap("Roll the dice"));
    }

    [AvaloniaFact]
    public void A_short_message_is_read_out_each_time_it_comes()
    {
        using var game = Testgame.AtHome();
        // The same text comes twice, and the count must rise each time, so a repeated message may
        // not be dropped as already said. The first banner has to be gone before the second is
        // shown.
        for (int time = 1; time <= 2; time++)
        {
            Genericbanner.banner.hideNotificationBanner("Copied");
            game.PassUntil(() => game.Sees("Copied"));
            game.PassUntil(() => !game.Sees("Copied"));
            Assert.Equal(time, game.ScreenReader.Said.Count(said => said == "Copied"));
        }
    }
}
