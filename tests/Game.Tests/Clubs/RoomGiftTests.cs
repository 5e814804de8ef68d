/*
 * Plays the giving of gifts, and the following and joining of a club, by the keys that a player
 * uses, with touch, keyboard or screen reader. Money is checked twice: game.Account is the
 * server's side and State.users the client's, and the two must agree after a payment, a refusal or
 * a lost message. InRoomWith sets the wealth before the room is entered, so both sides start from
 * the same sum. Most sums follow from the Rose, which costs 100 coins for each piece and each
 * receiver.
 */
using Avalonia.Automation.Peers;
using Avalonia.Input;
using Avalonia.VisualTree;

namespace Game.Tests;

public class RoomGiftTests
{
    static RoomChatRow LastRow => RoomChatListView.instance.rows[^1];

    /// <summary>
    /// Finds a key by the control's own Name, not by its label. Single makes the test fail if there
    /// is none or more than one.
    /// </summary>
    static Kit.Key Named(Testgame game, string key) => game.Window.GetVisualDescendants().OfType<Kit.Key>().Single(one => one.Name == key);

    /// <summary>
    /// Asks the automation peer, so this is the name that a screen reader gets and not the
    /// control's Name.
    /// </summary>
    static string KeyName(Kit.Key key) => ControlAutomationPeer.CreatePeerForElement(key).GetName();

    /// <summary>
    /// The wealth is set on the server first and then sent to the client; without the sending, the
    /// client would not have been told of it. The caller owns the returned game and disposes of it.
    /// </summary>
    static Testgame InRoomWith(Server.Reward wealth)
    {
        var game = Testgame.AtHome();
        game.World.Set(game.Account, wealth);
        game.World.Server.Profiles.SendOwn(game.Account);
        return game.EnterRoom();
    }

    [AvaloniaTheory]
    [InlineData(299, 299)]
    [InlineData(300, 0)]
    public void A_gift_is_sent_only_if_all_of_it_can_be_paid(int coins, int left)
    {
        using var game = InRoomWith(Server.Reward.Coins(coins));
        game.TapInClubs("Gifts", "Send");
        Assert.True(game.Sees("Please select gift."));
        game.TapInClubs("Rose", "How many");
        // "0" and "x" are no counts and must leave the field open for the next try. The last one
        // is the Arabic digit three and counts as 3, which makes the price 3 × 100 = 300.
        foreach (string count in new[] { "0", "x", "٣" })
        {
            game.Type("Another number", count);
            game.Tap("OK");
        }

        game.TapInClubs("Send");
        // With 300 coins all is spent. With 299 one coin is missing and nothing at all is taken,
        // not even the price of two roses.
        Assert.Equal((left, left), (game.Account.Coins, State.users.coins));
        Assert.Equal(left > 0, game.Sees("Insufficient Coins.Recharge to continue"));
    }

    [AvaloniaFact]
    public void Who_opens_the_gifts_by_keyboard_goes_on_among_them_and_comes_back_to_their_key()
    {
        using var game = InRoomWith(Server.Reward.Coins(10_000));
        game.Names();
        // Focus by Tab marks the key as reached by keyboard, which is the case under test: the
        // focus then has to move along with each panel that opens.
        Named(game, "giftKey").Focus(NavigationMethod.Tab);
        game.Press(PhysicalKey.Enter);
        game.Pass(1);
        Assert.StartsWith("Rose, 100 coins", game.FocusedName());

        Named(game, "countKey").Focus(NavigationMethod.Tab);
        game.Press(PhysicalKey.Enter);
        game.Pass(1);
        Assert.Equal("x1", game.FocusedName());
        // Choosing a count closes the choice and returns the focus to the key that opened it, now
        // with the count in its name. Escape does the same one level up, for the key "Gifts".
        game.Press(PhysicalKey.Enter);
        game.Pass(1);
        Assert.Equal("How many: 1", game.FocusedName());

        game.Press(PhysicalKey.Escape);
        game.Pass(1);
        Assert.Equal("Gifts", game.FocusedName());
    }

    [AvaloniaFact]
    public void Who_gives_by_keyboard_from_a_visitors_card_goes_on_among_the_gifts()
    {
        using var game = InRoomWith(Server.Reward.Coins(10_000));
        game.OtherSits(game.OtherEntersRoom(), 0);
        foreach (string name in new[] { "Seat of Ann", "Send gift" })
        {
            game.Names();
            // The key is sought by its spoken name, as a seat is called after whoever sits on it;
            // that is why Ann has to sit down first. If several keys share the name, the last in
            // the tree is taken.
            game.Window.GetVisualDescendants().OfType<Kit.Key>().Last(key => KeyName(key) == name).Focus(NavigationMethod.Tab);
            game.Press(PhysicalKey.Enter);
            game.Pass(1);
        }

        Assert.StartsWith("Rose, 100 coins", game.FocusedName());
    }

    [AvaloniaFact]
    public void The_send_key_names_all_that_it_takes()
    {
        using var game = InRoomWith(Server.Reward.Coins(10_000)).TapInClubs("Gifts", "Rose");
        // Somebody enters after each choice, also after "All", so the price on the key must follow
        // the room and not the moment of choosing. "All" also sets the count from 12 back to 1.
        foreach (string choice in new[] { "How many", "x12", "All" })
        {
            game.TapInClubs(choice);
            game.OtherEntersRoom();
        }

        long before = game.Account.Coins;
        // One is taken off because the player is among the visitors but gets no gift.
        string total = Matchmaking.getBetAmuntInKM(100 * (game.ServerRoom.Visitors.Count - 1));
        Assert.True(game.CanTap($"Send: Rose to All members x1, {100 * (game.ServerRoom.Visitors.Count - 1)} coins"));
        game.TapInClubs("Send");
        Assert.Equal(total, Matchmaking.getBetAmuntInKM(before - game.Account.Coins));
    }

    [AvaloniaFact]
    public void The_keys_name_gift_price_receiver_and_count_for_who_only_hears_them()
    {
        using var game = InRoomWith(Server.Reward.Coins(10_000)).TapInClubs("Gifts");
        var ann = game.OtherEntersRoom();
        // Each key is found by its full spoken name, so the steps themselves prove that price,
        // receiver and count are in it.
        game.TapInClubs("Rose, 100 coins", "Receiver", "to Ann", "How many: 1", "x3");
        Assert.True(game.CanTap("Receiver: Ann") && game.CanTap("How many: 3") && game.CanTap("Send: Rose to Ann x3, 300 coins"));
        Assert.Equal("Rose to Ann x3, 300 coins", game.ScreenReader.Said[^1]);
        // Notes 60 characters as being read just before the gift goes out. What comes next may
        // have to wait its turn, hence the 20 seconds below, but neither Ann's thanks nor the gift
        // may be left out.
        Device.Announcer.NoteReading(new string('x', 60));
        game.TapInClubs("Send");
        Assert.Equal("Ann", ann.Player.Last("giftReceived")["receiversName"].Items[^1]["name"].Text);
        game.OtherWrites(ann, "Thank you!");
        game.PassUntil(() => game.ScreenReader.Said.Contains("Ann: Thank you!"), 20);
        Assert.Contains($"{game.Account.Username}: Rose to Ann x3", game.ScreenReader.Said);
    }

    [AvaloniaFact]
    public void A_gift_to_all_costs_one_for_each_and_its_reply_finds_the_row()
    {
        using var game = InRoomWith(Server.Reward.Coins(10_000));
        var ann = game.OtherEntersRoom();
        int others = game.ServerRoom.Visitors.Count - 1;
        // Loses the profile that would bring the new balance, so the client's coins must come out
        // right without it.
        game.World.Wire.Drop("profileSent", times: 1);
        game.TapInClubs("Gifts", "Rose", "How many", "x12", "All", "Send");
        Assert.Equal((10_000 - 100 * others, 10_000 - 100 * others), (game.Account.Coins, State.users.coins));
        Assert.Equal(others, ann.Player.Last("giftReceived")["receivers"].Items.Count);

        int giftRow = LastRow.number;
        // The reply carries no row number, so the gift's row has to be found from the other
        // fields. Its senderName is false on purpose: the row must show Ann, who really sent it.
        game.OtherSays(ann.Player, "sendGiftReply", $$"""
            {"_id":"{{game.ServerRoom.Club.Id}}","giftId":"gift-rose","giftreply":"Thanks","senderName":"Somebody else",
            "recieverName":"All members","messageOwner":"{{game.Account.Username}}","giftQuantity":1}
            """);
        Assert.Equal(("Ann", "Thanks", giftRow), (LastRow.sender.name, LastRow.mSrtMsg, LastRow.messageIndex));
    }

    [AvaloniaTheory]
    [InlineData(false, "No user selected.")]
    [InlineData(true, "Your gift could not be delivered. Nothing was charged.")]
    public void A_gift_for_somebody_who_has_left_goes_to_nobody_else_and_costs_nothing(bool isOnItsWay, string news)
    {
        using var game = InRoomWith(Server.Reward.Coins(1_000));
        var ann = game.OtherEntersRoom();
        game.OtherSits(ann, 0);
        game.TapInClubs("Seat of Ann", "Send gift", "Rose");
        // Without the drop, the client learns that Ann has gone and refuses by itself. With it,
        // the client still believes her to be there, the gift goes out, and the refusal has to
        // come back from the server.
        if (isOnItsWay)
            game.World.Wire.Drop("onlineUsers");
        game.OtherSays(ann.Player, "leaveClub");
        game.TapInClubs("Send");

        Assert.True(game.Sees(news));
        Assert.Equal((1_000, 1_000), (game.Account.Coins, State.users.coins));
    }

    /// <summary>
    /// If sendGift is lost, the server knows nothing of the gift: 1,000 coins stay and the player
    /// is told. If only profileSent is lost, the gift was paid: 900 coins are left, and a message
    /// of failure would be untrue.
    /// </summary>
    [AvaloniaTheory]
    [InlineData("sendGift", 1_000)]
    [InlineData("profileSent", 900)]
    public void After_a_cut_the_player_is_told_of_a_gift_only_if_it_never_arrived(string lost, int coins)
    {
        using var game = InRoomWith(Server.Reward.Coins(1_000)).TapInClubs("Gifts", "Rose");
        game.World.Wire.Drop(lost, times: 1);
        game.TapInClubs("Send");
        game.World.Wire.Cut(LineKind.Club);
        game.Pass(.2);
        game.SettleClubs();

        Assert.Equal((coins, coins), (game.Account.Coins, State.users.coins));
        Assert.Equal(coins == 1_000, game.Sees("Your gift could not be delivered. Nothing was charged."));
    }

    [AvaloniaFact]
    public void A_gift_that_the_player_has_left_the_clubs_too_soon_for_is_not_passed_over_in_silence()
    {
        using var game = InRoomWith(Server.Reward.Coins(1_000)).TapInClubs("Gifts", "Rose");
        Clubsconnection.instance.fireEvent("fetchHotClubs");
        game.Tap("Send");
        // The clubs are closed right after the tap, with no wait for an answer. The news must
        // still reach the player in the lobby.
        game.Act(Clubnavigationbar.closeClubs);
        game.Pass(2);
        Assert.True(Scenemanager.inLobby && game.Sees("Your gift could not be delivered. Nothing was charged."));
        Assert.Equal((1_000, 1_000), (game.Account.Coins, State.users.coins));
    }

    [AvaloniaFact]
    public void Enter_after_an_own_count_takes_the_count_and_sends_nothing()
    {
        using var game = InRoomWith(Server.Reward.Coins(10_000)).TapInClubs("Gifts", "Rose", "How many");
        game.Type("Another number", "44");
        // This Enter may only take the count. That the server has received no sendGift shows it,
        // and the later Send then costs 44 × 100 = 4,400.
        game.Press(Avalonia.Input.PhysicalKey.Enter);
        game.SettleClubs();
        Assert.Empty(game.World.Wire.Received("sendGift"));

        game.TapInClubs("Send");
        Assert.Equal(10_000 - 4_400, game.Account.Coins);
    }

    [AvaloniaFact]
    public void After_a_gift_to_all_the_next_one_goes_to_one_again()
    {
        using var game = InRoomWith(Server.Reward.Coins(10_000)).TapInClubs("Gifts", "Members", "Rose", "All", "Send");
        long before = game.Account.Coins;
        game.TapInClubs("Gifts", "Rose");
        int kind = game.Find<GiftpanelView>().kinds.SelectedIndex;
        game.TapInClubs("Send");
        // A fall of 100 is the price of one rose for one receiver, so the choice of "All" must not
        // outlive the gift it was made for.
        Assert.Equal((before - 100, 0), (game.Account.Coins, kind));
    }

    /// <summary>
    /// One file is empty and the other parses as JSON, so a readable file alone does not make a
    /// usable package.
    /// </summary>
    [AvaloniaTheory]
    [InlineData("")]
    [InlineData("""{"film":{"layers":[{"picture":"gift","poses":[[0]]}]},"pictures":{"gift":"AAAA"}}""")]
    public void A_broken_package_on_the_disk_is_fetched_again(string content)
    {
        using var game = new Testgame().EnterRoom().TapInClubs("Leave the room");
        game.TapEach("Back");
        // Overwrites the stored package only after the room has been left, so that the next visit
        // meets the broken one.
        File.WriteAllText(Path.Combine(game.Folder, "Gifts", "gift-rose"), content);

        game.EnterRoom().ResidentGives("gift-rose", 7);
        Assert.Equal(7, LastRow.gift?.qunatity);
    }

    [AvaloniaTheory]
    [InlineData(-1)]
    [InlineData(0)]
    public void Following_leads_to_joining_which_costs_its_gems_and_back(int spare)
    {
        using var game = Testgame.AtHome();
        var club = game.ClubNamed("Tea and Sixes");
        game.World.Set(game.Account, Server.Reward.Diamonds(club.JoinCost + spare));
        game.World.Server.Profiles.SendOwn(game.Account);
        // The first "Join" opens the offer and the second accepts it. Following is free of charge
        // and holds even when the join fails for one missing gem.
        game.EnterRoom().TapInClubs("Follow", "Join", "Join");
        Assert.Equal(new(Follows: true, IsMember: spare == 0), game.Clubs.Ties.Of(club, game.Account));
        Assert.True(game.Sees(spare == 0 ? "Joined" : "Not enough gems"));
        if (spare < 0)
            return;

        Assert.Equal(0, State.users.diamonds);
        // "Unfollow too" ends both ties in one go, so default, neither following nor member, is
        // what must remain.
        game.TapInClubs("Joined", "Unfollow too", "Unjoin");
        Assert.Equal(default, game.Clubs.Ties.Of(club, game.Account));
        Assert.True(game.CanTap("Follow"));
    }

    [AvaloniaFact]
    public void A_join_whose_answer_is_lost_is_paid_once_and_no_longer_offered()
    {
        using var game = Testgame.AtHome().EnterRoom().TapInClubs("Follow", "Join");
        int gems = game.Account.Diamonds;
        // Cuts the line at the server's answer, when the join has already been paid. The client
        // has to learn of it after reconnecting, and 10 gems less on both sides show that it was
        // not paid again.
        game.World.Wire.CutAt("clubJoined");
        game.TapInClubs("Join").SettleClubs();

        Assert.True(game.CanTap("Joined") && !game.Sees("Join the club"));
        Assert.Equal((gems - 10, gems - 10), (game.Account.Diamonds, State.users.diamonds));
    }

    [AvaloniaFact]
    public void A_card_ignores_the_late_answer_about_another_and_asks_its_own_person_for_friendship()
    {
        using var game = new Testgame().EnterRoom();
        var ann = game.OtherEntersRoom();
        game.OtherSits(ann, 0);
        game.TapInClubs("Seat of Ann");
        // An answer about Bob arrives while Ann's card is open. It must change neither the name on
        // the card nor the person who is then asked for friendship.
        game.World.Wire.Send("minimalProfileSent", """{"userId":"other","name":"Bob","isFriend":1}""", LineKind.Club);
        game.Pass(.2);
        Assert.False(game.Sees("Bob"));

        game.TapInClubs("Add Friend");
        Assert.True(game.Sees("Pending") && !game.CanTap("Pending"));
        Assert.Equal(1, game.World.Server.Feature<Server.BuddyRequests>().CountFor(ann.Player.Account));
    }
}
