using Avalonia.Automation.Peers;
using Avalonia.Controls;

namespace Game.Tests;

/// <summary>A short life: some deeds with trouble between them, a calm, and the way home.</summary>
sealed class Life : Player
{
    const int DeedsBeforeCalm = 10;
    const int DeedsBetweenTroubles = 3;
    const double SecondsOfCalm = 24;
    const double LongestAd = 40;

    /// <summary>What an ad has earned flies to its purse.</summary>
    const double SecondsOfFlight = 4;

    /// <summary>A purse counts up, and a prize is told when the last pawn has come to rest.</summary>
    const double SecondsToGetRight = 5;
    const double SecondsBetweenLooks = .5;

    /// <summary>Half of what is done belongs to the life's subject, if the page allows it.</summary>
    const int DeedsOffSubject = 2;

    static readonly int TimeLength = "14 19:00:03.10".Length;

    static readonly double[] Pauses = [0, .1, .4, .4, .7, 1.5, 4, 13];

    readonly int _seed;
    readonly bool _meetsTrouble;
    readonly HashSet<string> _broken = [];
    Subject _subject = Subjects.All[0];
    string _accountId = "";
    DateTimeOffset _latestDeed;

    public Life(Testgame game, int seed)
        : base(game, seed)
    {
        _seed = seed;
        _meetsTrouble = Chance.Next(4) > 0;
        game.FrameSeconds = .1;
        Bets = new(this);
        Purses = new(this);
        Pages = new(this);
        Failures = new(this);
        Props = new(this);
        Neighbours = new(this);
    }

    public BetWatch Bets { get; }

    public PurseWatch Purses { get; }

    public PageWatch Pages { get; }

    public FailureWatch Failures { get; }

    public PropWatch Props { get; }

    public Neighbours Neighbours { get; }

    public double SecondsSinceDeed => (Game.Time.GetUtcNow() - _latestDeed).TotalSeconds;

    /// <summary>The truths that did not hold.</summary>
    public IReadOnlyCollection<string> Broken => _broken;

    /// <summary>What was done and what was wrong, in their order.</summary>
    public string Story => Tell(Diary);

    /// <summary>The same, with all that the two ends have said to each other.</summary>
    public string StoryWithMessages
    {
        get
        {
            var messages = Wire.Delivered.Where(message => !message.IsAck).Select(message =>
                $"{message.At:dd HH:mm:ss.ff}     {message.Way} {message.Name} {string.Concat(message.Body.Json.Take(160))}");
            return Tell(Diary.Concat(messages).OrderBy(line => line[..TimeLength], StringComparer.Ordinal));
        }
    }

    /// <summary>All that could be tapped before this deed.</summary>
    public IReadOnlyList<ControlAutomationPeer> Keys { get; private set; } = [];

    /// <summary>The first that a step has thrown.</summary>
    public string? Fault { get; private set; }

    /// <summary>None while the server is off.</summary>
    public Server.Account? Account => Game.World.IsRunning ? Game.World.Server.Accounts.Find(_accountId) : null;

    /// <summary>One that the game has fetched before.</summary>
    public string AnyPageOfServer => Any(Wire.Requests).Address.AbsolutePath;

    public bool IsOnTheWay => Scenemanager.inLobby && Lobby.lobby.hasAsked;

    public bool IsAtTable => Scenemanager.onBoard && Client.window.layers.Top is null;

    public void Lead()
    {
        Begin();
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
        Rest();
        Check(isCalm: true);
        Pages.NoteDeed(turnsAway: false);
        if (!FindHome())
            Break(Truths.HomeIsReached, "There is no way home.");
        Check(isCalm: true);
    }

    /// <param name="key">"Card *" stands for any key whose name begins so.</param>
    public bool CanTap(string key) => Like(key).Any();

    public void TapEach(params string[] keys)
    {
        foreach (string key in keys)
        {
            if (Like(key).ToList() is [_, ..] alike)
            {
                Game.Tap(Any(alike));
                Wait(.4);
                Keys = Game.Usable();
            }
        }
    }

    public void Fill(string field, string text)
    {
        if (Like(field).Select(peer => peer.Owner).OfType<TextBox>().FirstOrDefault() is { } box)
            Game.Type(box, text);
    }

    /// <summary>A neighbour may have come while the deed was chosen, and with that a key may have closed.</summary>
    public void TapAnything()
    {
        if (Game.Usable() is [_, ..] keys)
            Use(Any(keys));
    }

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

    /// <summary>Meanwhile this program says so, and can only be ended.</summary>
    public void PlayElsewhere()
    {
        var there = Game.SignInElsewhere();
        Wait(.5);
        Game.Act(() => there.Seek());
        Wait(Any(Pauses));
        Restart();
    }

    /// <param name="more">Whole days after the next midnight.</param>
    public void PassMidnight(int more = 0)
    {
        var calendar = Game.World.Server.Calendar;
        Game.Act(() => calendar.Advance(calendar.Today.End - calendar.Now + TimeSpan.FromDays(more)));
    }

    protected override void Watch()
    {
        Fault ??= Game.TakeFaults().Concat(Game.World.Faults).FirstOrDefault()?.ToString();
        Game.World.Faults.Clear();
        Bets.Watch();
        Purses.Watch();
        Pages.Watch();
        Failures.Watch();
        Props.Watch();
    }

    string Tell(IEnumerable<string> lines) => string.Join("\n   ", lines.Prepend($"== Life {_seed}"));

    void Begin()
    {
        Game.Ads.IsOn = Chance.Next(2) == 0;
        Game.GoHome();
        _accountId = Connection.getuserId();
        _subject = Any(Subjects.All);
        Note($"begins a life about {_subject.Name}");
        _subject.Prepare(Game);
        Game.AllowedPopups.UnionWith(Enum.GetValues<Popup>());
    }

    /// <summary>Long enough for every answer that is late, and for what an ad has still to pay.</summary>
    void Rest()
    {
        Wait(SecondsOfCalm);
        while (Adstep.isOnScreen)
        {
            SeeAdThrough();
            Wait(SecondsOfFlight);
        }
    }

    void Meet(Trouble trouble)
    {
        Note($"({trouble.Name})");
        Wire.Mend();
        trouble.Strike(this);
        Pages.NoteDeed(turnsAway: false);
        Watch();
    }

    void DoSomething()
    {
        Keys = Game.Usable();
        var ofSubject = _subject.Deeds.Where(deed => deed.IsPossible(this)).ToList();
        bool staysOnSubject = ofSubject.Count > 0 && Chance.Next(DeedsOffSubject) == 0;
        var possible = staysOnSubject ? ofSubject : [.. Deeds.All.Where(deed => deed.IsPossible(this))];
        int left = Chance.Next(possible.Sum(deed => deed.Weight));
        var chosen = possible.First(deed => (left -= deed.Weight) < 0);
        Note(chosen.Name);
        Pages.NoteDeed(turnsAway: false);
        chosen.Do(this);
        _latestDeed = Game.Time.GetUtcNow();
        Pages.NoteDeed(chosen.TurnsAway);
    }

    IEnumerable<ControlAutomationPeer> Like(string key) => key.EndsWith('*')
        ? Keys.Where(peer => peer.GetName().StartsWith(key[..^1], StringComparison.Ordinal))
        : Keys.Where(peer => IsCalled(peer.GetName(), key));

    /// <summary>Behind the key's own name may stand what it holds or costs.</summary>
    static bool IsCalled(string name, string key) =>
        name.StartsWith(key, StringComparison.Ordinal) && (name.Length == key.Length || name[key.Length] is '.' or ',' or ':');

    /// <summary>Each truth is told once in a life: what follows from it would hide the others.</summary>
    void Check(bool isCalm)
    {
        foreach (var truth in Truths.All.Where(truth => (isCalm || !truth.NeedsCalm) && !_broken.Contains(truth.Name)))
        {
            string? wrong = truth.Wrong(this);
            for (double waited = 0; wrong is not null && waited < SecondsToGetRight; waited += SecondsBetweenLooks)
            {
                Wait(SecondsBetweenLooks);
                wrong = truth.Wrong(this);
            }

            if (wrong is not null)
                Break(truth.Name, wrong);
        }
    }

    void Break(string truth, string what)
    {
        _broken.Add(truth);
        Note($"WRONG: {truth}. {what.ReplaceLineEndings(" ")}");
    }
}
