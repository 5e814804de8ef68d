namespace Game.Tests;

// What must hold in every frame and at the end of every evening, and the record of where the player has been.
sealed partial class Restless
{
    const int FewestPlaces = 25;
    const int FewestPopups = 4;

    /// <summary>On a sound wire the client hears of a lost seat at once; on a bad one, when its line gives up at the latest.</summary>
    const double SecondsToLeaveASeat = .5;
    const double SecondsToLeaveASeatInBadWeather = 60;

    readonly SortedSet<string> _places = [];
    readonly SortedSet<Popup> _popups = [];
    readonly SortedSet<Scene> _scenes = [];
    readonly SortedSet<Scene> _heardIn = [];
    double _secondsOverheard;

    public void CheckPurse()
    {
        try
        {
            Game.ExpectPurseOfLedger();
        }
        catch (Xunit.Sdk.EqualException difference)
        {
            var rows = Game.World.Server.Ledger.RowsOf(Game.Account).TakeLast(8);
            Fail($"The purse is not the ledger. {difference.Message}\n{string.Join('\n', rows)}");
        }
    }

    /// <summary>A player who is stuck in one corner would pass all other checks.</summary>
    public void CheckThatItGotAround()
    {
        Assert.Contains(Scene.board, _scenes);
        Assert.InRange(_places.Count, FewestPlaces, int.MaxValue);
        Assert.InRange(_popups.Count, FewestPopups, int.MaxValue);
    }

    public string Report() => $"""
        {Diary.Count} deeds, {_curiosity.KeysUsed} different keys, until {Game.Time.GetUtcNow():MM-dd HH:mm:ss.ff}.
        Scenes: {string.Join(", ", _scenes)}
        Microphone open in: {string.Join(", ", _heardIn)}
        Popups: {string.Join(", ", _popups)}
        Popups not met: {string.Join(", ", Enum.GetValues<Popup>().Except(_popups))}
        Places: {string.Join(", ", _places)}
        """;

    protected override void Watch()
    {
        _scenes.Add(Scenemanager.active);
        if (State.panelsQueue.Find(entry => entry.isDisplayed) is { } shown)
            _popups.Add(shown.name);
        if (Game.TakeFaults().Concat(Game.World.Faults).FirstOrDefault() is { } fault)
            Fail($"A fault was logged: {fault}");
        WatchMicrophone();
    }

    void WatchMicrophone()
    {
        if (Game.Microphone.IsOpen)
            _heardIn.Add(Scenemanager.active);
        bool isOverheard = Game.Microphone.IsOpen && !MayBeHeard();
        _secondsOverheard = isOverheard ? _secondsOverheard + Game.FrameSeconds : 0;
        bool mayNotKnow = _weather is not null && Scenemanager.active == Scene.clubs;
        if (_secondsOverheard > (mayNotKnow ? SecondsToLeaveASeatInBadWeather : SecondsToLeaveASeat))
            Fail("The microphone is open outside calls and seats.");
    }

    bool MayBeHeard() => Scenemanager.active switch
    {
        Scene.clubs => HasSeat(Game.Account),
        Scene.board => Devicesettings.allowsMicrophone && GameLoop.Current.Components.Any(IsInCall),
        _ => false,
    };

    /// <summary>A call for two ends with the game. The talk of a table goes on at the result.</summary>
    static bool IsInCall(Component part) =>
        (part is CallApp { phase: not (Callphase.idle or Callphase.invited), IsMute: false } && !State.board.gameEndDispalyed)
        || part is ConferenceApp1 { mCall: not null };

    bool HasSeat(Server.Account account) => Game.ClubRooms.RoomOf(account)?.Seats.Any(seated => seated?.Id == account.Id) == true;

    public override void Note(string deed)
    {
        _places.Add(Place);
        base.Note(deed);
    }
}
