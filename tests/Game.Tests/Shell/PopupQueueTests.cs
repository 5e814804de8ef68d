namespace Game.Tests;

public sealed class PopupQueueTests : IDisposable
{
    readonly Testgame _game = Testgame.AtHome();
    readonly List<string> _opened = [];

    /// <summary>
    /// One flag serves all the popups here, which is enough because only one may be open at a time.
    /// </summary>
    bool _isOpen;

    public PopupQueueTests()
    {
        State.panelsQueue.Clear();
        _game.AllowedPopups.Clear();
    }

    public void Dispose() => _game.Dispose();

    [AvaloniaFact]
    public void Popups_open_one_at_a_time_by_priority_each_after_its_delay()
    {
        Queue("dailyrewardpanel", "cashwithdraw", "leveluppanel", "referralreward");
        List<double> delays = [];
        for (int count = 1; count <= 4; count++)
        {
            delays.Add(Math.Round(_game.PassUntil(() => _opened.Count == count), 1));
            // Running the queue while a popup is open must not open a second one, which the count
            // below confirms.
            State.executePanelQueue();
            _game.Pass(2);
            Assert.Equal(count, _opened.Count);
            Close();
        }

        Assert.Equal(["referralreward", "dailyrewardpanel", "cashwithdraw", "leveluppanel"], _opened);
        // PassUntil returns the seconds it took. The delays belong to the popups in the order they
        // opened, so the daily reward waits 1 second and the level-up 0.5.
        Assert.Equal([0, 1, 0, .5], delays);
        Assert.Empty(State.panelsQueue);
    }

    [AvaloniaFact]
    public void A_second_run_during_the_delay_opens_nothing_twice()
    {
        Queue("dailyrewardpanel");
        _game.Pass(.5);
        // Falls in the middle of the one-second delay, so the first run is still waiting when the
        // second one starts.
        Queue("dailyrewardpanel");
        _game.Pass(3);
        Assert.Equal(["dailyrewardpanel"], _opened);
    }

    [AvaloniaFact]
    public void A_popup_withdrawn_during_its_delay_gives_way_to_the_next()
    {
        Queue("dailyrewardpanel", "leveluppanel");
        _game.Pass(.5);
        // Takes the popup out of the queue, in spite of its name.
        State.checkPanelExisInPanelQueueOrNot(Popup.dailyrewardpanel);
        _game.Pass(2);
        Assert.Equal(["leveluppanel"], _opened);
    }

    /// <summary>
    /// The daily reward makes the welcome back needless, and the club promotion does the same to
    /// the lobby reward, which does open when it is alone. The subscription is dropped because the
    /// membership is switched off below.
    /// </summary>
    [AvaloniaTheory]
    [InlineData("welcomebackreward dailyrewardpanel", "dailyrewardpanel")]
    [InlineData("gametolobbyreward clubPromotionPanel", "clubPromotionPanel")]
    [InlineData("gametolobbyreward", "gametolobbyreward")]
    [InlineData("vipsubscription leaguereward", "leaguereward")]
    public void Popups_that_are_needless_or_no_longer_true_are_dropped(string queued, string shown)
    {
        State.users.hasMembership = false;
        Queue(queued.Split(' '));
        _game.Pass(2);
        Close();
        _game.Pass(2);
        Assert.Equal([shown], _opened);
        Assert.Empty(State.panelsQueue);
    }

    [AvaloniaFact]
    public void In_the_shop_only_a_purchase_at_the_head_opens_and_the_home_tab_brings_the_rest()
    {
        _game.Tap("Shop");
        Queue("shopitems");
        Close();
        // The level-up comes ahead of the purchase reward and may not open in the shop, so it
        // holds back the purchase behind it too.
        Queue("leveluppanel", "firstinappreward");
        _game.Pass(2);
        Assert.Equal(["shopitems"], _opened);
        Assert.False(_game.Sees("Settings"));

        _game.Tap("Home");
        _game.Pass(1);
        Assert.Equal(["shopitems", "leveluppanel"], _opened);
        Assert.True(_game.Sees("Settings"));
    }

    [AvaloniaFact]
    public void Neither_a_popup_without_a_feature_nor_one_that_fails_holds_the_queue()
    {
        // Queued without an offer, so nobody can open it. The one after it has an offer that
        // throws. Both have to be passed over, and the failure is reported exactly once.
        State.addPanelToQueue(Popup.referralreward);
        _game.AllowedPopups.Add(Popup.cashwithdraw);
        Popups.offer(State, Popup.cashwithdraw, () => throw new InvalidOperationException());
        State.addPanelToQueue(Popup.cashwithdraw);
        Queue("leaguereward");
        _game.Pass(1);
        Assert.Equal(["leaguereward"], _opened);
        Assert.Single(_game.TakeFaults());
    }

    [AvaloniaFact]
    public void Nothing_opens_once_the_lobby_is_left_and_the_queue_goes_on_at_the_return()
    {
        Queue("leveluppanel");
        Scenemanager.load(Scene.tutorial);
        _game.Pass(2);
        Assert.Empty(_opened);

        Scenemanager.load(Scene.lobby);
        _game.PassUntil(() => Scenemanager.inLobby);
        // Offered again but not queued again, so its opening proves that the entry outlived the
        // change of scene.
        Offer("leveluppanel");
        _game.Pass(2);
        Assert.Equal(["leveluppanel"], _opened);
    }

    [AvaloniaFact]
    public void Nothing_opens_before_the_rules_and_their_arrival_starts_the_queue()
    {
        State.userhaveGameRules = false;
        Queue("leaguereward");
        _game.Pass(2);
        Assert.Empty(_opened);

        _game.World.Wire.Send("rulesSent");
        _game.Pass(.2);
        Assert.Equal(["leaguereward"], _opened);
    }

    [AvaloniaFact]
    public void A_popup_that_nobody_offers_displaces_no_other()
    {
        // A daily reward normally displaces the welcome back. Without an offer it could never
        // open, so it must not do so here.
        State.addPanelToQueue(Popup.dailyrewardpanel);
        Queue("welcomebackreward");
        _game.Pass(1);

        Assert.Equal(["welcomebackreward"], _opened);
    }

    [AvaloniaFact]
    public void A_popup_whose_owner_ends_frees_its_own_turn_and_no_other()
    {
        var owner = GameLoop.Add(new Owner());
        _game.AllowedPopups.Add(Popup.referralreward);
        // This popup never closes by itself and adds nothing to _opened. Only the end of its owner
        // can free the turn.
        Popups.offer(owner, Popup.referralreward, async () => await owner.Until(() => false));
        State.queuePopup(Popup.referralreward);
        Queue("leaguereward", "refferalpopup");
        _game.Pass(1);
        Assert.Empty(_opened);

        owner.Destroy();
        _game.Pass(1);

        // One turn has been freed, so the next popup opens and the one after it still waits.
        Assert.Equal(["leaguereward"], _opened);
    }

    [AvaloniaFact]
    public void Popups_wait_while_a_feature_holds_them_and_come_by_themselves_afterwards()
    {
        bool isHolding = true;
        Popups.holdWhile(State, () => isHolding);
        Queue("leaguereward");
        _game.Pass(1);
        Assert.Empty(_opened);

        // Nothing runs the queue from here on; it has to notice by itself that the hold is over.
        isHolding = false;
        _game.Pass(.2);

        Assert.Equal(["leaguereward"], _opened);
    }

    void Close()
    {
        _isOpen = false;
        // The popup needs game time to notice the flag. Running the queue before its turn has
        // ended would open nothing.
        _game.PassUntil(() => !State.anyQueuePanelActive);
        State.executePanelQueue();
    }

    void Offer(string name)
    {
        var popup = Enum.Parse<Popup>(name);
        _game.AllowedPopups.Add(popup);
        Popups.offer(State, popup, async () =>
        {
            _opened.Add(name);
            _isOpen = true;
            await State.Until(() => !_isOpen);
        });
    }

    void Queue(params string[] names)
    {
        foreach (string name in names)
        {
            Offer(name);
            State.addPanelToQueue(Enum.Parse<Popup>(name));
        }

        // Run once, after all the names are in, so that priority decides between them and not the
        // order of the arguments.
        State.executePanelQueue();
    }

    sealed class Owner : Component;
}
