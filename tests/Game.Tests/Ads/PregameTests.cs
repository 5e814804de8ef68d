/*
 * Plays the way from the lobby to a board and checks what ads earn on it: a free six, a free undo
 * or a mystery box. A test starts with GoHomeWithAds, which picks the kind of offer, opens the
 * set-up and taps Start. It then reads the join requests that reached the simulated server, the
 * payments in its ledger and the purse shown by the client. A box counts in the purse before the
 * server has paid it, so many tests compare Wallet.coins with the account plus the unpaid box.
 * HoldBox, OpenOffer, StayAwayUntilSeatIsGone and Take bring the game into the states the tests
 * share.
 */
using Avalonia.Input;
using Server;

namespace Game.Tests;

public sealed class PregameTests : IDisposable
{
    readonly Testgame _game = new();

    /// <summary>
    /// Read anew from the wire at each use, so a count taken later includes requests that have
    /// arrived since.
    /// </summary>
    IReadOnlyList<Payload> Requests => _game.World.Wire.Received("joinPublicBoard");

    public void Dispose() => _game.Dispose();

    /// <summary>
    /// The keys of a row are tapped in order. "Free Six,Start" watches one ad and then starts, so
    /// the request must carry the six without the undo, while "No thanks" carries neither.
    /// </summary>
    [AvaloniaTheory]
    [InlineData("twopropsonead", "Get both", true, true)]
    [InlineData("twopropsonead", "No thanks", false, false)]
    [InlineData("twopropstwoad", "Free Undo,Free Six", true, true)]
    [InlineData("twopropstwoad", "Free Six,Start", true, false)]
    [InlineData("mysteryprop", "No thanks", false, false)]
    public void The_game_starts_after_the_offer_with_what_was_earned(string variant, string keys, bool hasSix, bool hasUndo)
    {
        OpenOffer(variant);
        // The way out is held back at first, which is why the loop lets two seconds pass before it
        // taps a key.
        Assert.False(_game.Sees("No thanks"));
        foreach (string key in keys.Split(','))
        {
            _game.Pass(2);
            // Checked before each key, so with two ads it also proves that the first ad alone does
            // not send the join.
            Assert.Empty(Requests);
            // These two keys end the offer without an ad; the others have to be tapped with an ad
            // played to its end.
            if (key is "No thanks" or "Start")
                _game.Tap(key);
            else
                _game.TapForAd(key);
        }

        _game.PassUntil(() => Scenemanager.onBoard);
        var request = Assert.Single(Requests);
        Assert.Equal((hasSix, hasUndo), (request["freeSix"].Flag, request["freeUndo"].Flag));
    }

    [AvaloniaFact]
    public void After_the_first_of_two_ads_the_other_key_rests_for_two_seconds_while_the_game_can_be_started()
    {
        OpenOffer("twopropstwoad").TapForAd("Free Six");
        // Right after the first ad the other prop rests, but Start must work, so nobody is forced
        // to wait for a second ad.
        Assert.Equal((false, true), (_game.CanTap("Free Undo"), _game.CanTap("Start")));

        _game.Pass(2);
        // The rest is over for the undo, while the six stays locked because it has been earned
        // already.
        Assert.Equal((true, false), (_game.CanTap("Free Undo"), _game.CanTap("Free Six")));
    }

    [AvaloniaFact]
    public void Each_mystery_box_is_paid_as_it_was_shown_and_never_holds_the_same_twice_running()
    {
        _game.GoHomeWithAds(start: "mysteryprop");
        List<Rewarditem> boxes = [];
        for (int round = 0; round < 5; round++)
        {
            _game.SetUp().TapEach("Start");
            _game.TapForAd("Open");
            _game.PassUntil(() => _game.CanTap("Collect"));
            // Noted before the game starts, because the state is cleared once the box has been
            // paid, as the end of the round checks.
            boxes.Add(State.mysteryReward!);
            Assert.True(_game.Sees(Mysterybox.textOf(boxes[^1])));
            _game.Tap("Collect");
            // A seat on the timer shows that the game is running. By then the server must have
            // paid the box, so purse and ledger have to agree.
            _game.PassUntil(() => Zozigamecontroller.luocontroller?.timer.seat is not null);
            _game.AssertPurseIsLedger();
            _game.Leave();
            _game.PassUntil(() => Scenemanager.inLobby);
            _game.Pass(1);
            Assert.Null(State.mysteryReward);
        }

        // Boxes whose name begins with "free" hold props, which leave no payment in the ledger, so
        // they are filtered out before the comparison. The rest must match in order and quantity.
        Assert.Equal(boxes.Where(box => !box.name.StartsWith("free")), _game.Paid(Reasons.Mystery));
        // Zipping the list with itself shifted by one pairs each box with its successor: five
        // rounds give four pairs.
        Assert.All(boxes.Zip(boxes.Skip(1)), pair => Assert.NotEqual(pair.First, pair.Second));
    }

    /// <summary>
    /// Compares the table of the client with that of the server without starting a game. A box
    /// raised on the client above the server's largest quantity of the same name fails here.
    /// </summary>
    [Fact]
    public void The_server_pays_all_that_a_box_can_hold() => Assert.All(
        Mysterybox.mysteryBoxRewards.Where(box => !box.name.StartsWith("free")),
        box => Assert.Contains(Tables.LargestMysteries, largest => largest.Name == box.name && largest.Quantity >= box.quantity));

    [AvaloniaFact]
    public void Who_backs_out_after_the_ad_keeps_the_props_and_is_not_asked_again()
    {
        OpenOffer("twopropsonead").TapForAd("Get both");
        // Escape comes after the ad but before the join, so the props are earned and no game has
        // been asked for.
        _game.Press(PhysicalKey.Escape);
        _game.Pass(3);
        Assert.Empty(Requests);

        // No key of the offer is tapped this time: the request has to leave on Start alone, still
        // carrying the six from before.
        _game.TapEach("Start");
        Assert.True(Assert.Single(Requests)["freeSix"].Flag);
    }

    /// <summary>
    /// The rows cross two questions: did the server start the game and pay without the client
    /// hearing of it, and do the first two profiles after the return get lost, so that the client
    /// learns of the payment late?
    /// </summary>
    [AvaloniaTheory]
    [InlineData(true, 0)]
    [InlineData(false, 0)]
    [InlineData(true, 2)]
    [InlineData(false, 2)]
    public void A_box_is_paid_once_whether_its_search_dies_with_the_line_or_its_game_runs_unseen(bool runsUnseen, int lostProfiles)
    {
        HoldBox();
        _game.World.Wire.Drop("gameStarted", times: runsUnseen ? 1 : 0);
        _game.SetUp().TapEach("Start");
        // When the game runs unseen, the wait lasts until the payment is in the ledger. Otherwise
        // it ends as soon as the request is out, so that the cut hits the search.
        _game.PassUntil(() => runsUnseen ? _game.Paid(Reasons.Mystery).Any() : Requests.Count > 0);
        // Set before the absence, so that it hits the profiles sent on the return.
        _game.World.Wire.Drop("profileSent", times: lostProfiles);
        StayAwayUntilSeatIsGone();
        _game.Pass(4);

        _game.SetUp().TapEach("Start");
        // The offer comes back in this row alone, since the client has learned from the profile
        // that its box is spent. In the others it still holds the box and goes on without an
        // offer; after lost profiles it may name a paid box again, and the server must not pay
        // twice.
        if (runsUnseen && lostProfiles == 0)
            _game.TapWhenThere("No thanks");
        _game.PassUntil(() => Zozigamecontroller.luocontroller?.timer.seat is not null);
        Assert.Single(_game.Paid(Reasons.Mystery));
        _game.AssertPurseIsLedger();
    }

    [AvaloniaFact]
    public void A_repeat_that_has_outlasted_its_own_game_does_not_name_the_box_again()
    {
        HoldBox();
        // Without these three answers the client cannot tell that its search succeeded, although
        // the server seats the player, starts the game and pays the box.
        foreach (string answer in (string[])["boardJoined", "boardTotalPlayers", "gameStarted"])
            _game.World.Wire.Drop(answer);
        _game.SetUp().TapEach("Start");
        _game.PassUntil(() => _game.Paid(Reasons.Mystery).Any());
        // The wire has to deliver again before the client returns, or the answers to its repeated
        // request would be lost as well.
        _game.World.Wire.Mend();
        StayAwayUntilSeatIsGone();

        // Start is not tapped again: the client's own repeat leads to this second board, and the
        // ledger must still show one payment.
        _game.PassUntil(() => Scenemanager.onBoard);
        Assert.Single(_game.Paid(Reasons.Mystery));
    }

    [AvaloniaTheory]
    [InlineData("clubs")]
    [InlineData("cash")]
    [InlineData("message")]
    [InlineData("private room")]
    [InlineData("maintenance")]
    [InlineData("restart")]
    [InlineData("restart in a private room")]
    public void A_detour_before_the_game_costs_nothing_that_ads_have_earned(string detour)
    {
        _game.GoHomeWithAds().SetUp().TapForAd("Free undo");
        _game.Press(PhysicalKey.Escape);
        _game.Pass(1);
        // The box is put in by hand, and state and purse are raised together, because the purse
        // shows an unpaid box on top of the account.
        State.mysteryReward = new(Rewarditem.coins, 200);
        Wallet.coins += 200;
        Take(detour);
        _game.PassUntil(() => Scenemanager.inLobby && _game.CanTap("2 Players"));
        _game.Pass(2);
        // Profiles received during the detour know nothing of the box. Taking over their coins as
        // they are would lose the 200 here.
        Assert.Equal(_game.Account.Coins + 200, Wallet.coins);

        _game.SetUp().TapEach("Start");
        // Undo and box were earned before the detour, and both must be in the first public join
        // after it.
        Assert.Equal((true, 200), (Requests[0]["freeUndo"].Flag, Requests[0]["mysteryRewardQuantity"].Int));
    }

    [AvaloniaTheory]
    [InlineData("Host a room")]
    [InlineData("Take any seat")]
    public void A_game_in_a_vip_room_gets_what_was_earned_for_it_too(string way)
    {
        _game.GoHomeWithAds().SetUp().TapForAd("Free undo");
        _game.Press(PhysicalKey.Escape);
        _game.Pass(.5);
        _game.OpenVipRooms();
        if (way == "Host a room")
        {
            _game.HostVipRoom();
        }
        else
        {
            _game.OtherHostsVipRoom();
            _game.TapEach(way);
        }

        // The chain gives null when there is no seat or no player, and Assert.True fails on null,
        // so a missed seat cannot pass.
        Assert.True(_game.SeatedAt?.PlayerOf(_game.Account)?.Extras.FreeUndo);
    }

    [AvaloniaTheory]
    [InlineData("2 Players")]
    [InlineData("Private")]
    [InlineData("Team Up")]
    public void News_on_the_way_to_a_game_leaves_the_box_in_the_purse(string kind)
    {
        HoldBox();
        _game.SetUp(kind).TapEach("Start");
        // Sends a profile on the way to the game, when the account may not contain the box yet.
        _game.World.Server.Profiles.SendOwn(_game.Account);
        _game.Pass(8);

        // A started game has paid the box, so nothing is added to the account. Before that the 500
        // of HoldBox are still due: an account of 1000 means a purse of 1500.
        int unpaid = _game.SeatedAt!.IsStarted ? 0 : State.mysteryReward!.quantity;
        Assert.Equal(_game.Account.Coins + unpaid, Wallet.coins);
    }

    [AvaloniaFact]
    public void A_box_that_goes_with_a_cancelled_team_leaves_the_purse_too()
    {
        _game.GoHomeWithAds();
        State.mysteryReward = new(Rewarditem.coins, 200);
        Wallet.coins += 200;
        _game.SetUp("Team Up").TapEach("Start");
        // Escape asks whether to leave, and Yes cancels the team. The box is given up with it, so
        // its 200 must leave the purse, or the purse would exceed the ledger.
        _game.Press(PhysicalKey.Escape);
        _game.Tap("Yes");
        _game.Pass(3);
        _game.AssertPurseIsLedger();
    }

    [AvaloniaTheory]
    [InlineData("an invitation")]
    [InlineData("a link")]
    public void A_board_that_is_joined_during_an_ad_waits_for_its_end_and_gets_what_it_earns(string way)
    {
        var omar = _game.GoHomeWithAds().Buddy("Omar");
        string link = _game.LinkToBoardOf(omar, bet: 0);
        _game.SetUp().Tap("Free undo");
        // The join has to fall into the ad, so the test waits until the ad is really on the
        // screen.
        _game.PassUntil(() => Adstep.isOnScreen);
        _game.JoinFriend(omar, way == "a link" ? link : null);

        _game.Pass(4);
        // Four seconds are time enough to be seated, so an empty seat shows that the join is
        // waiting for the ad.
        Assert.Null(_game.SeatedAt);

        _game.WatchAd();
        _game.PassUntil(() => Scenemanager.onBoard);
        Assert.True(_game.SeatedAt?.PlayerOf(_game.Account)?.Extras.FreeUndo);
    }

    [AvaloniaFact]
    public void Playing_again_skips_the_offer()
    {
        _game.GoHomeWithAds(end: "none", start: "twopropsonead").SitDown().Finish().Pass(2);
        _game.TapEach("Play again");
        _game.Pass(1);
        Assert.Single(Requests);
    }

    [AvaloniaFact]
    public void Without_an_offer_the_set_up_has_a_key_for_each_prop_that_the_player_lacks()
    {
        _game.GoHomeWithAds().SetUp().TapForAd("Free undo");
        // A skipped ad earns nothing, so this key must stay usable while that of the earned undo
        // is locked.
        _game.TapForAd("Free six", Adoutcome.skipped);
        Assert.Equal((false, true), (_game.CanTap("Free undo"), _game.CanTap("Free six")));

        _game.TapEach("Start");
        Assert.Equal((true, false), (Requests[0]["freeUndo"].Flag, Requests[0]["freeSix"].Flag));
        // Assert.Subset takes the larger set first: the three names must be among the tracked
        // ones, and further events are allowed. The names must match letter for letter, including
        // "skiped".
        Assert.Subset(_game.Tracked().ToHashSet(), new HashSet<string> { "variantBase", "free_undo_acquired", "free_six_skiped" });
    }

    [AvaloniaFact]
    public void The_ladder_pays_rung_by_rung_closes_at_its_top_and_comes_once_for_each_login()
    {
        _game.GoHomeWithAds().ReachLadder();
        Assert.True(_game.Sees("UPTO 700"));
        Assert.False(_game.CanTap("Close"));
        // The rungs in order: 1 gem, 100 coins, 2 gems, 200 coins, 400 coins. The coins add up to
        // the 700 that the panel promises.
        foreach (string key in (string[])["Gems", "Coins", "Gems", "Coins", "Coins"])
        {
            _game.TapForAd(key);
            _game.Pass(2);
        }

        Assert.Equal([1, 100, 2, 200, 400], _game.Paid(Reasons.AdLadder).Select(rung => rung.quantity));
        _game.AssertPurseIsLedger();
        // A second return to the lobby within the same login, after which the panel must have been
        // tracked just once.
        _game.SitDown().Leave();
        _game.Pass(5);
        Assert.Single(_game.Tracked(), "game_to_lobby_rv_panel_displayed");
        Assert.False(_game.Sees("Climb for more"));
    }

    /// <summary>
    /// Leaves the player at home with a box of 500 coins that is collected but not paid. The purse
    /// is raised along with the state to keep the sum that the tests check.
    /// </summary>
    void HoldBox()
    {
        _game.GoHomeWithAds(start: "mysteryprop");
        State.mysteryReward = new(Rewarditem.coins, 500);
        Wallet.coins += 500;
    }

    /// <summary>
    /// Goes offline before cutting the line, so that the client cannot reconnect at once. Frames of
    /// two seconds shorten the long wait for the server to give up the seat: an hour takes 1800
    /// frames instead of 72000. The fine step is restored before the client returns, because the
    /// tests time things in fractions of a second.
    /// </summary>
    void StayAwayUntilSeatIsGone()
    {
        _game.World.Wire.IsOffline = true;
        _game.World.Wire.Cut();
        _game.FrameSeconds = 2;
        _game.PassUntil(() => _game.World.Server.Boards.StakeOf(_game.Account) is null, atMost: 3600);
        _game.FrameSeconds = .05;
        _game.World.Wire.IsOffline = false;
        _game.PassUntil(() => Connection.isAuthenticated, atMost: 120);
    }

    /// <summary>
    /// Each case only has to set out on the way back, since the caller waits for the lobby. The
    /// "restart" cases kill the client, so what was earned must outlive its memory; "message" runs
    /// through the default.
    /// </summary>
    void Take(string detour)
    {
        switch (detour)
        {
            case "clubs":
                _game.GoToClubs();
                Clubnavigationbar.closeClubs();
                break;
            case "cash":
                Scenemanager.load(Scene.cash);
                _game.Pass(1);
                Cashwithdrawdashboard.loadLobby();
                break;
            case "private room":
                _game.StartBoard("Private");
                State.requestOwnProfile();
                _game.Pass(3);
                _game.Leave();
                break;
            case "maintenance":
                _game.World.Server.Commands.BeginMaintenance("Back soon");
                _game.Pass(5);
                _game.World.Server.Commands.EndMaintenance();
                _game.PassUntil(() => Connection.isAuthenticated, 30);
                break;
            case "restart":
                _game.Kill();
                _game.GoHome();
                break;
            case "restart in a private room":
                _game.StartBoard("Private");
                _game.Kill();
                _game.Launch().PassUntil(() => Scenemanager.onBoard);
                _game.Pass(3);
                _game.Leave();
                break;
            default:
                _game.World.Server.Commands.ShowMessage("Good evening");
                _game.Await("Close").TapEach("Close");
                break;
        }
    }

    /// <summary>
    /// Start opens the offer here instead of joining. The game is returned so that a test can go on
    /// with the first ad in the same chain.
    /// </summary>
    Testgame OpenOffer(string variant)
    {
        _game.GoHomeWithAds(start: variant).SetUp().TapEach("Start");
        return _game;
    }
}
