namespace Game;

/// <summary>Leads the player to a game that runs at the server, from wherever they are, and from the lobby to a board that waits.</summary>
public sealed class Resumegame : Component
{
    /// <summary>A game can be played without the profile and the dice, and its clock doesn't wait for them.</summary>
    const double longestWait = 8;

    const string calledOff = "The others have left before the first roll. Your bet is back.";

    protected override void Created() => resumeGame();

    static void onNotInGame(Payload word)
    {
        if (Lobby.lobby.isOutdated)
            return;
        bool isCalledOff = word["isCalledOff"].Flag == true;
        if (isCalledOff)
        {
            state.correctExtras(state.extras.giveBack());
            Genericbanner.banner.sayUntilRead(calledOff);
        }

        if (Scenemanager.onBoard)
            return;
        state.usercanStartOrAcceptGameChallanges = true;
        Vipboarduser.instance?.onDisbanded();
        Lobby.lobby.onGameGone(isTold: isCalledOff);
    }

    static void onBoardStateSent(Payload snapshot)
    {
        if (Scenemanager.onBoard || Lobby.lobby.isOutdated)
            return;
        if (Boardstate.read(snapshot) is not { status: Boardstate.waitingRoom or Boardstate.running } board
            || board.seatOf(connection.getuserId()) is not { hasLeft: false } own)
        {
            state.usercanStartOrAcceptGameChallanges = true;
            return;
        }

        bool isRunning = board.status == Boardstate.running;
        if (Lobby.lobby.isBusyElsewhere() || (!isRunning && !Scenemanager.inLobby))
            return;
        if (Lobby.lobby.isLeftBehind(board, own))
        {
            Lobby.lobby.onStillAtLastBoard();
            return;
        }

        if (board is { isVipBoard: true, status: Boardstate.waitingRoom })
        {
            Vipboarduser.instance?.resumeGame(board);
            return;
        }

        if (board.isVipBoard)
            Vipboarduser.instance?.goToGame();

        // The wallet of a player who comes back is the server's, and the bet has left that already.
        // One who has only just asked for this board and missed its start still has the wallet from before.
        if (!Lobby.lobby.hasAsked)
            state.users.stake.presumeBooked();
        Lobby.lobby.takeBoard(board);
        if (board is { status: Boardstate.waitingRoom, isPrivate: false })
            return;
        state.board.takeStatus(board.status);
        state.board.rejoinedBoard = board;
        state.board.timetorollDice = Boardfields.usualTurnSeconds;
        state.userHaveFreeSix = own.freeSix ?? state.userHaveFreeSix;
        if (board.isPrivate)
            state.board.privateGameCode = board.code;
        Lobby.lobby.attempt!.openBoardAfter(waitForProfileArrivedForBoardstate, waitsForCatalogue: isRunning);
    }

    static async Task waitForProfileArrivedForBoardstate() =>
        await Lobby.lobby.Until(() => connection.isLobbyLoaded && state.dicePopulated, longestWait);

    void resumeGame() => connection.listen(this,
    [
        ("boardStateSent", onBoardStateSent),
        ("notInGame", onNotInGame),
        ("waitingForTeamMember", onWaitingForTeamMember),
    ]);

    void onWaitingForTeamMember(Payload team)
    {
        if (!Lobby.lobby.isOutdated)
            Run(() => waitForProfileDataTeam(team));
    }

    async Task waitForProfileDataTeam(Payload team)
    {
        await Until(() => connection.isLobbyLoaded, longestWait);
        if (Scenemanager.inLobby)
            Lobby.lobby.waitForTeamMember(team);
    }
}
