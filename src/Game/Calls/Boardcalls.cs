namespace Game;

/// <summary>Starts the call or the conference once the game runs, and knows for both when the board allows a talk.</summary>
public sealed class Boardcalls(Uicontroller screen, Zozigamecontroller board) : Component
{
    public const string noCalls = "This server has no calls.";

    public TableView table => board.table;

    public int ownSeat => board.ownSeat;

    public PermissioninGameplay permissions { get; private set; } = null!;

    public bool mayTalk => isAtBoard && !state.board.gameEndDispalyed && !board.isOver;

    /// <summary>False on every way off the board. Until then a conference goes on, also at the result.</summary>
    public bool isAtBoard => Talkdevices.mayTalk && !screen.isGoingToLobby && !state.isFireLeaveBoard;

    /// <summary>An enlarged video would hide the pawns.</summary>
    public bool mustChoosePawn => board.offered == Rules.Due.Move;

    public static VoiceRoom enterRoom(string kind) =>
        GameLoop.Add(new VoiceRoom(new(() => connection.defaultURL, connection.getToken, $"{kind}/{state.board.boardId}")));

    /// <summary>
    /// Nothing shows that the devices are open while another page fills the window, so they are not. The result has a microphone key of its own.
    /// </summary>
    public void useDevices(VoiceRoom room, bool microphone, bool camera)
    {
        bool isInSight = !Client.window.layers.HasRoom || screen.resultpage.isInSight;
        Talkdevices.use(room, isInSight && microphone, isInSight && camera);
    }

    public bool isInPlay(int seat) => state.board.playerAt(seat) is not null && !board.userleftlist.Contains(seat);

    /// <summary>Escape makes an enlarged video small again.</summary>
    public void letEscapeShrink(Func<bool> isEnlarged, Action shrink) => screen.makesWay = () =>
    {
        bool wasEnlarged = isEnlarged();
        shrink();
        return wasEnlarged;
    };

    /// <summary>The result has opened for the first time at this board.</summary>
    public void whenFinished(Action<ResultView> action) => screen.resultpage.firstShown += (_, view) => action(view);

    protected override void Created()
    {
        permissions = GameLoop.Add(new PermissioninGameplay());
        screen.panelsClosing += permissions.hidemicrophoneandcameraAcessPanel;
    }

    protected override void Started() => Run(async () =>
    {
        await Until(() => state.board.gameStarted && !Uicontroller.isWaitingRoom && state.board.boardPlayers.Count > 1);
        audiocallcheck();
    });

    void audiocallcheck()
    {
        table.bar.callKey.IsVisible = true;
        if (state.board.boardPlayers.Count == 2)
        {
            int opponentId = state.board.locationIds.First(seat => seat != ownSeat);
            GameLoop.Add(new CallAppUi(this, GameLoop.Add(new CallApp(this, opponentId))));
        }
        else
        {
            var conference = Devicesettings.hasConferenceVideo ? new ConferenceApp(this) : new ConferenceApp1(this);
            GameLoop.Add(new Conferenceseats(this, GameLoop.Add(conference), screen.view.seatKeys));
        }
    }
}
