/*
 * Handles a private board before its start: shows code and bet, lets free seats and keys invite
 * others, and asks the server to begin. showWaitingRoom runs every frame and decides from the
 * state whether the panel is up. setprivateBoard repaints it after a change, and closeWaitingRoom
 * tidies up when the wait is over. They share shownRoom, which holds what was last painted and is
 * null when no room is on show.
 */
using Rules;

namespace Game;

public sealed record StartGame(string startGame = "");

// A private board before its start: the code, the free seats, and the Start key that every player has.
public sealed partial class Uicontroller
{
    const double patienceWithStart = 8;

    readonly PanelAnimManager<WaitingroomView> privategamestartPanel;

    /// <summary>Runs from the tap on Start until the server's answer is overdue.</summary>
    Countdown startIsAsked;

    (int code, int players, string mode, int bet, Language language)? shownRoom;

    public Friendsandbuddyinviteinprivate invites { get; private set; } = null!;

    public static bool isWaitingRoom =>
        state.board is { isPrivate: true, gameStarted: false, gameRuns: false, gameEndDispalyed: false };

    /// <summary>
    /// In a team game the team code goes first, unless it is 0; then the private game code is used,
    /// as without teams.
    /// </summary>
    static int roomCode => state.board.isTeam && state.board.teamCode != 0 ? state.board.teamCode : state.board.privateGameCode;

    /// <summary>A full board without teams is started by the server.</summary>
    public static bool startGameAtMax(int players, bool isTeam) => isTeam ? players == Seats.Count : players is > 1 and < Seats.Count;

    /// <summary>
    /// The arms are tried in order, so a full board is settled first. With teams, 3 players give
    /// the text with "3 of 4"; without them, 1 player gives the wait for a second, and 3 give the
    /// offer to start.
    /// </summary>
    static string roomState(int players) => (players, state.board.isTeam) switch
    {
        (Seats.Count, false) => Words.of("All seats are taken. The game begins!"),
        (Seats.Count, true) => Words.of("Both teams are ready."),
        (_, true) => Words.of("{0} of 4 players. Teams need all four.", players),
        ( <= 1, _) => Words.of("Waiting for a second player"),
        _ => Words.of("{0} players are here. Start, or wait for more.", players),
    };

    WaitingroomView buildStartPanel()
    {
        var panel = new WaitingroomView();
        panel.copyButton.copies(() => roomCode);
        panel.shareKey.onTap(() => SocialSharing.shareCodeOnSocialMedia(Linkkind.game, roomCode));
        panel.whatsappKey.onTap(() => SocialSharing.shareGameCodeWithWhatsApp(Linkkind.game, roomCode));
        panel.inviteButton.onTap(invites.openFriendsandBuddyInviteInPrivatePanel);
        panel.facebookButtonInPrivate.IsVisible = connection.fbLogin;
        panel.facebookButtonInPrivate.onTap(invites.onFriendsClick);
        panel.startPrivateGameButton.onTap(startGame);
        return panel;
    }

    void connectFreeSeats()
    {
        foreach (var panel in Enumerable.Range(0, Seats.Count).Select(board.table.seat))
        {
            panel.faceKey.Click += (_, _) =>
            {
                // Checked at the tap and not when the handler is attached, since the same panel
                // turns from free to taken and back.
                if (panel.isEmpty && isWaitingRoom)
                    Log.Guard(invites.openFriendsandBuddyInviteInPrivatePanel);
            };
        }
    }

    void showWaitingRoom()
    {
        // The panel returns by itself when the countdown ends without a start, or when the
        // question about leaving is closed.
        privategamestartPanel.show(isWaitingRoom && !startIsAsked.IsRunning && !gameleavePanel.isOpen);
        if (isWaitingRoom)
            setprivateBoard(privategamestartPanel.view);
        else if (shownRoom is not null)
            closeWaitingRoom();
    }

    void setprivateBoard(WaitingroomView panel)
    {
        int players = state.board.boardPlayers.Count;
        var room = (roomCode, players, state.board.modeType, state.board.currentBestAmount, Words.language);
        // The language takes part in the comparison, so that switching it rewrites the texts even
        // if the room is the same.
        if (room == shownRoom)
            return;
        shownRoom = room;
        panel.privateCodeText.Text = $"{roomCode}";
        panel.privateGameType.Picture = Gametype.pictureOf(state.board.modeType);
        panel.privateGameType.Text = Words.of("Mode: {0}", Gametype.wordOf(state.board.modeType, "BLITZ"));
        panel.betText.Text = Matchmaking.getBetAmuntInKM(state.board.currentBestAmount);
        panel.showPawns(seat => state.board.playerAt(seat) is not null);
        panel.stateText.Text = roomState(players);
        // Without teams the key is on for 2 or 3 players, with teams only for 4.
        panel.startPrivateGameButton.IsEnabled = startGameAtMax(players, state.board.isTeam);
        showSeats();
    }

    void closeWaitingRoom()
    {
        // Cleared first, so that showWaitingRoom comes here once per room and not on every later
        // frame.
        shownRoom = null;
        invites.closeFriendsandBuddyInviteInPrivatePanel();
        panelsClosing?.Invoke();
        SocialSharing.cancel();
        showSeats();
        // A leaving that was begun in the waiting room is called off if the game has started
        // first. stayOnBoard also closes the question and shows the reason.
        if (state.leaving is { isFromRoom: true } && board.isRunning)
            stayOnBoard(Leaveboard.tooLateToLeave);
        // While the request to leave is on its way, the question stays open, by the same rule as
        // in closeleavegameleavePanel.
        if (state.isFireLeaveBoard)
            return;

        // The question that is open still says that leaving costs nothing.
        gameleavePanel.close();
    }

    void startGame()
    {
        // While this runs, showWaitingRoom keeps the panel with the Start key hidden, which holds
        // back a second request.
        startIsAsked = Countdown.Of(patienceWithStart);
        state.send("startGame", Json.write(new StartGame(), Boardrecords.Default.StartGame));
    }

    /// <summary>
    /// A default countdown doesn't run, so the next frame shows the start panel again without
    /// waiting out the eight seconds.
    /// </summary>
    void onStartRefused() => startIsAsked = default;
}
