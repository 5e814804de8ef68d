/*
 * Checks the list of VIP rooms: filters, search, live changes, seat requests, the way to the shop
 * and the panel for hosting. Listing opens the panel with rows made by Row, and Change then sends
 * updates, so the test alone decides what the list holds. Shown and Codes read the visible row
 * views back from the screen. The other tests let the simulated server supply the rooms and look
 * at the requests it received.
 */
using Avalonia.Input;
using Avalonia.VisualTree;

namespace Game.Tests;

public class VipListTests
{
    static Viproomsmanager Rooms => Viproomsmanager.instance;

    /// <summary>
    /// No time passes between the tap and the check, so the focus must be there at once and not
    /// only after the panel has slid in.
    /// </summary>
    [AvaloniaTheory]
    [InlineData("Join by id")]
    [InlineData("Find a room")]
    public void A_code_field_has_the_keyboard_from_the_tap_on(string key)
    {
        using var game = Testgame.AtHome().OpenVipRooms();
        game.Tap(key);
        Assert.True(game.Find<CodeentryView>().codeField.IsFocused);
    }

    /// <summary>
    /// Row 11 has status 1 and is hidden by Waiting; the same happens to 14 once its status
    /// changes. Room 16 comes and is deleted in one message, and the deletion has to win.
    /// </summary>
    [AvaloniaFact]
    public void Changes_reach_the_right_rows_under_a_filter_and_in_a_search()
    {
        using var game = Listing(Row(11, status: 1), Row(12), Row(13), Row(14));
        game.Tap("Waiting");
        Assert.Equal([12, 13, 14], Codes(game));

        Change(game, [Row(13, players: 3), Row(14, status: 1), Row(15), Row(16)], "b11", "b16");
        Assert.Equal([12, 13, 15], Codes(game));
        // Players are numbered from 0, so Player 13.2 is the third one and shows that the row took
        // the new count.
        Assert.True(game.Sees("Player 13.2"));

        // The rank filter only gives a notice; the selection must stay on index 1 and the rows
        // must not change.
        game.Tap("By rank");
        game.Pass(.1);
        Assert.True(game.Sees("Comming Soon!"));
        Assert.Equal(1, Viproomsuimanager.instance!.view.filters.SelectedIndex);
        Assert.Equal([12, 13, 15], Codes(game));

        game.Tap("Find a room");
        game.Pass(.35);
        (string, string)[] tries = [("", "Please Enter Board Id"), ("x", "only digits"), ("11", "Board Not Found!"), ("١٤", "Player 14.0")];
        foreach (var (typed, answer) in tries)
        {
            game.Type("Enter Board ID", typed);
            game.Press(PhysicalKey.Enter);
            game.Pass(.4);
            Assert.True(game.Sees(answer), answer);
        }

        // During the search only the found room may show. The new room 17 and the loss of 12 still
        // reach the list behind it, as the tap on All proves.
        Change(game, [Row(14, status: 1, players: 2), Row(17)], "b12");
        Assert.Equal([14], Codes(game));
        Assert.True(game.Sees("Player 14.1"));
        game.Tap("All");
        Assert.Equal([13, 14, 15, 17], Codes(game));

        foreach (string key in new[] { "Waiting", "Back", "VIP rooms" })
        {
            game.Tap(key);
            game.Pass(.4);
        }

        // Row 11 was deleted, so it can only be back through the list that Listing rewrote for the
        // next answer. As its status is 1, it also proves that reopening has dropped the Waiting
        // filter.
        Assert.Contains(11, Codes(game));
    }

    /// <summary>
    /// The list holds 300 rooms, yet only 4 to 12 row views may exist in view. Comparing the views
    /// themselves, not their codes, shows that the change to room 101 updated its row in place.
    /// Room 900 is announced twice and must count once, hence 301.
    /// </summary>
    [AvaloniaFact]
    public void A_long_list_builds_only_what_is_in_view_and_a_change_leaves_the_other_rows_standing()
    {
        using var game = Listing([.. Enumerable.Range(100, 300).Select(code => Row(code))]);
        var before = Shown(game);
        Assert.InRange(before.Count, 4, 12);

        game.Hear("vipBoardCreated", $$"""{"boards":[{{Row(900)}}]}""");
        Change(game, [Row(101, players: 2), Row(900)]);
        Assert.Equal(before, Shown(game));
        Assert.Equal((301, true), (Rooms.modles.Count, game.Sees("Player 101.1")));

        game.Hear("vipBoardsSent", """{"boards":[]}""");
        Assert.True(game.Sees("No room is open"));
    }

    /// <summary>
    /// Room 12 exists only in the list the test wrote, so the server refuses the seat. Three quick
    /// rounds of taps must end in one join request and one request for the list.
    /// </summary>
    [AvaloniaFact]
    public void A_refused_seat_says_why_and_hasty_taps_ask_once()
    {
        using var game = Listing(Row(12));
        for (int tap = 0; tap < 3; tap++)
        {
            game.Tap("Take a seat in room 12");
            game.Tap("Refresh");
            game.Pass(.2);
        }

        Assert.True(game.Sees("No game has this code") && !Rooms.hostsOrJoins);
        Assert.True(Assert.Single(game.World.Wire.Received("joinPrivateBoard"))["isVipBoard"].Flag);
        Assert.Single(game.World.Wire.Received("sendVipBoards"));

        game.Press(PhysicalKey.Escape);
        game.Pass(.4);
        Assert.Single(game.World.Wire.Received("leaveVipBoardsSection"));
        game.StartBoard();
    }

    [AvaloniaFact]
    public void The_list_lives_on_after_a_reconnect()
    {
        using var game = Testgame.AtHome().OpenVipRooms();
        game.World.Wire.Cut();
        game.Pass(8);
        var (_, room) = game.OtherHostsVipRoom();
        Assert.Contains(Rooms.modles, board => board._id == room.Id);
    }

    /// <summary>
    /// With 4,999 coins the purse is one short of the 5000 bet. A player without membership is
    /// short of coins as well, so those rows also fix that the missing membership is named first.
    /// </summary>
    [AvaloniaTheory]
    [InlineData("Host a room", false, "VIP rooms are for members")]
    [InlineData("Join by id", false, "VIP rooms are for members")]
    [InlineData("Take any seat", false, "VIP rooms are for members")]
    [InlineData("Take a seat in room", false, "VIP rooms are for members")]
    [InlineData("Take any seat", true, "Not enough Coins!")]
    public void Who_lacks_membership_or_coins_is_led_to_the_shop(string key, bool isMember, string reason)
    {
        using var game = Testgame.AtHome().OpenVipRooms();
        (Wallet.hasMembership, Wallet.coins) = (isMember, 4_999);
        game.Tap(key);
        game.Pass(.4);
        Assert.Equal((true, Tab.shop, false), (game.Sees(reason), Main.main_!.tab, Viproomsuimanager.instance!.isOpen));
        Assert.Null(game.SeatedAt);
    }

    [AvaloniaFact]
    public void The_host_panel_creates_what_it_shows_and_nothing_that_the_purse_cannot_pay()
    {
        using var game = Testgame.AtHome().OpenVipRooms();
        game.Tap("Host a room");
        game.Pass(.35);
        // Four seats and two raises take the bet beyond the purse, which must block both Start and
        // a further raise.
        Array.ForEach(["Quick", "4 Players", "Raise the bet", "Raise the bet"], game.Tap);
        Assert.Equal((false, false, true), (game.CanTap("Start"), game.CanTap("Raise the bet"), game.Sees("Not enough coins")));
        game.Press(PhysicalKey.Escape);
        game.Pass(.35);

        game.Tap("Host a room");
        game.Pass(.35);
        // Enter is pressed twice but may create one room. Its request holds the defaults, classic,
        // 5000 and two players, so nothing of the cancelled choice has survived.
        game.Press(PhysicalKey.Enter);
        game.Press(PhysicalKey.Enter);
        Assert.Equal(
            """{"modeType":"classic","betAmount":5000,"isVipBoard":true,"playerType":2}""",
            Assert.Single(game.World.Wire.Received("createPrivateBoard")).Json);
    }

    /// <summary>The open panel with a list that only the test changes.</summary>
    static Testgame Listing(params string[] rows)
    {
        var game = Testgame.AtHome();
        // The first request for the list is dropped, so no answer from the server can overwrite
        // the rows sent by hand. The next real answer is rewritten to the same rows, which keeps
        // them in force through one refresh or reopening.
        game.World.Wire.Drop("sendVipBoards", times: 1);
        game.OpenVipRooms().Hear("vipBoardsSent", $$"""{"boards":[{{string.Join(",", rows)}}]}""");
        game.World.Wire.Rewrite("vipBoardsSent", _ => $$"""{"boards":[{{string.Join(",", rows)}}]}""", times: 1);
        return game;
    }

    /// <summary>
    /// The ids follow from the code: room 12 is b12 and its first player p12.0. Tests use the code
    /// for rows and the b form for deletions.
    /// </summary>
    static string Row(int code, int status = 0, int players = 1)
    {
        var seated = Enumerable.Range(0, players).Select(index =>
            $$"""{"_id":"p{{code}}.{{index}}","name":"Player {{code}}.{{index}}","image":"dummy","betAmount":5000,"hasLeft":false}""");
        string list = string.Join(",", seated);
        return $$"""{"_id":"b{{code}}","modeType":"arrow","playerType":4,"code":{{code}},"status":{{status}},"players":[{{list}}]}""";
    }

    static void Change(Testgame game, string[] rows, params string[] deleted) =>
        game.Hear("modifiedVipBoardsSent", $$"""{"boards":[{{string.Join(",", rows)}}],"deletedBoardIds":{{Server.Json.List(deleted)}}}""");

    /// <summary>
    /// Sorting by code makes the result independent of the order in the visual tree, so these tests
    /// say nothing about the order on screen.
    /// </summary>
    static List<VipboardView> Shown(Testgame game) =>
    [
        .. game.Find<Rows>().GetVisualDescendants().OfType<VipboardView>()
            .Where(row => row.IsEffectivelyVisible)
            .OrderBy(row => row.board!.code),
    ];

    static IEnumerable<int> Codes(Testgame game) => Shown(game).Select(row => row.board!.code);
}
