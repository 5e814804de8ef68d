namespace Game;

// From the list of players into the board scene.
public sealed partial class Lobby
{
    public const string tooLateToLeave = "The game began before you could leave.";

    const double publicBoardDelay = 1;
    const double privateBoardDelay = 2;
    const double boardOverdue = 6;

    /// <summary>The bet is paid by now: a store that can't be reached must not keep the player from the game.</summary>
    const double longestCatalogueWait = 8;

    Routine? opening, watching;
    string lastOpenedBoardId = "";
    bool privateteamBoardCreated;

    /// <summary>Takes a board over as a snapshot describes it, so that nothing more is asked for.</summary>
    public void takeBoard(Boardstate board)
    {
        bool isFilling = board is { status: Boardstate.waitingRoom, isPrivate: false };
        if (isFilling && isSeated)
            return;
        endRemovalOfTeam();
        asked = (board.isPrivate, board.isTeam, board.modeType, isSeated ? state.currentBestAmount : asked.betAmount);
        takeSeat(!isFilling ? Joinstage.entering : board.isTeam ? Joinstage.teamComplete : Joinstage.versus);
        state.boardId = board.boardId;
        state.modeType = board.modeType;
        state.maxPlayer = board.playerType;
        state.takePlayers(board.players);
        asked.betAmount = state.currentBestAmount;
    }

    /// <summary>An early finisher has asked for the next game while the last one still runs without them.</summary>
    public bool isLeftBehind(Boardstate board, Seatstate own) => hasAsked && board.boardId == lastOpenedBoardId && own.position is 1 or 2;

    /// <summary>A server that has answered the request and still names the last board keeps finishers seated until its end.</summary>
    public void onStillAtLastBoard()
    {
        if (!isSeated || isBoardOpening)
            return;
        abandon();
        Genericbanner.banner.hideNotificationBanner("Already In Game");
    }

    /// <summary>Opens the board when the given wait is over, in place of any earlier one.</summary>
    public void openBoardAfter(Func<Task> wait, bool waitsForCatalogue = true)
    {
        if (state.sceneLoadingStarted)
            return;
        opening?.Stop();
        opening = Run(async () =>
        {
            await wait();
            await loadSceneCall(waitsForCatalogue);
        });
    }

    static void saveUTCforSceneLoad() =>
        Storedmoment.writeNow("utconsceneload");

    static void askWhereTheBoardIs() => connection.emit("sendBoardState", Json.empty);

    /// <summary>A public team learns who plays from its own answers, and must not lose its code to a list of one.</summary>
    void onBoardTotalPlayers(Payload answer)
    {
        if (isInVipRoom || isTeamUp || state.gameStarted || !takeList(answer))
            return;
        if (!state.isPrivate)
            return;
        state.privateGameCode = answer["code"].Int is > 0 and int code ? code : state.privateGameCode;
        state.maxPlayer = state.isTeam ? Rules.Seats.Count : state.totalplayersinGame;
        if (privateteamBoardCreated)
            openBoard(waitsForCatalogue: false);
        else if (!isBoardOpening)
            openBoardAfter(async () => await Seconds(privateBoardDelay));
    }

    void onGameStarted(Payload answer)
    {
        if (isInVipRoom)
        {
            Vipboarduser.instance?.gameStartWait(answer);
            return;
        }

        if (state.gameStarted || !takeList(answer))
            return;
        state.timetorollDice = Eventsreciever.Turnpass.secondsOfTurn(answer);
        state.maxPlayer = state.totalplayersinGame;
        state.gameStarted = true;
        state.gamestatus = Boardstate.running;
        state.returningUser = false;
        state.rejoinedBoard = null;
        if (!state.isPrivate)
        {
            openBoardAfter(loadSceneWithDelay);
            return;
        }

        connection.CallFireBase("Total_Games_Started");
        openBoard(waitsForCatalogue: true);
    }

    /// <summary>The answer is about the board from which the player has come home, and they have asked for nothing since.</summary>
    bool isLateCopy(Payload answer) => !hasAsked && !isSeated && answer["boardId"].Text == lastOpenedBoardId;

    /// <summary>A list in which the player has no seat is not about the player's board.</summary>
    bool takeList(Payload answer)
    {
        if (isLateCopy(answer))
            return false;
        if (Boardplayer.readAll(answer["players"]).FirstOrDefault(one => one.isOwn && one.isSeated) is not { } own)
            return false;

        // Whoever comes by a code has not chosen the bet. A list need not name it; a board state does.
        if (asked.isPrivate && state.boardPlayers.Count == 0 && !own.raw.Has("betAmount"))
            askWhereTheBoardIs();
        endRemovalOfTeam();
        asked.isTeam = answer["isTeam"].Flag ?? asked.isTeam;
        takeSeat(asked.isPrivate ? Joinstage.entering : asked.isTeam ? Joinstage.teamComplete : Joinstage.versus);
        state.boardId = answer["boardId"].Text ?? state.boardId;
        state.modeType = answer["modeType"].Text ?? state.modeType;
        state.takePlayers(answer["players"]);
        return true;
    }

    /// <summary>A public board opens a second after its start, but never in the middle of the coin count.</summary>
    async Task loadSceneWithDelay()
    {
        await Seconds(publicBoardDelay);
        await Until(() => Managevspanel.managevspanel is not { isCounting: true });
    }

    void openBoard(bool waitsForCatalogue) => openBoardAfter(() => Task.CompletedTask, waitsForCatalogue);

    /// <summary>The one door into the board scene.</summary>
    async Task loadSceneCall(bool waitsForCatalogue)
    {
        state.sceneLoadingStarted = true;
        mayHaveMissedGame = false;
        saveUTCforSceneLoad();
        await Until(() => !waitsForCatalogue || !Shopdoor.awaitsCatalogue, longestCatalogueWait);
        lastOpenedBoardId = state.boardId;
        if (Scenemanager.inLobby)
            Scenemanager.load(Scene.board);
    }

    /// <summary>A join by code is not repeated: if all its answers were lost, the first sign of the game is one of its turns.</summary>
    void onGameRunsUnseen()
    {
        if (hasAsked)
            askWhereTheBoardIs();
    }

    /// <summary>No answer is sent twice, so when the board is overdue the player asks for its state and rejoins it.</summary>
    void watchForTheBoard()
    {
        watching?.Stop();
        watching = Run(async () =>
        {
            await Seconds(boardOverdue);
            while (!isBoardOpening && Scenemanager.inLobby)
            {
                askWhereTheBoardIs();
                await Seconds(boardOverdue);
            }
        });
    }
}
