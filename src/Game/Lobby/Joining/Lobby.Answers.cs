namespace Game;

// The server's answers. Any of them may come late, twice, or before the one that it should follow.
public sealed partial class Lobby
{
    const double rateLimitPause = .5;

    /// <summary>A server may follow a refusal with its error panel. Then the panel alone gives the reason.</summary>
    const double errorPanelFollows = .25;

    /// <summary>The player was on the way to a board that the server no longer knows.</summary>
    public event Action? gameAlreadyEnded;

    /// <summary>The server has no game for the player. That is no news while the request still waits to go out.</summary>
    void processNotInGame()
    {
        if (isRequestWaiting || (!state.iStartedGame && stage == Joinstage.none))
            return;
        bool wasLeaving = stage == Joinstage.removingTeam;
        clearuserData();
        if (!wasLeaving)
            gameAlreadyEnded?.Invoke();
    }

    static void clearuserData()
    {
        state.partiallyClearData();
        state.backFromGamePlay = false;
        hideEveryPanelandShowMainSelection();
    }

    static void hideEveryPanelandShowMainSelection()
    {
        Gametypehandler.handler?.hideEveryPanel();
        Main.main_?.EnableHomeScene();
    }

    static Action<Payload> inLobby(Action<Payload> handler) => answer =>
    {
        if (Scenemanager.inLobby)
            handler(answer);
    };

    internal static string reasonOf(Payload refusal, string otherwise) =>
        refusal["message"].Text is { Length: > 0 } message ? message : otherwise;

    static void startQueueExecutionAgain()
    {
        if (state.eventqueue is not [var head, ..])
            return;
        head.isFired = false;
        state.executeQueueevents();
    }

    void listningtoEvents() => connection.listen(this,
    [
        ("boardJoined", orInVipRooms(beforeTheBoard(onBoardJoined), room => room.onBoardJoined)),
        ("joinPublicBoardError", beforeTheBoard(onJoinPublicBoardError)),
        ("privateBoardCreated", orInVipRooms(inLobby(onPrivateBoardCreated), room => room.onPrivateBoardCreated)),
        ("createPrivateBoardError", orInVipRooms(beforeTheBoard(onCreateError), room => room.onRefused)),
        ("createPrivateTeamBoardError", beforeTheBoard(onCreateError)),
        ("joinPrivateBoardError", orInVipRooms(beforeTheBoard(onJoinPrivateBoardError), room => room.onRefused)),
        ("multipleBoardsJoinRequested", orInVipRooms(beforeTheBoard(onMultipleBoardsJoinRequested), room => room.onBoardJoined)),
        ("boardTotalPlayers", inLobby(onBoardTotalPlayers)),
        ("teamCreated", beforeTheBoard(onTeamCreated)),
        ("privateTeamBoardCreated", inLobby(onPrivateTeamBoardCreated)),
        ("teamJoined", beforeTheBoard(onTeamJoined)),
        ("opponentTeamFound", beforeTheBoard(onOpponentTeamFound)),
        ("createTeamError", beforeTheBoard(onCreateError)),
        ("teamRemoved", beforeTheBoard(_ => onTeamRemoved())),
        ("joinTeamError", beforeTheBoard(onJoinTeamError)),
        ("gameStarted", inLobby(onGameStarted)),
        ("turnPassed", beforeTheBoard(_ => onGameRunsUnseen())),
        ("errorMessageSent", handleErrorCaseinGameStart),
        ("accountDeleted", _ => Main.resetGameAfterPurchase()),
        ("rateLimitError", _ => After(rateLimitPause, startQueueExecutionAgain)),
    ]);

    /// <summary>Once the board is about to open, what leads up to it is old news.</summary>
    Action<Payload> beforeTheBoard(Action<Payload> handler) => inLobby(answer =>
    {
        if (!isBoardOpening)
            handler(answer);
    });

    void onAuthenticated(bool notInGame)
    {
        if (!notInGame)
            return;
        if (Scenemanager.inLobby)
            processNotInGame();
        if (mayHaveMissedGame)
            state.doubtExtras();
        mayHaveMissedGame = false;
    }

    void onBoardJoined(Payload answer)
    {
        if (!hasAsked || isTeamUp)
            return;
        state.locationId = answer["locationId"].asSeat ?? state.locationId;
        takeSeat(asked.isPrivate ? Joinstage.entering : Joinstage.versus);
    }

    /// <summary>The first request has arrived after all. A team still has to hear its code.</summary>
    void onMultipleBoardsJoinRequested(Payload answer)
    {
        if (isTeamUp && stage == Joinstage.creating)
            takeSeat(Joinstage.creating);
        else
            onBoardJoined(answer);
    }

    void onPrivateBoardCreated(Payload answer)
    {
        if (isLateCopy(answer))
            return;
        takePrivateBoard(answer, isTeam: false);
        openBoard(waitsForCatalogue: false);
    }

    /// <summary>The board opens with its first list of players.</summary>
    void onPrivateTeamBoardCreated(Payload answer)
    {
        if (!hasAsked)
            return;
        takePrivateBoard(answer, isTeam: true);
        privateteamBoardCreated = true;
    }

    void takePrivateBoard(Payload answer, bool isTeam)
    {
        int seat = answer.needSeat("locationId");
        state.privateGameCode = answer.NeedInt("code");
        state.locationId = seat;
        state.boardId = answer["boardId"].Text ?? state.boardId;
        asked.isPrivate = true;
        asked.isTeam = isTeam;
        takeSeat(Joinstage.entering);
        if (state.boardPlayers.Count > 0)
            return;
        state.boardPlayers = [Boardplayer.own()];
        state.totalplayersinGame = 1;
        state.maxPlayer = Rules.Seats.Count;
    }

    /// <summary>The server has answered: from here on the request is not repeated, and the start is watched for.</summary>
    void takeSeat(Joinstage next)
    {
        stopRepeating();
        if (!isSeated)
        {
            state.modeType = asked.modeType;
            state.currentBestAmount = asked.betAmount;
            patience = Countdown.Of(patienceSeconds);
        }

        state.isPrivate = asked.isPrivate;
        state.isTeam = asked.isTeam;
        state.iStartedGame = true;
        isSeated = true;
        stage = next;
        watchForTheBoard();
    }

    void onJoinPublicBoardError(Payload refusal) => refuse(reasonOf(refusal, "Already In Game"));

    void onCreateError(Payload refusal) => refuse(reasonOf(refusal, "The game could not be created. Please try again."));

    void onJoinPrivateBoardError(Payload refusal)
    {
        if (endsLink())
            return;
        string reason = reasonOf(refusal, "Failed to Join Game");
        Gametypehandler.handler?.showCodeError(reason);
        refuse(reason);
    }

    void onJoinTeamError(Payload refusal)
    {
        string reason = reasonOf(refusal, "Failed to Join Game");
        if (stage != Joinstage.none || endsLink())
            return;
        abandon();
        if (Gametypehandler.handler?.showCodeError(reason) != true)
            Genericbanner.banner.hideNotificationBanner(reason);
    }

    /// <summary>A refusal that meets a seated player was meant for a repeat of the request, and changes nothing.</summary>
    void refuse(string reason)
    {
        if (isSeated)
            return;
        abandon();
        After(errorPanelFollows, () =>
        {
            if (!ErrorFromServer.errorFromServer.isShown)
                Genericbanner.banner.hideNotificationBanner(reason);
        });
    }
}
