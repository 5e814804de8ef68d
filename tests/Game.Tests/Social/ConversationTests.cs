/*
 * Plays conversations through a running game against a simulated server and wire, and checks the
 * list, the open talk, the unread counts and the local store. A test starts a Testgame, adds
 * buddies, lets messages come and taps through the pages; then it compares Rows and Badge, which
 * read the live list and tab bar, or TextsWith, which reads the store. Mishaps are made on
 * purpose: the wire drops, holds, edits or cuts messages, and Kill followed by GoHome is a restart
 * on the same folder. Files in that folder are touched only between those two calls, while no game
 * has them open.
 */
using System.Text.Json.Nodes;
using Avalonia;
using Avalonia.Controls;
using Avalonia.Headless;
using Avalonia.Input;
using Avalonia.VisualTree;

namespace Game.Tests;

public sealed class ConversationTests
{
    /// <summary>A banner tells of a new buddy, and Escape belongs to it as long.</summary>
    const double SecondsOfNews = 11;

    static Chatthreadsmanager Chat => Chatthreadsmanager.instance;

    /// <summary>
    /// Null, not "0", when nothing is unread.
    /// </summary>
    static string? Badge => ((Control)Main.main_!.view.bottomBar.Items[(int)Tab.social]!).GetValue(Kit.Shows.BadgeProperty);

    /// <summary>
    /// Joins the rows in the order of the list, so that one comparison checks names, order and
    /// counts together.
    /// </summary>
    static string Rows => string.Join(", ", Chat.modles.Select(row => $"{row.room} {row.unReadCount}"));

    [AvaloniaFact]
    public void Counts_order_and_badge_agree_after_a_game_a_restart_and_a_logout()
    {
        using var game = Testgame.AtHome();
        var omar = game.Buddy("Omar").Account;
        var lina = game.Buddy("Lina").Account;
        game.Receive(omar, "one");
        game.Receive(lina, "two");
        game.BeAskedBy(game.World.Server.Residents.All[0]);
        game.Host();
        // The chat line is closed during a game, so "three" and the letter can be counted only
        // after Leave.
        Assert.False(game.World.Wire.IsOpen(LineKind.Chat));
        game.Receive(omar, "three");
        game.ReceiveFromSystem("Welcome to Zozi Nuzo!");
        game.Leave();
        // The rows add up to 1 + 2 + 1 = 4; the fifth on the badge is the resident's request,
        // which the Friend Requests row does not count. Reading Omar's two later leaves 3.
        game.PassUntil(() => Scenemanager.inLobby && Badge == "5");
        const string Expected = "System 1, Friend Requests 0, Omar 2, Lina 1";
        Assert.Equal(Expected, Rows);

        game.Kill();
        game.GoHome();
        Assert.Equal((Expected, "5"), (Rows, Badge));
        game.LogOut();
        game.GoHome().TapEach("Social", "Omar: three", "Back");
        Assert.Equal(("System 1, Friend Requests 0, Omar 0, Lina 1", "3"), (Rows, Badge));
    }

    /// <summary>
    /// The clock starts 20 seconds before midnight, so the 20 seconds below carry it over. The row
    /// is fetched once and looked at twice, which proves that an open list renews its own texts
    /// without being built again by a visit.
    /// </summary>
    [AvaloniaFact]
    public void At_midnight_an_open_list_and_an_open_talk_call_the_evening_yesterday()
    {
        using var game = new Testgame(start: new(2026, 3, 14, 23, 59, 40, TimeSpan.Zero)).GoHome();
        game.Receive(game.Buddy("Omar").Account, "still awake?");
        game.TapEach("Social");
        var row = game.Find<ThreadRow>();
        Assert.Contains("23:59", TextsOf(row));

        game.Pass(20);
        Assert.Contains("Yesterday", TextsOf(row));
        game.TapEach("Omar: still awake?");
        Assert.Contains("Yesterday", TextsOf(game.Find<BubbleView>()));

        static IEnumerable<string?> TextsOf(Control part) => part.GetVisualDescendants().OfType<TextBlock>().Select(text => text.Text);
    }

    /// <summary>
    /// In the first name the leading break goes, the break in the middle becomes one space, and the
    /// direction mark and the bell character vanish. The second consists only of characters that
    /// show nothing, so dots stand in for it; otherwise the row would have no name.
    /// </summary>
    [AvaloniaTheory]
    [InlineData("\nOm\r\nar\u202E \u0007K.", "Om ar K.")]
    [InlineData("\u3164\u200B", "...")]
    public void A_foreign_name_with_breaks_and_turned_letters_keeps_to_its_row(string name, string shown)
    {
        using var game = Testgame.AtHome();
        game.Receive(game.Buddy(name).Account, "hi");

        game.TapEach("Social");

        Assert.True(game.CanTap($"{shown}: hi"));
    }

    [AvaloniaFact]
    public void Another_player_on_the_same_computer_finds_none_of_it()
    {
        using var game = Testgame.AtHome();
        game.Receive(game.Buddy("Omar").Account, "for the guest");
        // With the account gone, the reconnect after the cut brings in another player while the
        // game keeps running, so the old messages must leave both the list and the badge without a
        // restart.
        game.World.Server.Accounts.Delete(game.Account);
        game.World.Wire.Cut();
        game.Pass(5);

        Assert.Equal(("System 0, Friend Requests 0", null), (Rows, Badge));
    }

    [AvaloniaFact]
    public void Another_player_finds_none_of_it_either_if_the_disk_was_full_at_the_sign_in()
    {
        using var game = Testgame.AtHome();
        game.Receive(game.Buddy("Omar").Account, "for the guest");
        game.Kill();
        // These copies still hold the first player's messages. Putting them back after the new
        // player's first start leaves the same state as a store that could not be emptied at the
        // sign-in, so the next start must notice by itself whose store it is.
        var files = Directory.GetFiles(game.Folder, "chat.db*").ToDictionary(file => file, File.ReadAllBytes);
        game.World.Server.Accounts.Delete(game.Account);
        game.GoHome().Kill();
        foreach (var (file, bytes) in files)
            File.WriteAllBytes(file, bytes);

        game.GoHome();
        Assert.Equal("System 0, Friend Requests 0", Rows);
    }

    [AvaloniaFact]
    public void What_came_while_the_disk_refused_it_comes_again_at_the_next_start()
    {
        using var game = new Testgame();
        // Without a store version in the rules, a change of version cannot be what brings the
        // message back.
        game.World.Wire.Edit("rulesSent", rules => rules.Remove("sqliteVersion"));
        var omar = game.GoHome().Buddy("Omar").Account;
        game.Receive(omar, "before");
        game.Kill();
        // SQLite keeps its write-ahead log in a file of this name. A directory in its place stops
        // the store from working, while the game itself has to go on and receive.
        var obstacle = Directory.CreateDirectory(Path.Combine(game.Folder, "chat.db-wal"));
        game.GoHome().Receive(omar, "meanwhile");
        game.Kill();
        obstacle.Delete();

        game.GoHome().TapEach("Social", "Omar: meanwhile");
        Assert.Equal(["before", "meanwhile"], TextsWith(omar.Id));
    }

    [AvaloniaFact]
    public void What_is_said_after_the_server_went_back_to_an_earlier_day_still_comes()
    {
        using var game = Testgame.AtHome();
        var omar = game.Buddy("Omar").Account;
        game.Receive(omar, "lost on the server");
        game.Receive(omar, "lost there too");
        game.Kill();
        game.World.Server.Database.Execute("DELETE FROM chat_messages");
        // Deleting the rows alone would not do, since SQLite remembers the highest number given in
        // this table. With 0 there and no rows left, "new" gets number 1, which an earlier message
        // had already. A client that asks only for numbers above its highest would miss it.
        game.World.Server.Database.Execute("UPDATE sqlite_sequence SET seq = 0 WHERE name = 'chat_messages'");
        game.World.Restart();

        game.GoHome().Receive(omar, "new");

        Assert.Equal(["lost on the server", "lost there too", "new"], TextsWith(omar.Id));
    }

    [AvaloniaFact]
    public void A_store_with_damage_on_each_page_keeps_what_was_not_sent_yet_and_the_server_has_the_rest()
    {
        using var game = Testgame.AtHome();
        var omar = game.Buddy("Omar").Account;
        game.Receive(omar, "received");
        game.TapEach("Social", "Omar: received");
        // With the line down, the next message exists only in the local store, whereas "received"
        // can be fetched from the server again.
        game.World.Wire.TakeDown(LineKind.Chat);
        game.SendMessage("not sent yet");
        game.Kill();
        string file = Path.Combine(game.Folder, "chat.db");
        byte[] store = File.ReadAllBytes(file);
        // Clears the first 16 bytes of each page of 4096 bytes but the first, which holds the file
        // header and the schema. A store of 12288 bytes is hit at 4096 and 8192. The start of a
        // page tells SQLite how to read it, so ordinary queries on these pages fail although most
        // of the text is still there.
        for (int page = 4096; page < store.Length; page += 4096)
            store.AsSpan(page, 16).Clear();
        File.WriteAllBytes(file, store);

        game.World.Wire.Mend();
        game.GoHome().TapEach("Social", "Omar: not sent yet");
        game.Pass(2);
        Assert.Equal(["received", "not sent yet"], TextsWith(omar.Id));
    }

    /// <summary>
    /// Each difference is applied to a store that the game has just left: a column is missing, or
    /// only the rooms with ids 1 and 2 remain. Omar must come back with exactly one unread message,
    /// neither lost nor counted twice.
    /// </summary>
    [AvaloniaTheory]
    [InlineData("ALTER TABLE rooms DROP COLUMN lacksHistory")]
    [InlineData("ALTER TABLE rooms DROP COLUMN deletedAt")]
    [InlineData("DELETE FROM rooms WHERE id > 2")]
    public void A_store_of_an_earlier_version_or_from_before_a_power_failure_goes_on(string difference)
    {
        using var game = Testgame.AtHome();
        game.Receive(game.Buddy("Omar").Account, "unread");
        game.Kill();
        using (var store = Storage.Database.Open(Path.Combine(game.Folder, "chat.db"), Assert.Fail))
            store.Execute(difference);

        game.GoHome().Pass(.2);
        Assert.Equal("System 0, Friend Requests 0, Omar 1", Rows);
    }

    /// <summary>
    /// The key is the last one tapped in the settings; null stands for logging out and coming back
    /// as somebody else.
    /// </summary>
    [AvaloniaTheory]
    [InlineData("Delete")]
    [InlineData("Erase my data and quit")]
    [InlineData(null)]
    public void No_word_stays_on_the_disk_after_a_deletion_or_when_somebody_else_signs_in(string? deletingKey)
    {
        const string Secret = "meet me at the old well";
        using var game = Testgame.AtHome().SignInAsNew("Layla");
        var omar = game.Buddy("Omar").Account;
        // Forty texts of 224 letters make about 9 kB, more than two pages of 4096 bytes, so the
        // words lie in several places of the file.
        for (int count = 0; count < 40; count++)
            game.Receive(omar, $"{Secret} {new string('x', 200)}");
        game.Pass(1);
        game.Kill();
        // Proves that the search finds the words while they are there; without it the check at the
        // end could pass for nothing.
        Assert.Contains(Secret, Stored());
        // A copy set aside under such a name holds the same words, so it has to go as well.
        File.Copy(Path.Combine(game.Folder, "chat.db"), Path.Combine(game.Folder, "chat.db.broken-20260314-190000"));

        game.GoHome();
        if (deletingKey is null)
        {
            game.LogOut();
            game.GoHome();
        }
        else
        {
            game.TapEach("Settings", "Delete account", deletingKey);
        }

        game.Kill();
        Assert.DoesNotContain(Secret, Stored());

        // Reads the raw files, the log beside the store and the copy included. Text that was
        // deleted but still lies in a freed page is therefore found, which a query would not show.
        string Stored() => string.Concat(Directory.EnumerateFiles(game.Folder, "chat.db*").Select(File.ReadAllText));
    }

    [AvaloniaFact]
    public void A_message_of_another_changes_neither_the_talk_that_is_awaited_nor_the_open_one()
    {
        using var game = Testgame.AtHome();
        var omar = new Penpal(game.Buddy("Omar"));
        var lina = game.Buddy("Lina");
        // The first request for Omar's messages is lost, so his talk is still waiting when Lina's
        // message comes. Send stays shut until the request is repeated, and her message must not
        // pass for the awaited answer.
        game.World.Wire.Drop("getRoomMessages", times: 1);
        game.TalkTo("Omar").Receive(lina.Account, "from Lina");
        game.Pass(.5);
        Assert.False(game.CanTap("Send"));
        game.PassUntil(() => game.CanTap("Send"), 2);
        game.Receive(lina.Account, "from Lina again");
        game.SendMessage("for Omar");
        game.Pass(.2);

        Assert.False(game.Sees("from Lina"));
        Assert.Equal("for Omar", Assert.Single(omar.Read).Text);
        Assert.Equal("System 0, Friend Requests 0, Omar 0, Lina 2", Rows);
    }

    /// <summary>
    /// A server with receipts confirms each message, and then the client sends a messageId along.
    /// For one without them messageStored is dropped for good, so the mark must go by other means.
    /// Either way the server sees two sendings in all, which shows that nothing went out twice.
    /// </summary>
    [AvaloniaTheory]
    [InlineData(true)]
    [InlineData(false)]
    public void What_is_written_without_a_line_is_marked_and_goes_out_once_after_a_restart(bool serverGivesReceipts)
    {
        using var game = Testgame.AtHome();
        var omar = new Penpal(game.Buddy("Omar"));
        game.TalkTo("Omar").World.Wire.TakeDown(LineKind.Chat);
        game.Pass(.2);
        game.SendMessage("first");
        game.SendMessage("second");
        Assert.True(game.Sees("Not sent yet"));

        game.Kill();
        game.World.Wire.Mend();
        game.World.Wire.Edit("rulesSent", rules => rules["chatReceipts"] = serverGivesReceipts);
        game.World.Wire.Drop("messageStored", times: serverGivesReceipts ? 0 : int.MaxValue);
        game.GoHome().TalkTo("Omar").Pass(10);

        Assert.Equal(["first", "second"], omar.Read.Select(message => message.Text));
        Assert.Equal(2, game.World.Wire.Received("sendNewMessage").Count);
        Assert.Equal(serverGivesReceipts, game.World.Wire.Received("sendNewMessage")[0].Has("messageId"));
        Assert.False(game.Sees("Not sent yet"));
    }

    /// <summary>
    /// The black hole swallows what is sent, while the held chat line stands for a message that
    /// arrives without its confirmation reaching the player. In the first case the client has to
    /// send again, in the second it must not, and it cannot tell them apart when it writes.
    /// </summary>
    [AvaloniaTheory]
    [InlineData(false, "nothing arrives")]
    [InlineData(true, "nothing arrives")]
    [InlineData(true, "nothing arrives for a while")]
    [InlineData(false, "the confirmation is lost")]
    [InlineData(true, "the confirmation is lost")]
    public void What_is_written_on_a_line_that_is_dead_already_arrives_once(bool isPlain, string mishap)
    {
        using var game = new Testgame { HasPlainServer = isPlain }.GoHome();
        var omar = new Penpal(game.Buddy("Omar"));
        game.TalkTo("Omar");
        game.SendMessage("ok");
        game.Pass(1);
        game.World.Wire.IsBlackHole = mishap != "the confirmation is lost";
        if (!game.World.Wire.IsBlackHole)
            game.World.Wire.Hold(message => message.Line == LineKind.Chat);
        // The same text as the one that has arrived already. A client that looks for its text in
        // the history must not take the first "ok" as proof of the second.
        game.SendMessage("ok");
        game.SendMessage("are you there?");
        game.Pass(5);
        Assert.True(game.Sees("Not sent yet"));

        // Only in the case "for a while" does the same run go on; in the others the waiting
        // messages must come out of the store after a restart.
        if (mishap != "nothing arrives for a while")
            game.Kill();
        game.World.Wire.Mend();
        game.World.Wire.Edit("getRoomMessagesSent", setClockAhead);
        if (mishap != "nothing arrives for a while")
            game.GoHome().TalkTo("Omar");
        game.Pass(12);
        Assert.Equal(["ok", "ok", "are you there?"], omar.Read.Select(message => message.Text));
        Assert.Equal(["ok", "ok", "are you there?"], TextsWith(omar.Id));
        Assert.False(game.Sees("Not sent yet"));

        // Moves each time in the history by 7, so that a waiting message cannot be recognised by
        // an equal time.
        static void setClockAhead(JsonObject history)
        {
            foreach (var message in history["data"]!.AsArray())
                message!["createdAt"] = (long)message["createdAt"]! + 7;
        }
    }

    [AvaloniaFact]
    public void A_room_keeps_its_latest_99_and_a_new_store_version_fetches_them_again_in_order()
    {
        using var game = Testgame.AtHome();
        var omar = game.Buddy("Omar").Account;
        for (int number = 1; number <= 120; number++)
            game.Receive(omar, $"line {number}");
        static IEnumerable<string> LinesFrom(int first) => Enumerable.Range(first, 99).Select(number => $"line {number}");
        // Of 120 lines the latest 99 stay, which are 22 to 120; one more moves the window to 23 to
        // 121.
        Assert.Equal(LinesFrom(22), TextsWith(omar.Id));
        game.ReceiveFromSystem("old letter");

        // The new version empties the store, and the first answer with the rooms is lost. The list
        // is therefore down to its two fixed rows until the request is repeated within the 5.5
        // seconds below.
        game.World.Wire.Drop("getRoomsByUserSent", times: 1);
        game.Hear("rulesSent", """{"sqliteVersion":"newer","chatReceipts":true}""");
        Assert.Equal("System 0, Friend Requests 0", Rows);
        game.Pass(5.5);
        game.Receive(omar, "line 121");
        game.ReceiveFromSystem("new letter");
        game.TapEach("Social", "Omar: line 121");

        Assert.Equal(LinesFrom(23), TextsWith(omar.Id));
        Assert.True(game.Sees("line 121"));
        game.TapEach("Back", "System");
        Assert.True(game.Sees("old letter") && game.Sees("new letter"));

        // A second change, this time without a loss: the letters must survive it too, and the
        // version must be noted in the preferences.
        game.Hear("rulesSent", """{"sqliteVersion":"newest","chatReceipts":true}""").Pass(1);
        Assert.True(game.Sees("old letter") && game.Sees("new letter"));
        Assert.Equal("newest", Device.Preferences.GetText("databseversion"));
    }

    [AvaloniaFact]
    public void A_full_conversation_opens_at_its_end_follows_it_and_scrolls_back_to_its_start()
    {
        using var game = Testgame.AtHome();
        var omar = game.Buddy("Omar").Account;
        // Lines get between 0 and 12 additions, so the bubbles differ in height and scrolling
        // cannot rely on equal rows.
        void Receive(int number) => game.Receive(omar, $"line {number}" + string.Concat(Enumerable.Repeat(" and more", number % 13)));
        Enumerable.Range(0, 100).ToList().ForEach(Receive);
        game.TalkTo("Omar");

        var bubbles = game.Find<TalkView>().bubbles;
        for (int number = 100; number < 130; number++)
        {
            Assert.True(game.Sees($"line {number - 1}"));
            Assert.Equal(0, bubbles.SideOf(14 + number - 100));
            Receive(number);
            game.Pass(.1);
        }

        // A set, because a bubble stays in view over several turns of the wheel.
        HashSet<string> passed = [];
        for (int turn = 0; turn < 100; turn++)
        {
            passed.UnionWith(game.Names().Where(name => name.StartsWith("line ")));
            Client.window.MouseWheel(new Point(270, 400), new Vector(0, 5));
            game.Pass(.05);
        }

        Assert.Equal(129, passed.Count);
    }

    [AvaloniaFact]
    public void What_is_not_sent_yet_waits_in_its_own_talk()
    {
        using var game = Testgame.AtHome();
        game.Buddy("Omar");
        game.Buddy("Lina");
        // Until the banner has gone, Escape would close it and not the talk.
        game.Pass(SecondsOfNews);
        game.TalkTo("Omar").TypeOn("half a");
        game.Press(PhysicalKey.Escape);
        game.Pass(.4);
        game.TapEach("Write to Lina");
        // A field that nobody has typed in may hold null, which counts as empty here.
        Assert.Equal("", game.Find<TalkView>().chatField.Text ?? "");
        game.TapEach("Back", "Write to Omar");
        game.TypeOn(" line");
        Assert.Equal("half a line", game.Find<TalkView>().chatField.Text);

        game.SendMessage("half a line");
        game.TapEach("Back", "Write to Omar");
        Assert.Equal("", game.Find<TalkView>().chatField.Text ?? "");
    }

    [AvaloniaFact]
    public void Letters_go_into_the_field_also_after_an_emoji_and_a_look_at_a_profile()
    {
        using var game = Testgame.AtHome();
        game.Buddy("Omar");
        game.Pass(SecondsOfNews);
        game.TalkTo("Omar").TypeOn("one ");
        var talk = game.Find<TalkView>();
        // Moves the focus away as a click on the key would, so that the letters typed afterwards
        // prove that it returns to the field.
        talk.emojiKey.Focus(NavigationMethod.Pointer);
        game.Tap("Emojis");
        game.TypeOn("two ");
        game.Find<TalkView>().emojiPanel.Children[0].Focus(NavigationMethod.Pointer);
        game.Tap("Cool");
        game.TypeOn("three ");
        talk.partnerKey.Focus(NavigationMethod.Pointer);
        LookAtProfile();
        game.TypeOn("for");
        Assert.Equal("one two three for", talk.chatField.Text);
        Assert.False(FocusRing.IsOn(talk.chatField));

        // The text has 17 letters and this puts the start of the selection at 14, so "for" is
        // selected. Typing "four" replaces it only if the selection outlasts the visit to the
        // profile; otherwise both words would stand there.
        talk.chatField.SelectionStart = "one two three ".Length;
        LookAtProfile();
        game.TypeOn("four");
        Assert.Equal("one two three four", talk.chatField.Text);

        void LookAtProfile()
        {
            game.TapEach("Profile of Omar");
            Assert.False(talk.chatField.IsFocused);
            game.Press(PhysicalKey.Escape);
            game.Pass(.5);
        }
    }

    [AvaloniaFact]
    public void What_comes_while_the_page_slides_out_is_unread()
    {
        using var game = Testgame.AtHome();
        var omar = game.Buddy("Omar").Account;
        game.TalkTo("Omar").Tap("Back");
        // After one frame the talk is still on the screen but already left, so a message that
        // comes now must not count as read.
        game.Pass(game.FrameSeconds);
        game.Receive(omar, "wait");
        game.Pass(.5);

        Assert.Equal("1", Badge);
    }

    [AvaloniaFact]
    public void A_refusal_that_names_no_room_takes_none_while_it_may_mean_two()
    {
        using var game = Testgame.AtHome();
        const string Refusal = """{"code":"ROOM_NOT_FOUND","message":"Gone"}""";
        game.Receive(game.Buddy("Omar").Account, "one");
        game.Receive(game.Buddy("Lina").Account, "two");
        game.TapEach("Social", "Omar: one");
        game.SendMessage("refused");
        game.TapEach("Back", "Lina: two");
        game.SendMessage("taken");
        // Both "refused" and "taken" were sent shortly before, in different rooms, so the refusal
        // could mean either and both rows stay. After the 6 seconds only "refused too" is fresh,
        // and the same refusal then takes Lina's room.
        game.World.Wire.Send("newMessagesSentErr", Refusal, LineKind.Chat);
        game.Pass(6);
        Assert.Equal("System 0, Friend Requests 0, Lina 0, Omar 0", Rows);

        game.SendMessage("refused too");
        game.World.Wire.Send("newMessagesSentErr", Refusal, LineKind.Chat);
        game.Pass(.2);
        Assert.Equal("System 0, Friend Requests 0, Omar 0", Rows);
    }

    [AvaloniaFact]
    public void Deleting_takes_one_conversation_for_good_also_without_a_line()
    {
        using var game = Testgame.AtHome();
        var omar = game.Buddy("Omar").Account;
        game.Receive(omar, "old");
        game.Receive(game.Buddy("Lina").Account, "stays");
        game.ReceiveFromSystem("A gift for you");
        game.World.Wire.TakeDown(LineKind.Chat);
        // Both deletions are made while the line is down. Omar's row goes altogether, whereas
        // System keeps its row and loses only its letters.
        game.TapEach("Social", "Omar: old", "Delete the messages", "Yes", "System", "Delete the messages", "Yes");
        game.World.Wire.Mend();
        game.Pass(3);
        Assert.Equal("System 0, Friend Requests 0, Lina 1", Rows);
        game.TapEach("System");
        Assert.False(game.Sees("A gift for you"));

        game.Receive(omar, "new");
        // The new version fetches the talk from the server again, so "old" would return here if
        // the server had not learnt of the deletion.
        game.Hear("rulesSent", """{"sqliteVersion":"newer"}""").TapEach("Omar: new");
        Assert.Equal(["new"], TextsWith(omar.Id));
    }

    /// <summary>
    /// In the first case the deletion is lost on its way; in the second the store is replaced while
    /// the deletion still waits in it, so it must be carried over.
    /// </summary>
    [AvaloniaTheory]
    [InlineData("the line breaks with the deletion on it")]
    [InlineData("the store gets a new version before the server knows")]
    public void A_deleted_conversation_stays_away_from_a_new_store(string mishap)
    {
        using var game = Testgame.AtHome();
        game.Receive(game.Buddy("Omar").Account, "old");
        game.ReceiveFromSystem("A gift for you");
        game.TapEach("Social", "System", "Delete the messages", "Yes", "Omar: old");
        if (mishap == "the line breaks with the deletion on it")
            game.World.Wire.CutAt("recordChatDeleteDate");
        else
            game.World.Wire.TakeDown(LineKind.Chat);
        game.TapEach("Delete the messages", "Yes");
        if (mishap == "the store gets a new version before the server knows")
            game.Hear("rulesSent", """{"sqliteVersion":"new","chatReceipts":true}""");
        game.World.Wire.Mend();
        game.Pass(5);

        // This second version asks the server for everything again and so shows whether the
        // deletion has reached it.
        game.Hear("rulesSent", """{"sqliteVersion":"newer","chatReceipts":true}""").Pass(1);
        Assert.Equal("System 0, Friend Requests 0", Rows);
        game.TapEach("System");
        Assert.True(game.Sees("No System Message Found"));
        Assert.False(game.Sees("A gift for you"));
    }

    [AvaloniaTheory]
    [InlineData(false, "System 0, Friend Requests 0, Omar 0, Lina 1")]
    [InlineData(true, "System 0, Friend Requests 0, Lina 1")]
    public void What_was_read_or_deleted_on_another_machine_is_so_here_too(bool isDeleted, string rows)
    {
        using var game = Testgame.AtHome();
        var omar = game.Buddy("Omar").Account;
        game.Receive(game.Buddy("Lina").Account, "unread");
        game.Receive(omar, "read here");
        game.TapEach("Social", "Omar: read here");
        var there = new Penpal(game.SignInElsewhere());
        // The game here is off while "read there" comes, so it can learn only from the server that
        // the message was read or deleted on the other machine.
        game.Kill();
        game.Receive(omar, "read there");
        Assert.Equal("read there", there.Read[^1].Text);
        if (isDeleted)
            there.Delete(there.Read[^1].Room);

        game.GoHome().Pass(1);
        Assert.Equal(rows, Rows);
        if (isDeleted)
            return;
        game.TapEach("Social", "Omar: read there");
        Assert.True(game.Sees("read here"));
    }

    [AvaloniaFact]
    public void A_talk_that_was_deleted_here_without_a_line_and_goes_on_elsewhere_comes_back_without_its_beginning()
    {
        using var game = Testgame.AtHome();
        var omar = game.Buddy("Omar").Account;
        game.Receive(omar, "old");
        game.World.Wire.TakeDown(LineKind.Chat);
        game.TapEach("Social", "Omar: old", "Delete the messages", "Yes");
        var there = new Penpal(game.SignInElsewhere());
        game.Kill();
        // Keeps the moment of the deletion apart from that of "new". The server hears of the
        // deletion only after "new" was said, so it must count from the tap; counted from its
        // arrival it would take "new" as well.
        game.Pass(2);
        game.Receive(omar, "new");
        Assert.Equal("new", there.Read[^1].Text);

        game.World.Wire.Mend();
        game.GoHome().Pass(1);
        game.TapEach("Social", "Omar: new");
        Assert.Equal(["new"], TextsWith(omar.Id));
    }

    [AvaloniaFact]
    public void What_was_deleted_on_another_machine_does_not_come_back_with_what_was_said_since()
    {
        using var game = Testgame.AtHome();
        var omar = game.Buddy("Omar").Account;
        game.Receive(omar, "old");
        game.ReceiveFromSystem("an old letter");
        game.TapEach("Social", "Omar: old", "Back", "System", "Back");
        string room = Database.instance.getRoomId(omar.Id)!;
        var there = new Penpal(game.SignInElsewhere());
        game.Kill();
        // The store here still holds both old texts when this happens. At the next start it must
        // drop them, although "new" has opened the conversation again in the meantime.
        there.Delete(Fixedrooms.systemId);
        there.Delete(room);
        game.Pass(2);
        game.Receive(omar, "new");

        game.GoHome().TapEach("Social", "Omar: new");
        Assert.Equal(["new"], TextsWith(omar.Id));
        game.SendMessage("mine");
        game.TapEach("Back", "System");
        Assert.True(game.Sees("No System Message Found"));
        Assert.False(game.Sees("an old letter"));
        game.TapEach("Omar: mine");
        Assert.Equal(["new", "mine"], TextsWith(omar.Id));
    }

    /// <summary>
    /// Either the server never hears that a message was read, or its history comes without its
    /// second entry. In both cases what the player has already received must stay, once and in
    /// order, even when a new store version has everything fetched again.
    /// </summary>
    [AvaloniaTheory]
    [InlineData("no message is ever confirmed")]
    [InlineData("the server's history lacks the latest")]
    public void What_has_come_stays_after_a_stay_on_another_machine(string mishap)
    {
        using var game = Testgame.AtHome();
        var omar = game.Buddy("Omar").Account;
        if (mishap == "no message is ever confirmed")
            game.World.Wire.Drop("markAsRead");
        else
            game.World.Wire.Edit("getRoomMessagesSent", frame => frame["data"]!.AsArray().RemoveAt(1));
        game.Receive(omar, "before");
        game.ReceiveFromSystem("an early letter");
        game.SignInElsewhere();
        game.Kill();
        game.Pass(2);
        game.GoHome().Receive(omar, "since");
        game.ReceiveFromSystem("a letter");

        game.TapEach("Social", "Omar: since");
        game.SendMessage("mine");
        game.Hear("rulesSent", """{"sqliteVersion":"1@9","chatReceipts":true}""").Pass(10);
        Assert.Equal(["before", "since", "mine"], TextsWith(omar.Id));
        game.TapEach("Back", "System");
        Assert.True(game.Sees("an early letter") && game.Sees("a letter"));
    }

    [AvaloniaFact]
    public void Writing_to_one_who_has_removed_the_player_says_so_and_takes_only_that_room()
    {
        using var game = Testgame.AtHome();
        var omar = game.Buddy("Omar");
        var lina = game.Buddy("Lina").Account;
        game.TalkTo("Omar").OtherSays(omar, "removeGameBuddy", $$"""{"friendId":"{{game.Account.Id}}"}""");
        game.Receive(lina, "stays");
        // The invite key disappears once the removal has reached this side, so the message below
        // is written to somebody who is no longer a buddy.
        game.PassUntil(() => !game.Find<TalkView>().inviteKey.IsVisible, 2);
        game.SendMessage("still there?");
        game.Pass(.3);
        Assert.True(game.Sees("This player is no longer your game buddy."));

        game.PassUntil(() => game.CanTap("Write to Lina"), 2.6);
        Assert.False(game.Sees("Write to Omar"));
        Assert.Equal("System 0, Friend Requests 0, Lina 1", Rows);
    }

    [AvaloniaFact]
    public void A_silent_chat_server_holds_nobody_for_ever()
    {
        using var game = Testgame.AtHome().BefriendResidents(1);
        // No request for messages is answered, however often it is repeated. The talk is left once
        // and opened again, so a wait that was broken off must not keep the second one from ending
        // with its own notice.
        game.World.Wire.Drop("getRoomMessages");
        game.TalkTo("Layla").Press(PhysicalKey.Escape);
        game.Pass(.4);

        game.Tap("Write to Layla");
        Assert.InRange(game.PassUntil(() => game.Sees("No answer came. Please try again.")), 9.5, 11);
    }

    [AvaloniaFact]
    public void A_talk_outlasts_a_reconnect_and_logs_no_text()
    {
        using var game = Testgame.AtHome();
        using var log = new StringWriter();
        Log.Output = log;
        var omar = new Penpal(game.Buddy("Omar"));
        game.TalkTo("Omar").World.Wire.Cut();
        game.Pass(3);
        game.SendMessage("our secret");
        game.TapEach("Emojis", "Cool", "Back");

        Assert.Equal(["our secret", "(Emoji)"], omar.Read.Select(message => message.Text));
        Assert.Equal(2, game.World.Wire.Received("sendNewMessage")[^1]["data"]["emoji"].Int);
        Assert.Equal(Tab.social, Main.main_!.tab);
        // Looks in the log of the game, in that of the server and in the tracked events.
        Assert.DoesNotContain("secret", string.Concat([log.ToString(), .. game.World.Log, .. game.Tracked()]));
        // The output is static and would otherwise still point to the writer that is disposed with
        // this test.
        Log.Output = TextWriter.Null;
    }

    [AvaloniaFact]
    public void A_message_of_a_server_that_numbers_nothing_is_a_text_in_its_own_room()
    {
        using var game = Testgame.AtHome();
        string slug = $"u2_{game.Account.Id}";
        // Two equal messages without a number, with status and time once as text and once as
        // numbers. Both must count, since nothing proves one to be a repetition, and the room they
        // share is asked for only once. Without an emoji field they read as -1, because 0 could be
        // an emoji.
        game.World.Wire.Send("newMessagesSent", $$"""
            {"slug":"{{slug}}","data":[
                {"creator":"Ann","creatorId":"u2","roomId":"r9","message":"hi","status":"0","createdAt":"1700000000"},
                {"creator":"Ann","creatorId":"u2","roomId":"r9","message":"hi","status":0,"createdAt":1700000000}]}
            """, LineKind.Chat);
        game.TapEach("Social");
        Assert.Equal("System 0, Friend Requests 0, Ann 2", Rows);

        Assert.Equal("r9", Assert.Single(game.World.Wire.Received("getRoomById"))["roomId"].Text);
        Assert.All(Database.instance.readMessageFromLocalDataBaseAgainstThread("r9"), message => Assert.Equal(-1, message.emoji));
    }

    [AvaloniaFact]
    public void A_screen_reader_reads_the_whole_message_of_a_row_and_how_many_are_unread()
    {
        const string message = "The tea is warm, the dice are cold, and there is a seat for you beside me.";
        using var game = Testgame.AtHome();
        game.Receive(game.Buddy("Omar").Account, message);
        game.ReceiveFromSystem(message);
        game.Tap("Social");

        // The taps go by the names that the rows give to a screen reader. These hold the whole
        // text although the row shows it shortened, and Omar's ends with his unread count.
        game.TapEach($"System: {message}", "Back", $"Omar: {message} 1");
    }

    /// <summary>
    /// This emoji takes two chars in a .NET string, so thirty of them have a length of 60. Cutting
    /// by chars would keep only 15.
    /// </summary>
    [Theory]
    [InlineData(30, "")]
    [InlineData(31, " ...")]
    public void A_row_shows_thirty_letters(int letters, string end) => Assert.Equal(
        string.Concat(Enumerable.Repeat("😂", 30)) + end, Chattexts.shortened(string.Concat(Enumerable.Repeat("😂", letters))));

    /// <summary>
    /// Reads the store and not the screen, in the order the store gives. The player must have a
    /// room with this partner, or the call fails.
    /// </summary>
    static IEnumerable<string> TextsWith(string partnerId) => Database.instance
        .readMessageFromLocalDataBaseAgainstThread(Database.instance.getRoomWith(partnerId)!.serverRoomId)
        .Select(message => message.message);
}
