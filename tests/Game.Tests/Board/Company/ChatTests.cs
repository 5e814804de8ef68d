/*
 * Tests chat lines, emojis and mutes at the board, and how typing gets along with the keys that
 * roll and move. News from others is fed in with Hear or straight over the wire, and the effect is
 * read from the bubbles in SpeechOf and the history in State. Tests that ask what the table
 * receives seat a second person and count the messages that reach her. Each test disposes of its
 * own game.
 */
using Avalonia.Headless;
using Avalonia.Input;
using Rules;
using Server;

namespace Game.Tests;

public class ChatTests
{
    /// <summary>
    /// The texts as they were received, in order of arrival and without senders.
    /// </summary>
    static IEnumerable<string> History => State.userMessages.Select(line => line.message);

    [AvaloniaFact]
    public void Enter_sends_the_line_without_rolling_and_a_bad_or_empty_one_stays_here()
    {
        using var game = Testgame.OnBoard(players: 4);
        game.TapEach("Chat");
        Assert.True(game.Find<ChatView>().messageField.IsFocused);
        // The blank line and the offensive one are refused, so the wire may show just the third.
        foreach (string line in (string[])["  ", "Bhen chod", "first"])
        {
            game.Type("Message", line);
            game.Press(PhysicalKey.Enter);
        }

        game.Pass(.3);
        Assert.Equal("first", game.SpeechOf(0).shownLine);
        // Typed without tapping the field again: sending must leave the keyboard in it.
        game.TypeOn("the second");
        game.Press(PhysicalKey.Enter);

        Assert.Equal(["""{"message":"first"}""", """{"message":"the second"}"""],
            game.World.Wire.Received("sendMessage").Select(body => body.Json));
        Assert.Equal(["first", "the second"], History);
        // The event is tracked once although two lines were sent.
        Assert.Single(game.Tracked(), "typed_message_sent");
        Assert.Empty(game.World.Wire.Received("rollDice"));
    }

    [AvaloniaFact]
    public void A_line_is_plain_text_shortened_in_its_bubble_and_whole_in_the_history()
    {
        using var game = Testgame.OnBoard(players: 4);
        string fifty = new('a', 50);
        (string line, string bubble)[] cases =
        [
            (fifty, fifty), (fifty + "b", fifty[..45] + " ..."), (fifty[..44] + "😄😄😄😄", fifty[..44] + " ..."),
            ("<b>{0}</b>\n&amp;", "<b>{0}</b> &amp;"), ("one\u2028line", "one line"), ("message3", "Well played!"),
        ];
        foreach (var (line, bubble) in cases)
        {
            game.Hear(2, line);
            Assert.Equal(bubble, game.SpeechOf(2).shownLine);
        }

        game.Pass(6.1);
        Assert.Null(game.SpeechOf(2).shownLine);
        game.TapEach("Chat");
        Assert.Superset(new HashSet<string> { "Well played!", "<b>{0}</b> &amp;" }, game.Names().ToHashSet());
        // The history keeps the raw text, even "message3" and the line break, though the panel
        // shows them in readable form.
        Assert.Equal(cases.Select(row => row.line), History);
    }

    [AvaloniaFact]
    public void Lines_of_a_muted_seat_or_with_the_chat_off_are_gone_for_good_while_emojis_still_come()
    {
        using var game = Testgame.OnBoard(players: 4);
        string name = game.Table.seat(1).name;
        game.Tap($"Mute {name}");
        game.Hear(1, "muted");
        game.Hear(1, Emoji.Cool);
        game.Hear(2, "another seat");
        // The mute holds back the line but not the emoji.
        Assert.Equal((null, 2), (game.SpeechOf(1).shownLine, game.SpeechOf(1).shownEmoji));
        game.Tap($"Unmute {name}");
        game.Hear(1, "heard again");
        // A value of 1 switches the chat off. Lines of others are then dropped, while the player's
        // own line still enters the history.
        Device.Preferences.SetInt("chat", 1);
        game.Hear(1, "switched off");
        game.Say("my own");

        // "muted" is missing although the seat was unmuted later: such lines are discarded, not
        // kept back.
        Assert.Equal(["another seat", "heard again", "my own"], History);
    }

    [AvaloniaFact]
    public void A_second_emoji_gets_its_full_time_and_only_the_own_one_takes_a_bubble_away()
    {
        using var game = Testgame.OnBoard(players: 4);
        game.Hear(1, "stays");
        game.Hear(1, Emoji.Laughing);
        game.Hear(2, Emoji.Amazed);
        game.Pass(2);
        Assert.Null(game.SpeechOf(2).shownEmoji);
        // The same emoji comes again two seconds after the first. If the first one's time ran on,
        // it would vanish about a second later; it must still be there after 2.8 seconds and be
        // gone after 3.1.
        game.Hear(1, Emoji.Laughing);
        game.Pass(2.8);
        Assert.Equal(("stays", 0), (game.SpeechOf(1).shownLine, game.SpeechOf(1).shownEmoji));
        game.Pass(.3);
        Assert.Null(game.SpeechOf(1).shownEmoji);

        game.TapEach("Emojis", "Good luck!", "Emojis");
        var key = (Kit.Key)game.Find<EmojisView>().emojis.Children[5];
        game.Click(key);
        // The second click comes too soon and must do nothing: one sound, one message on the wire.
        game.Click(key);
        // The ready-made line sent just before has lost its bubble to the own emoji, unlike
        // "stays" at seat 1.
        Assert.Equal((null, 5), (game.SpeechOf(0).shownLine, game.SpeechOf(0).shownEmoji));
        Assert.Single(game.Speaker.Played, Clip.Gasp);
        Assert.Equal("message2", Assert.Single(game.World.Wire.Received("sendMessage"))["message"].Text);
        Assert.Equal("""{"senderLocationId":0,"emojiIndex":5}""", Assert.Single(game.World.Wire.Received("sendEmoji")).Json);
    }

    [AvaloniaTheory]
    [InlineData("emojiSent", "Cool", "Good luck!")]
    [InlineData("messageSent", "Good luck!", "Cool")]
    public void The_table_sees_each_of_ten_quick_emojis_or_lines_that_the_sender_sees(string news, string key, string other)
    {
        using var game = Testgame.AtHome();
        var layla = game.SitDownWithPerson();
        for (int sent = 0; sent < 10; sent++)
        {
            game.TapEach("Emojis");
            // Emojis and lines have separate pauses, so a key of the other kind must be free even
            // right after a sending.
            Assert.True(game.CanTap(other));
            game.PassUntil(() => game.CanTap(key), atMost: 3);
            game.Tap(key);
            // The count must grow with each tap. A key that is free again before the server
            // accepts the next sending would show as a gap here.
            Assert.Equal(sent + 1, layla.All(news).Count);
        }
    }

    [AvaloniaFact]
    public void A_line_that_comes_too_early_after_others_stays_in_its_field()
    {
        using var game = Testgame.AtHome();
        var layla = game.SitDownWithPerson();
        for (int line = 1; line <= 5; line++)
            game.Say($"{line}");
        game.Tap("Chat");
        game.Type("Message", "6");
        game.Press(PhysicalKey.Enter);
        // Five lines got through. The sixth is not sent and not lost: it stays in the field, with
        // Send locked until the pause is over.
        Assert.Equal((5, "6", false), (layla.All("messageSent").Count, game.Find<ChatView>().messageField.Text, game.CanTap("Send")));

        game.PassUntil(() => game.CanTap("Send"), atMost: 5);
        game.Press(PhysicalKey.Enter);
        Assert.Equal("6", layla.Last("messageSent")["message"].Text);
    }

    [AvaloniaTheory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_line_that_may_have_died_with_the_connection_is_marked_and_never_said_twice(bool wasHeard)
    {
        using var game = Testgame.AtHome();
        var layla = game.SitDownWithPerson();
        game.Say("first");
        // Either the server hears the line and its acknowledgement is lost, or the line itself is
        // lost. The client cannot tell these apart, so it must mark the line in both cases.
        if (wasHeard)
            game.World.Wire.SwallowAcks("sendMessage");
        else
            game.World.Wire.IsBlackHole = true;
        game.Say("second");
        // Mended first, so that the client can reconnect after the cut.
        game.World.Wire.Mend();
        game.World.Wire.Cut();

        game.PassUntil(() => game.Sees("Perhaps not sent: second"), atMost: 5);
        game.Pass(5);
        // Five more seconds give a repeat time to show. The other person has both lines or just
        // the first, but no line twice.
        Assert.Equal(wasHeard ? 2 : 1, layla.All("messageSent").Count);
        game.Tap("Chat");
        Assert.Single(game.Names(), "Perhaps not sent");
    }

    [AvaloniaTheory]
    [InlineData("Chat")]
    [InlineData("Emojis")]
    [InlineData("Gifts")]
    public void An_open_panel_tells_of_the_own_turn_and_leaves_the_die_within_reach(string panel)
    {
        // Seat 2 is on turn at first, so the panel is opened before the own turn begins and the
        // notice has to appear while it is open.
        using var game = Testgame.OnBoard().Arrange(new Turn(2), []);
        game.Tap(panel);
        Assert.False(game.Sees("Your turn!"));
        game.PassUntil(() => game.Board.offered == Due.Roll);
        game.Pass(.5);
        Assert.True(game.CanTap("Roll the dice"));

        // One tap on the notice both closes the panel and rolls.
        game.TapEach("Your turn!");
        game.PassUntil(() => game.World.Wire.Received("rollDice").Count == 1, atMost: 2);
        Assert.False(game.Sees("Close"));
    }

    [AvaloniaFact]
    public void The_residents_greeting_comes_when_the_board_is_there_to_show_it()
    {
        using var game = Testgame.AtHome();
        // Set before sitting down, because the greeting comes at the very start of the game, when
        // the board may not be ready to show it.
        game.ResidentsTalk = true;
        game.SitDown().PassUntil(() => game.SpeechOf(2).shownLine is "Hello!" or "Good luck!", atMost: 10);
    }

    [AvaloniaFact]
    public void Steady_talk_does_not_put_off_the_repair_of_a_lost_roll()
    {
        using var game = Testgame.OnBoard().Arrange(new Turn(0), [[5]]);
        // The roll is lost on its way, so the client waits for an answer that will not come.
        game.World.Wire.Drop("rollDice", times: 1);
        game.Tap("Roll the dice");
        for (int second = 0; second < 10; second++)
        {
            game.Hear(2, "message5");
            game.Pass(1);
        }

        // Chat news arrives each second, yet the client must ask for the state of the board once
        // within these ten seconds. If any news counted as a sign of progress, the request would
        // be put off again and again.
        Assert.Single(game.World.Wire.Received("sendBoardStateLite"));
        Assert.True(game.CanTap("Roll the dice"));
    }

    [AvaloniaFact]
    public void After_a_rejected_line_the_keyboard_is_the_fields_again()
    {
        using var game = Testgame.OnBoard();
        game.TapEach("Chat");
        game.Type("Message", "bastard");
        // Puts the focus on the button, as a real click would. After the refusal it must return to
        // the field, or the next Space would leave the chat and could roll.
        game.Find<ChatView>().sendButton.Focus(NavigationMethod.Pointer);
        game.Tap("Send");
        game.Press(PhysicalKey.Space);
        game.Pass(.2);

        Assert.Empty(game.World.Wire.Received("rollDice"));
    }

    [AvaloniaFact]
    public void Who_types_on_slowly_when_the_chat_has_closed_moves_no_pawn()
    {
        using var game = Testgame.OnBoard().Arrange(new Turn(2), [[10]]);
        game.Tap("Chat");
        game.TypeOn("one mom");
        // A click beside the panel closes the chat in the middle of a word.
        game.Window.MouseDown(new(20, 120), MouseButton.Left);
        game.TypeOn("ent");
        game.Roll(3);
        game.Pass(3);

        // The text begins with a blank, and Space would move the pawn from 10 to 13. It must still
        // count as typing, although the letters before it lie seconds back.
        game.TypeOn(" please");
        game.Pass(.5);

        Assert.Equal((Due.Move, 10), (game.Board.offered, game.Board.position[0]));
    }

    [AvaloniaFact]
    public void Who_types_on_when_the_field_has_lost_the_keyboard_rolls_only_with_the_next_key()
    {
        using var game = Testgame.OnBoard().Arrange(new Turn(0), []);
        game.Tap("Chat");
        game.TypeOn("one mom");
        game.Window.FocusManager.Focus(null);
        // Contains a blank and is followed by Enter. Both belong to the line being typed, so
        // neither may roll.
        game.TypeOn("ent please");
        game.Press(PhysicalKey.Enter);
        Assert.False(game.Board.ownDice.isRolling);

        game.Press(PhysicalKey.Space);
        Assert.True(game.Board.ownDice.isRolling);
    }

    [AvaloniaFact]
    public void A_letter_that_is_hit_by_mistake_keeps_nobody_from_rolling()
    {
        using var game = Testgame.OnBoard().Arrange(new Turn(0), []);
        // A single letter is no typing, so the blank after it rolls. This is the limit to the
        // protection that the tests above ask for.
        game.TypeOn("n ");

        Assert.True(game.Board.ownDice.isRolling);
    }

    [AvaloniaTheory]
    [InlineData(Due.Roll)]
    [InlineData(Due.Move)]
    public void Who_closes_the_chat_by_key_plays_on_at_once(Due due)
    {
        using var game = Testgame.OnBoard().Arrange(new Turn(0), [[10]]);
        if (due == Due.Move)
            game.Roll(3);
        game.PassUntil(() => game.Board.offered == due);
        game.Tap("Chat");
        game.TypeOn("gg");
        game.Press(PhysicalKey.Enter);
        // Escape closes the chat on purpose, so the next Space is meant for the board and must
        // work without a pause. With a roll of 3 the pawn goes from 10 to 13.
        game.Press(PhysicalKey.Escape);

        game.Press(PhysicalKey.Space);

        Assert.True(due == Due.Roll ? game.Board.ownDice.isRolling : game.Board.position[0] == 13);
    }

    [AvaloniaFact]
    public void Escape_closes_the_chat_and_keeps_the_begun_line()
    {
        using var game = Testgame.OnBoard(players: 4);
        game.TapEach("Chat");
        game.Type("Message", "half a");
        game.Press(PhysicalKey.Escape);
        game.Pass(.3);
        Assert.False(game.Sees("Send"));
        game.TapEach("Chat");
        // The unfinished line survives closing and reopening the panel.
        Assert.Equal("half a", game.Find<ChatView>().messageField.Text);
    }

    [AvaloniaFact]
    public void Malformed_news_shows_nothing()
    {
        using var game = Testgame.OnBoard();
        // Each body goes out under all three names, so it carries the fields of a line, an emoji
        // and a gift together. The second has a valid sender but a number as message and indexes
        // beyond the end; the third and fourth have good values from the wrong seats 1 and 9.
        string[] bodies =
        [
            "{}", """{"message":5,"senderLocationId":2,"emojiIndex":20,"receiverLocationId":0,"giftIndex":8}""",
            """{"message":"x","senderLocationId":1,"emojiIndex":0,"receiverLocationId":0,"giftIndex":0}""",
            """{"message":"x","senderLocationId":9,"emojiIndex":0,"receiverLocationId":0,"giftIndex":0}""",
            """{"senderLocationId":2,"emojiIndex":-1,"receiverLocationId":3,"giftIndex":0}""",
        ];
        foreach (string body in bodies)
            Array.ForEach(["messageSent", "emojiSent", "giftSent"], name => game.World.Wire.Send(name, body));
        game.Pass(.2);

        Assert.All(Uicontroller.uicontroller!.speech, seat => Assert.Equal((null, null), (seat.shownLine, seat.shownEmoji)));
        Assert.Empty(History);
        Assert.Empty(game.Gifts);
    }

    [AvaloniaFact]
    public void The_next_board_begins_without_history_mutes_or_gifts()
    {
        using var game = Testgame.OnBoard();
        game.Hear(2, "old");
        game.Tap("Mute ");
        game.TapEach("Gifts", "Rose", "Chat");
        // The player's own seat is given up on the server, which brings the client back to the
        // lobby without a tap.
        game.ServerBoard.Leave(game.ServerBoard.PlayerAt(0)!);
        game.PassUntil(() => Scenemanager.inLobby);
        game.Pass(1);
        game.SitDown().Hear(2, "new");

        Assert.Equal(["new"], History);
        Assert.Empty(game.Gifts);
        // The rose had been sent on the old board, and on the new one a gift must be possible
        // again.
        Assert.True(game.CanTap("A gift for "));
        Assert.False(game.Sees("Send"));
    }

    [AvaloniaFact]
    public void Of_an_endless_line_only_the_beginning_is_kept()
    {
        using var game = Testgame.OnBoard();
        game.Hear("messageSent", $$"""{"senderLocationId":2,"message":"{{new string('a', 50_000)}}"}""");
        Assert.InRange(Assert.Single(State.userMessages).message.Length, 200, 210);
    }
}
