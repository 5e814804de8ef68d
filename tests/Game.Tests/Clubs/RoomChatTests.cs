/*
 * Drives the chat of a club room through a headless Avalonia window and compares its ends: the
 * rows that the client keeps, what is seen on screen, and what another visitor receives. Each test
 * builds its own Testgame and enters a room, and many let a second visitor, Ann, come in to write
 * or to listen. Failures are played through game.World.Wire, which holds, swallows or cuts
 * messages and has to be set before the step that it is meant to hit. Time is the game's own and
 * moves on by calls such as Pass.
 */
using Avalonia.Controls;
using Avalonia.Headless;
using Avalonia.Input;
using Avalonia.VisualTree;

namespace Game.Tests;

public class RoomChatTests
{
    /// <summary>
    /// Looks the list up anew at each access, so after a change of room it reads the rows of
    /// whichever list is then the instance.
    /// </summary>
    static IReadOnlyList<RoomChatRow> Rows => RoomChatListView.instance.rows;

    /// <summary>
    /// Returns a live list: it is empty at first and grows with each text that reaches the guest.
    /// Call it before the text is sent, because nothing earlier is collected.
    /// </summary>
    static List<Payload> Listen(VoiceGuest guest)
    {
        List<Payload> heard = [];
        guest.Room.TextReceived += (_, json) => heard.Add(Payload.Parse(json));
        return heard;
    }

    [AvaloniaFact]
    public void A_reply_keeps_its_quote_whatever_comes_in_while_it_is_written()
    {
        using var game = new Testgame().EnterRoom();
        var ann = game.OtherEntersRoom();
        var heard = Listen(ann);
        game.OtherWrites(ann, "first");
        game.HoldRow<RoomtalkRow>();
        game.Tap("Reply");
        // The third argument is a piece of raw JSON that begins with a comma, as it continues the
        // message's object. The space at its end keeps the last quotation mark apart from the
        // three that close the literal.
        game.OtherWrites(ann, "second", ""","isReplay":true,"senderName":"Bob","oldMessageReplay":"long ago" """);
        // A blank line brings only the hint. The reply has to stay open, since "mine" must still
        // go out with its quote.
        game.WriteInRoom("  ");
        Assert.True(game.Sees("Please enter replay"));
        game.WriteInRoom("mine");

        // The quote must be "first", the held row, and neither the later "second" nor the "long
        // ago" inside it. The comparison is by text, so the order of the properties counts too,
        // and Single proves that the blank line was not sent.
        Assert.Equal(
            """{"isReplay":true,"isGiftReplay":false,"message":"mine","oldMessageReplay":"first","giftId":"","senderId":"""
            + $"\"{game.Account.Id}\",\"senderName\":\"Ann\",\"recieverName\":\"Ann\",\"giftQuantity\":0}}",
            Assert.Single(heard).Json);
        // messageIndex holds the number of the quoted row. "first" quotes nothing, "second" quotes
        // words that are in no row, so both have null; "mine" leads to the row of "first", third
        // from the end.
        Assert.Equal([null, null, Rows[^3].number], Rows.TakeLast(3).Select(row => row.messageIndex));
    }

    [AvaloniaFact]
    public void A_quote_is_what_somebody_has_said_and_a_line_is_a_line()
    {
        using var game = new Testgame().EnterRoom();
        var ann = game.OtherEntersRoom();
        const string line = "I like tea, and a game of four when it rains";
        game.WriteInRoom(line);
        string me = game.Account.Name;
        game.OtherWrites(ann, "true", $$""","isReplay":true,"senderName":"{{me}}","oldMessageReplay":"{{line}}" """);
        game.OtherWrites(ann, "false", $$""","isReplay":true,"senderName":"{{me}}","oldMessageReplay":"I cheat" """);
        // The doubled backslash puts the JSON escape for a line break on the wire, 290 times. The
        // row has to fold them all into the one space of "tall er".
        game.OtherWrites(ann, "tall" + string.Concat(Enumerable.Repeat("\\n", 290)) + "er");

        Assert.Equal([line, "", ""], Rows.TakeLast(3).Select(row => row.messageOld));
        Assert.True(game.CanTap($"{me}: {line}"));
        Assert.Equal("tall er", Rows[^1].mSrtMsg);
    }

    [AvaloniaFact]
    public void An_evening_by_mouse_and_keys_loses_no_letter_and_costs_only_what_was_meant()
    {
        using var game = new Testgame().EnterRoom();
        var ann = game.OtherEntersRoom();
        var heard = Listen(ann);
        // TypeOn names no field. The three pieces are typed with clicks on other keys between them
        // and must still add up to one line.
        game.TypeOn("good ");
        game.ClickOn("Follow");
        game.SettleClubs();
        game.TypeOn("evening ");
        game.ClickOn("Mute all");
        game.TypeOn("ann");
        game.Press(PhysicalKey.Enter);

        long coins = game.Account.Coins;
        game.ClickOn("Gifts");
        game.ClickOn("Rose");
        game.ClickOn("How many");
        game.Window.KeyTextInput("5");
        game.Press(PhysicalKey.Enter);
        game.Pass(1);
        // The first Enter takes the count of 5. This second one comes when the count is settled
        // and must not send the gift, which the unchanged coins show.
        game.Press(PhysicalKey.Enter);
        game.SettleClubs();
        Assert.True(game.Sees("How many: 5"));
        Assert.Equal(coins, game.Account.Coins);

        game.ClickOn("Send");
        game.SettleClubs();
        game.TypeOn("for you");
        game.Press(PhysicalKey.Enter);
        game.Pass(1);

        Assert.True(game.Account.Coins < coins);
        // The digit typed for the count must be in neither line, and "for you" must find its way
        // to the message field after the gift.
        Assert.Equal(["good evening ann", "for you"], heard.Select(line => line["message"].Text));
    }

    /// <summary>The voice channel may be faster than the club line.</summary>
    [AvaloniaFact]
    public void Who_writes_before_the_room_knows_them_has_a_name_all_the_same()
    {
        using var game = new Testgame().EnterRoom();
        // Holds back the news of Ann's arrival, so that her text comes first. Running arrivals[0]
        // delivers it afterwards, and the row already written must then carry her name.
        var arrivals = game.World.Wire.Hold(message => message.Name == "newVisitorArrived");
        var ann = game.OtherEntersRoom();
        game.Act(() => ann.Room.SendText("""{"message":"Hello!"}"""));
        game.Act(arrivals[0]);
        game.Pass(.5);

        Assert.Equal(("Ann", "Hello!"), (Rows[^1].sender.name, Rows[^1].mSrtMsg));
    }

    /// <summary>Another server may pass on whatever it gets.</summary>
    [AvaloniaFact]
    public void No_text_of_any_server_pushes_the_chat_away()
    {
        using var game = new Testgame().EnterRoom();
        string tower = string.Concat(Enumerable.Repeat("\n", 290)) + "x";
        // A bare line break is not allowed inside a JSON string, so each one is written as its
        // escape.
        string json = $$"""{"message":"{{tower.Replace("\n", "\\n")}}"}""";
        game.Act(() => Vivoxconnectionmanager.instance.textReceived.Raise(("0123456789abcdef01234567", json)));
        // A gift row has two places for foreign text here, and the tower goes into both.
        game.Act(() => RoomChatListView.instance.AppendOneMsg(new(RoomChatRowType.gift, new("a", tower, null)) { gift = new("gift-rose", 1, "", tower) }));
        game.Pass(.5);

        var rows = game.Find<ClubroomView>().GetVisualDescendants().Where(row => row is RoomtalkRow or RoomgiftRow).OfType<Control>().ToList();
        Assert.Equal(2, rows.Count);
        // 290 lines of text would be far higher than 130, so the upper bound fails as soon as a
        // row grows with its text; the lower one catches a row that has collapsed.
        Assert.All(rows, row => Assert.InRange(row.Bounds.Height, 20, 130));
    }

    [AvaloniaFact]
    public void Marks_are_shown_as_text_except_a_tagged_name()
    {
        using var game = new Testgame().EnterRoom();
        var ann = game.OtherEntersRoom();
        var heard = Listen(ann);
        game.TapInClubs("People online");
        game.DoInClubs(() => Clubpanels.openProfileCard(new(ann.Id, "Ann", null))).TapInClubs("Tag in chat");
        Assert.True(game.Find<ClubroomView>().messageField.IsFocused);
        game.WriteInRoom(game.Find<ClubroomView>().messageField.Text + "<b>hi</b>");

        // Both pairs of marks travel unchanged. Only on the screen are they told apart: those
        // around the tagged name vanish, those typed by hand stay readable.
        Assert.Equal("<b>@Ann</b> <b>hi</b>", Assert.Single(heard)["message"].Text);
        Assert.True(game.Sees("@Ann <b>hi</b>"));
    }

    [AvaloniaFact]
    public void A_line_that_cannot_be_sent_waits_there_for_the_same_players_next_visit()
    {
        using var game = new Testgame().EnterRoom();
        game.World.Wire.TakeDown(LineKind.Voice);
        game.Pass(.2);
        game.WriteInRoom("hello");
        Assert.True(game.Sees("Connecting to a chat server Please Wait."));
        Assert.Equal("hello", game.Find<ClubroomView>().messageField.Text);
        Assert.DoesNotContain(Rows, row => row.mSrtMsg == "hello");

        game.World.Wire.Mend();
        // Leaving takes two steps: the first Escape keeps the player in the room and only the
        // second leads out.
        game.Press(PhysicalKey.Escape);
        Assert.True(Clubchatmanager.instance.userisInsideClub);
        game.Press(PhysicalKey.Escape);
        Assert.False(Clubchatmanager.instance.userisInsideClub);
        // The unsent line belongs to its room, so another room starts with an empty field, and the
        // line is back on return. After a logout it must be gone. An untouched field may have null
        // as its text, hence the fallback.
        game.EnterRoom("Night Beats");
        Assert.Equal("", game.Find<ClubroomView>().messageField.Text ?? "");
        game.TapInClubs("Leave the room").EnterRoom();
        Assert.Equal("hello", game.Find<ClubroomView>().messageField.Text);

        game.LogOut();
        game.GoHome().EnterRoom();
        Assert.Equal("", game.Find<ClubroomView>().messageField.Text ?? "");
    }

    [AvaloniaFact]
    public void Escape_gives_up_a_reply_and_keeps_its_text()
    {
        using var game = new Testgame().EnterRoom();
        game.OtherWrites(game.OtherEntersRoom(), "first");
        game.HoldRow<RoomtalkRow>();
        game.Tap("Reply");
        game.Type("Message", "mine");

        // With a reply open, Escape closes only the reply; the room and the typed text both stay.
        game.Press(PhysicalKey.Escape);

        Assert.Equal((true, "mine"), (Clubchatmanager.instance.userisInsideClub, game.Find<ClubroomView>().messageField.Text));
        Assert.False(game.Find<ClubroomView>().heldPanel.IsVisible);
    }

    [AvaloniaTheory]
    [InlineData("nothing arrives", false)]
    [InlineData("nothing arrives", true)]
    [InlineData("the line breaks at once", false)]
    [InlineData("the line breaks at once", true)]
    [InlineData("the line breaks later", false)]
    [InlineData("the line breaks later", true)]
    public void What_is_said_once_the_line_is_dead_is_marked_and_nothing_is_said_twice(string mishap, bool isPlain)
    {
        using var game = new Testgame { HasPlainServer = isPlain }.EnterRoom();
        var ann = game.OtherEntersRoom();
        var heard = Listen(ann);
        // Replies to gifts do not come as room texts but as giftReplySent, so they are added to
        // the same list to count everything that Ann gets.
        ann.Player.Hears += message => heard.AddRange(message.Name == "giftReplySent" ? [message.Body] : []);
        game.ResidentGives("gift-rose");
        game.World.Wire.IsBlackHole = mishap == "nothing arrives";
        game.WriteInRoom("Hello!");
        game.HoldRow<RoomgiftRow>();
        game.Tap("Reply");
        game.WriteInRoom("How nice!");
        // "At once" cuts before any time has passed, "later" after 3 seconds, and the silent line
        // gets 60 seconds in which to be found dead.
        if (mishap != "the line breaks at once")
            game.Pass(mishap == "nothing arrives" ? 60 : 3);
        game.World.Wire.Cut();
        game.World.Wire.Mend();
        game.SettleClubs();
        game.WriteInRoom("Back again");

        // On the silent line only "Back again" arrives; otherwise all three do, each once. A mark
        // means doubt and not loss: after a break at once, "How nice!" is marked although the
        // count stays at 3.
        Assert.Equal(mishap == "nothing arrives" ? 1 : 3, heard.Count);
        string[] marked = mishap switch { "nothing arrives" => ["Hello!", "How nice!"], "the line breaks at once" => ["How nice!"], _ => [] };
        Assert.Equal(marked, Rows.Where(row => row.isInDoubt).Select(row => row.mSrtMsg));
        Assert.Equal(marked.Length > 0, game.Sees("Perhaps not sent"));
    }

    [AvaloniaFact]
    public void The_list_forgets_its_oldest_rows_jumps_to_a_quote_and_then_offers_the_way_back()
    {
        using var game = new Testgame().EnterRoom();
        var ann = game.OtherEntersRoom();
        for (int line = 0; line < RoomChatListView.mostRows + 10; line++)
            game.OtherWrites(ann, $"line {line}.");
        game.OtherWrites(ann, "again", ""","isReplay":true,"senderName":"Ann","oldMessageReplay":"line 40." """);
        Assert.Equal(RoomChatListView.mostRows, Rows.Count);

        game.Find<ClubroomView>();
        game.TapEach("Ann: line 40.");
        Assert.True(game.Sees("line 40.") && !game.Sees("again"));
        // While the player reads further up, a new line must not pull the list down; it is reached
        // by "New messages".
        game.OtherWrites(ann, "newest");
        Assert.False(game.Sees("newest"));
        game.TapEach("New messages");
        Assert.True(game.Sees("newest"));
    }

    [AvaloniaFact]
    public void Whoever_writes_a_line_reads_back_by_Page_Up_and_stays_there()
    {
        using var game = new Testgame().EnterRoom();
        var ann = game.OtherEntersRoom();
        for (int line = 0; line < 40; line++)
            game.OtherWrites(ann, $"line {line}.");
        game.Find<ClubroomView>().messageField.Focus();

        game.Press(PhysicalKey.PageUp);
        game.Pass(3);

        Assert.False(game.Sees("line 39."));
        Assert.True(game.Find<ClubroomView>().messageField.IsFocused);
    }

    [AvaloniaFact]
    public void Who_has_entered_stays_to_be_read_when_a_banner_has_gone_from_over_it()
    {
        using var game = new Testgame().EnterRoom();
        game.Pass(3.5);
        game.OtherEntersClub(game.ServerRoom.Club.Id, "Ann");
        // The banner comes after Ann's entry and covers it. The 5 seconds outlast the banner, and
        // her entry must not have run out beneath it.
        game.Act(() => Genericbanner.banner.hideNotificationBanner("Message Copied!"));
        game.Pass(5);

        Assert.True(game.Sees("Ann entered in the room.") && !game.Sees("Message Copied!"));
    }

    [AvaloniaFact]
    public void Entries_are_told_one_at_a_time_and_nothing_of_a_visit_shows_in_the_next_room()
    {
        using var game = new Testgame().EnterRoom();
        game.Pass(3);
        foreach (string name in new[] { "Ann", "Bob", "Cleo" })
            game.OtherEntersClub(game.ServerRoom.Club.Id, name);
        Assert.True(game.Sees("Ann entered in the room."));
        game.PassUntil(() => game.Sees("Bob entered in the room."), atMost: 3);
        game.WriteInRoom("bye");

        game.TapInClubs("Leave the room").EnterRoom("Night Beats");
        // PassUntil throws when its time is up, so the exception is the proof that Cleo, still
        // waiting when the player left, isn't announced in the next room.
        Assert.Throws<TimeoutException>(() => game.PassUntil(() => game.Sees("Cleo entered"), atMost: 4));
        Assert.Equal([RoomChatRowType.welcome, RoomChatRowType.announcement], Rows.Select(row => row.kind));
    }
}
