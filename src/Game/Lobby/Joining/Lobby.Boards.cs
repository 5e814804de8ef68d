namespace Game;

// Boards that the server describes: by their first answer, by a list of players, or as a snapshot.
public sealed partial class Lobby
{
    const double publicBoardDelay = 1;
    const double privateBoardDelay = 2;

    /// <summary>For a board that the player has not asked for, or no longer.</summary>
    Joinattempt running => attempt ?? (latest = GameLoop.AddForRun(new Joinattempt(latest?.terms ?? Gameterms.usual)));

    /// <summary>Takes a board over as a snapshot describes it, so that nothing more is asked for.</summary>
    public void takeBoard(Boardstate board)
    {
        bool isFilling = board is { status: Boardstate.waitingRoom, isPrivate: false };
        if (isFilling && isSeated)
            return;
        running.takeBoard(board);
    }

    public static bool hasHandsFull => Shopdoor.isProcessingPurchase || Adstep.isOnScreen;

    /// <summary>True while a payment or an ad runs. Once that is over, the server is asked anew where the player sits.</summary>
    public bool isBusyElsewhere()
    {
        if (hasHandsFull && finishing is not { IsRunning: true })
        {
            finishing = Run(async () =>
            {
                await Until(() => !hasHandsFull);
                Whereabouts.ask();
            });
        }

        return hasHandsFull;
    }

    /// <summary>An early finisher has gone home, and the last game still runs without them.</summary>
    public bool isLeftBehind(Boardstate board, Seatstate own) => board.boardId == lastOpenedBoardId && own.position is 1 or 2;

    /// <summary>The server keeps finishers seated until the end. If it has answered a request so, it gives no other seat.</summary>
    public void onStillAtLastBoard()
    {
        state.usercanStartOrAcceptGameChallanges = true;
        if (isSeated && !isBoardOpening)
        {
            abandon();
            Genericbanner.banner.hideNotificationBanner("Already In Game");
        }

        // What is heard of a game from here on is about that board.
        latest = attempt;
    }

    /// <summary>The own team is open and has no partner yet.</summary>
    public void waitForTeamMember(Payload answer)
    {
        if (!isBoardOpening)
            running.waitForTeamMember(answer);
    }

    /// <summary>A public team learns who plays from its own answers, and must not lose its code to a list of one.</summary>
    void onBoardTotalPlayers(Payload answer)
    {
        if (vipStay is not null || state.board.gameStarted || latest is { terms.isTeamUp: true } || !takeList(answer) || !state.board.isPrivate)
            return;
        state.board.privateGameCode = answer["code"].Int is > 0 and int code ? code : state.board.privateGameCode;
        running.setSeats(state.board.isTeam ? Rules.Seats.Count : state.board.totalplayersinGame);
        if (running.privateteamBoardCreated)
            running.openBoard(waitsForCatalogue: false);
        else if (!isBoardOpening)
            running.openBoardAfter(async () => await Seconds(privateBoardDelay));
    }

    void onGameStarted(Payload answer)
    {
        if (vipStay is not null)
        {
            Vipboarduser.instance?.gameStartWait(answer);
            return;
        }

        if (state.board.gameStarted || !takeList(answer))
            return;
        running.setSeats(state.board.totalplayersinGame);
        state.board.timetorollDice = answer.secondsOfTurn;
        state.board.takeStatus(Boardstate.running);
        state.board.rejoinedBoard = null;
        if (!state.board.isPrivate)
        {
            running.openBoardAfter(loadSceneWithDelay);
            return;
        }

        connection.CallFireBase("Total_Games_Started");
        running.openBoard(waitsForCatalogue: true);
    }

    /// <summary>If all answers to a request were lost, the first sign of its game is one of the turns there.</summary>
    void onGameRunsUnseen()
    {
        bool isLastBoard = latest is null && lastOpenedBoardId != "";
        if (!isBoardOpening && !isLastBoard)
            Whereabouts.ask();
    }

    /// <summary>The answer is about the board from which the player has come home, and they have asked for nothing since.</summary>
    bool isLateCopy(Payload answer) => attempt is null && answer["boardId"].Text == lastOpenedBoardId;

    /// <summary>A list in which the player has no seat is not about the player's board.</summary>
    bool takeList(Payload answer)
    {
        if (isLateCopy(answer) || Boardplayer.readAll(answer["players"]).Find(one => one.isOwn && one.isSeated) is not { } own)
            return false;

        // Whoever comes by a code has not chosen the bet. A list need not name it; a board state does.
        if (running.terms.isPrivate && state.board.boardPlayers.Count == 0 && !own.raw.Has("betAmount"))
            Whereabouts.ask();
        running.takeList(answer);
        return true;
    }

    /// <summary>A public board opens a second after its start, but never in the middle of the coin count.</summary>
    async Task loadSceneWithDelay()
    {
        await Seconds(publicBoardDelay);
        await Until(() => Managevspanel.managevspanel is not { isCounting: true });
    }
}
