namespace Game.Tests;

/// <summary>A short life: some deeds with trouble between them, a calm, and the way home.</summary>
sealed class Life : Player
{
    const int DeedsBeforeCalm = 8;
    const int DeedsBetweenTroubles = 3;
    const double SecondsOfCalm = 24;
    const double LongestAd = 40;

    /// <summary>What an ad has earned flies to its purse.</summary>
    const double SecondsOfFlight = 4;

    static readonly double[] Pauses = [0, .1, .4, .4, .7, 1.5, 4, 13];

    readonly int _seed;
    readonly bool _meetsTrouble;
    readonly HashSet<string> _broken = [];
    IReadOnlyList<string> _keys = [];
    string _accountId = "";

    public Life(Testgame game, int seed)
        : base(game, seed)
    {
        _seed = seed;
        _meetsTrouble = Chance.Next(4) > 0;
        game.FrameSeconds = .1;
        Bets = new(this);
        Purses = new(this);
    }

    public BetWatch Bets { get; }

    public PurseWatch Purses { get; }

    /// <summary>The truths that did not hold.</summary>
    public IReadOnlyCollection<string> Broken => _broken;

    /// <summary>What was done and what was wrong, in their order.</summary>
    public string Story => string.Join("\n   ", [$"== Life {_seed}", .. Diary]);

    /// <summary>None while the server is off.</summary>
    public Server.Account? Account => Game.World.IsRunning ? Game.World.Server.Accounts.Find(_accountId) : null;

    public bool IsOnTheWay => Scenemanager.inLobby && Lobby.lobby.hasAsked;

    public bool IsAtTable => Scenemanager.onBoard && Client.window.layers.Top is null;

    public void Lead()
    {
        Game.Ads.IsOn = Chance.Next(2) == 0;
        Game.GoHome();
        _accountId = Connection.getuserId();
        Game.AllowedPopups.UnionWith(Enum.GetValues<Popup>());
        for (int deed = 0; deed < DeedsBeforeCalm; deed++)
        {
            if (_meetsTrouble && Chance.Next(DeedsBetweenTroubles) == 0)
                Meet(Any(Troubles.All));
            DoSomething();
            Wait(Any(Pauses));
            Check(isCalm: false);
        }

        Note("has a calm");
        Wire.Mend();
        Wait(SecondsOfCalm);
        while (Adstep.isOnScreen)
        {
            SeeAdThrough();
            Wait(SecondsOfFlight);
        }

        Check(isCalm: true);
    }

    public bool CanTap(string key) => _keys.Contains(Words.of(key));

    public void TapEach(params string[] keys)
    {
        foreach (string key in keys.Where(Game.CanTap))
        {
            Game.Tap(key);
            Wait(.4);
        }
    }

    public void TapAnything() => Use(Any(Game.Usable()));

    public void Play()
    {
        for (int step = 0; step < 6 && IsAtTable; step++)
        {
            Game.PlayStep();
            Wait(.5);
        }
    }

    public void BringNearTheEnd()
    {
        if (Game.SeatedAt is { IsStarted: true, IsOver: false } board)
            BringNearTheEnd(board);
    }

    /// <summary>The next thing that the game pays brings the level, and tells of it.</summary>
    public void ComeNearALevel() => Game.Act(() =>
    {
        int next = Server.Levels.FirstXp(Server.Levels.At(Account!.Xp) + 1);
        Game.World.Server.Wallets.Book(Account, Server.Reasons.Play, give: [Server.Reward.Xp(next - Account.Xp - 1)]);
    });

    /// <summary>One that earns nothing can be closed at once.</summary>
    public void SeeAdThrough()
    {
        var key = Game.Find<SponsorbreakView>().leaveKey;
        for (double waited = 0; !key.IsDefault && waited < LongestAd; waited++)
            Wait(1);
        if (Adstep.isOnScreen)
            Game.Click(key);
        Wait(.4);
    }

    public void PassMidnight()
    {
        var calendar = Game.World.Server.Calendar;
        Game.Act(() => calendar.Advance(calendar.Today.End - calendar.Now));
    }

    public string? TakeFault()
    {
        string? fault = Game.TakeFaults().Concat(Game.World.Faults).FirstOrDefault()?.ToString();
        Game.World.Faults.Clear();
        return fault;
    }

    protected override void Watch()
    {
        Bets.Watch();
        Purses.Watch();
    }

    void Meet(Trouble trouble)
    {
        Note($"({trouble.Name})");
        trouble.Strike(this);
    }

    void DoSomething()
    {
        _keys = [.. Game.Usable().Select(key => key.GetName())];
        var possible = Deeds.All.Where(deed => deed.IsPossible(this)).ToList();
        int left = Chance.Next(possible.Sum(deed => deed.Weight));
        var chosen = possible.First(deed => (left -= deed.Weight) < 0);
        Note(chosen.Name);
        chosen.Do(this);
    }

    /// <summary>Each truth is told once in a life: what follows from it would hide the others.</summary>
    void Check(bool isCalm)
    {
        foreach (var truth in Truths.All.Where(truth => (isCalm || !truth.NeedsCalm) && !_broken.Contains(truth.Name)))
        {
            if (truth.Wrong(this) is not { } what)
                continue;
            _broken.Add(truth.Name);
            Note($"WRONG: {truth.Name}. {what}");
        }
    }
}
