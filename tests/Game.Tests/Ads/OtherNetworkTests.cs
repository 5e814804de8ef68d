/*
 * Puts a hand-driven ad network under the real ad controller, to send events late, twice or out of
 * order. Each test first calls Initialize to give consent, then Ask to open an ad; Ask returns
 * that ad's events, which the test raises itself while it moves the game's clock. Rewards that
 * come through are collected by name in _earned.
 */
namespace Game.Tests;

/// <summary>What the sponsor breaks never do, but another network may.</summary>
public sealed class OtherNetworkTests : IDisposable
{
    readonly Testgame _game = Testgame.AtHome();
    readonly Network _network = new();
    readonly List<string> _earned = [];

    public OtherNetworkTests()
    {
        // The controller that the game set up is destroyed first, so that only the one over the
        // fake network is at work.
        GoogleAdMobController.adMobController.Destroy();
        GameLoop.AddForRun(new GoogleAdMobController(_network));
    }

    public void Dispose() => _game.Dispose();

    /// <summary>
    /// The reward may trail the closing of the ad by a moment. One second late it still pays, and
    /// only once though reported twice; two seconds late the ad already counts as skipped and
    /// nothing is paid.
    /// </summary>
    [AvaloniaTheory]
    [InlineData(1, 1)]
    [InlineData(2, 0)]
    public void A_reward_that_is_reported_late_and_twice_has_one_outcome(double secondsLate, int payments)
    {
        Initialize();
        var ad = Ask("first");
        ad.closed();
        _game.Pass(secondsLate);
        ad.earned!();
        ad.earned();
        _game.Pass(1);

        Assert.Equal(payments, _earned.Count);
        Assert.Equal(payments == 0, _game.Sees("Ad Skipped"));
    }

    [AvaloniaFact]
    public void A_late_reward_goes_to_the_ad_that_earned_it_and_not_to_the_next()
    {
        Initialize();
        var first = Ask("first");
        first.closed();
        Ask("second");
        first.earned!();
        // The first ad closes again while the second is open. That must neither take the second
        // off the screen nor count it as skipped.
        first.closed();
        _game.Pass(3);

        Assert.Equal(["first"], _earned);
        Assert.True(Adstep.isOnScreen);
        Assert.False(_game.Sees("Ad Skipped"));
    }

    [AvaloniaFact]
    public void Without_consent_nothing_is_loaded_and_a_native_ad_that_fails_is_asked_for_ever_more_seldom()
    {
        GoogleAdMobController.adMobController.initializeIfAllowed();
        _game.Pass(1);
        Assert.Equal(0, _network.NativeRequests);

        Initialize();
        Initialize();
        // Each native request is answered with a failure, yet 100 seconds bring only three of
        // them. Initializing twice must not start a second row of requests.
        _game.Pass(100);
        Assert.Equal(3, _network.NativeRequests);
    }

    void Initialize()
    {
        _network.Consents = true;
        GoogleAdMobController.adMobController.initializeIfAllowed();
        _game.Pass(.2);
    }

    /// <summary>
    /// Shown is overwritten by each ad, so a test that needs an earlier ad's events must keep what
    /// this returned.
    /// </summary>
    Adevents Ask(string name)
    {
        State.Run(() => Adstep.watch(State, AdName.ShopReward, () => _earned.Add(name)));
        return _network.Shown!;
    }

    sealed class Network : IAdnetwork, IFullpagead
    {
        public bool Consents { get; set; }

        public int NativeRequests { get; private set; }

        public Adevents? Shown { get; private set; }

        public bool canRequestAds { get; private set; }

        public bool canShow => true;

        /// <summary>
        /// Answers are put off with After, so they arrive once the game's clock moves on and not
        /// inside the call that asked.
        /// </summary>
        public void gatherConsent(Action<string?> done) => State.After(0, () =>
        {
            canRequestAds = Consents;
            done(null);
        });

        public void initialize(Action done) => State.After(0, done);

        public void loadRewarded(Action<IFullpagead?, string?> answer) => State.After(0, () => answer(this, null));

        public void loadInterstitial(Action<IFullpagead?, string?> answer) => loadRewarded(answer);

        public void loadNative(Action<Nativead?, string?> answer)
        {
            NativeRequests++;
            State.After(0, () => answer(null, "noFill"));
        }

        public IDisposable createBanner(Bannerplace place, Action<string?> loaded) => throw new NotSupportedException();

        public void show(Adevents events) => Shown = events;
    }
}
