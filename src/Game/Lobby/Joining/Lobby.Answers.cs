namespace Game;

// The server's answers. Any of them may come late, twice, or before the one that it should follow.
public sealed partial class Lobby
{
    const string notCreated = "The game could not be created. Please try again.";
    const string notJoined = "Failed to Join Game";
    const string noAnswer = "No answer came. Please try again.";
    const string alreadyLeft = "already left";
    const string wonUnheard = "The game that you had searched for is over. You won it!";
    const string lostUnheard = "The game that you had searched for is over. You did not win it.";
    const string wonWhileAway = "Your game ended while you were away. You won it!";
    const string lostWhileAway = "Your game ended while you were away. You did not win it.";
    const double rateLimitPause = .5;

    /// <summary>A server may follow a refusal with its error panel. Then the panel alone gives the reason.</summary>
    const double errorPanelFollows = .25;

    /// <summary>The player was on the way to a board that the server no longer knows.</summary>
    public event Action? gameAlreadyEnded;

    /// <summary>What is being heard was written before the player's last wish, and says nothing of what became of that.</summary>
    public bool isOutdated => connection.isOlderThan(lastWish) ?? isDoubtful;

    /// <summary>When the player last asked for a seat, or gave one up.</summary>
    public Sending lastWish => attempt?.sent ?? left;

    /// <summary>Of the server's panels only those say anything about a request that come along with a refusal.</summary>
    public bool isOutdatedRefusal(Payload panel) => panel.Has("refusal") && isOutdated;

    /// <summary>It doesn't tell when it was written, though others on this line do, and an earlier request was given up here.</summary>
    bool isDoubtful =>
        attempt?.sent is { } sent && left.isBefore(sent) && connection.tellsWhatItHasHandled && connection.isOlderThan(sent) is null;

    /// <summary>Nothing came, and the server knows of no seat, or doesn't answer at all. Should it give one yet, nobody waits for it.</summary>
    internal void onNoAnswer()
    {
        var request = attempt!.request!;
        abandon();
        explain(request, noAnswer);
    }

    internal void onTeamRemoved()
    {
        if (stage is not (Joinstage.teamCode or Joinstage.teamComplete or Joinstage.removingTeam))
            return;
        if (stage != Joinstage.removingTeam)
            Genericbanner.banner.hideNotificationBanner("The team was cancelled");
        abandon();
        state.correctExtras(Ownextras.none);
        Signals.naturalPause.Raise(("usual", "team_to_lobby"));
    }

    static void clearuserData()
    {
        state.partiallyClearData();
        hideEveryPanelandShowMainSelection();
    }

    static void hideEveryPanelandShowMainSelection()
    {
        Gametypehandler.handler?.hideEveryPanel();
        Main.main_?.EnableHomeScene();
    }

    static void startQueueExecutionAgain()
    {
        if (state.eventqueue is not [var head, ..])
            return;
        head.isFired = false;
        state.executeQueueevents();
    }

    void listningtoEvents() => connection.listen(this,
    [
        ("boardJoined", seatOf(onBoardJoined)),
        ("multipleBoardsJoinRequested", seatOf(onMultipleBoardsJoinRequested)),
        ("privateBoardCreated", seatOf(onPrivateBoardCreated)),
        ("privateTeamBoardCreated", seatOf(onPrivateTeamBoardCreated)),
        ("teamCreated", seatOf(onTeamCreated)),
        ("boardTotalPlayers", inLobby(onBoardTotalPlayers)),
        ("gameStarted", news(onGameStarted)),
        ("turnPassed", news(_ => onGameRunsUnseen())),
        ("teamJoined", beforeTheBoard(ofTeam(team => team.onTeamJoined))),
        ("opponentTeamFound", beforeTheBoard(ofTeam(team => team.onOpponentTeamFound))),
        ("teamRemoved", beforeTheBoard(_ => onTeamGone())),
        ("joinPublicBoardError", refusalOf("joinPublicBoard", "Already In Game")),
        ("createTeamError", refusalOf("createTeam", notCreated)),
        ("createPrivateTeamBoardError", refusalOf("createPrivateTeamBoard", notCreated)),
        ("createPrivateBoardError", refusalOf("createPrivateBoard", notCreated)),
        ("joinPrivateBoardError", refusalOf("joinPrivateBoard", notJoined)),
        ("joinTeamError", refusalOf("joinTeam", notJoined)),
        ("joinRandomVipBoardError", refusalOf("joinRandomVipBoard", notJoined)),
        ("leaveBoardError", onLeaveRefused),
        ("userLeft", _ => onSeatFreed()),
        ("errorMessageSent", handleErrorCaseinGameStart),
        ("accountDeleted", _ => Main.resetGameAfterPurchase()),
        ("rateLimitError", _ => After(rateLimitPause, startQueueExecutionAgain)),
    ]);

    /// <summary>A game that runs finds its player in any scene.</summary>
    Action<Payload> news(Action<Payload> handler) => answer =>
    {
        if (Scenemanager.onBoard)
            return;
        if (isDoubtful)
            attempt!.askAnew();
        else if (!isOutdated && !isBusyElsewhere())
            handler(answer);
    };

    /// <summary>What leads to a seat is for those who wait for one.</summary>
    Action<Payload> inLobby(Action<Payload> handler) => news(answer =>
    {
        if (Scenemanager.inLobby)
            handler(answer);
    });

    /// <summary>Once the board is about to open, what leads up to it is old news.</summary>
    Action<Payload> beforeTheBoard(Action<Payload> handler) => inLobby(answer =>
    {
        if (!isBoardOpening)
            handler(answer);
    });

    /// <summary>Should the server give a seat for which nobody waits any more, it also knows which.</summary>
    Action<Payload> seatOf(Action<Joinattempt, Payload> handler) => beforeTheBoard(answer =>
    {
        if (attempt is null)
            Whereabouts.ask();
        else
            handler(attempt, answer);
    });

    /// <summary>One that meets a seated player was meant for a repeat of the request, and changes nothing.</summary>
    Action<Payload> refusalOf(string eventName, string usualReason) => beforeTheBoard(refusal =>
    {
        if (attempt is { isSeated: false, sent: not null } && attempt.request!.eventName == eventName)
            refuse(refusal.reasonOr(usualReason));
    });

    /// <summary>The player has asked for a team, or has just signed in and is said to be in some game.</summary>
    Action<Payload> ofTeam(Func<Joinattempt, Action<Payload>> handler) => answer =>
    {
        if (attempt?.terms.isTeamUp ?? !state.usercanStartOrAcceptGameChallanges)
            handler(running)(answer);
    };

    void onAuthenticated(bool notInGame)
    {
        if (state.extras != Ownextras.none)
            state.requestOwnProfile();
        if (notInGame && Scenemanager.inLobby)
            processNotInGame();
    }

    /// <summary>The server has no game for the player. That is no news while the request still waits to go out.</summary>
    void processNotInGame()
    {
        if (attempt is { isHeldBack: true } || stage == Joinstage.none)
            return;
        bool wasLeaving = stage == Joinstage.removingTeam;
        var unanswered = attempt is { isSeated: false, request: { isLink: false } request } ? request : null;
        clearuserData();
        if (unanswered is not null)
            explain(unanswered, noAnswer);
        else if (!wasLeaving)
            tellGameEnded();
    }

    /// <summary>The board was about to open, and the server has called its game off.</summary>
    /// <param name="isTold">The player has read why already.</param>
    internal void onGameGone(bool isTold)
    {
        if (Unheardgame.current is not null)
            state.requestOwnProfile();
        if (!isBoardOpening)
            return;
        clearuserData();
        state.requestOwnProfile();
        if (!isTold)
            tellGameEnded();
    }

    /// <summary>It tells what has become of the games whose end the player doesn't know.</summary>
    void onOwnProfile()
    {
        bool isOnTheWay = isBoardOpening || attempt is { isHeldBack: false };
        if (isEndingSearch || !(isOnTheWay || state.usercanStartOrAcceptGameChallanges) || Unheardgame.current is not { } before)
            return;
        if (state.users.gamePlayed > before.played && !(isBoardOpening && before.isAtHand))
            tellUnheardGame(before, isOnTheWay);
        else if (!(isOnTheWay || awaitsWordOnLastSeat))
            endUnheardRequest();
    }

    /// <summary>They may be on the way to the next game already, but of that they will see the result.</summary>
    void tellUnheardGame(Unheardgame before, bool isOnTheWay)
    {
        Unheardgame.end();
        if (isOnTheWay)
            Unheardgame.begin();
        else
            state.correctExtras(state.extras.begin(state.users.gamesWithExtras).end());
        string how = (before.boardId is not null, state.users.gameWon > before.won) switch
        {
            (false, true) => wonUnheard,
            (false, false) => lostUnheard,
            (true, true) => wonWhileAway,
            (true, false) => lostWhileAway,
        };
        Run(async () =>
        {
            await Until(() => !hasHandsFull);
            Genericbanner.banner.sayUntilRead(how);
        });
    }

    /// <summary>No game has come of it.</summary>
    static void endUnheardRequest()
    {
        Unheardgame.end();
        state.correctExtras(state.extras.giveBack());
    }

    void tellGameEnded()
    {
        if (gameAlreadyEnded is null)
            Genericbanner.banner.hideNotificationBanner(Joinpanels.alreadyEnded);
        gameAlreadyEnded?.Invoke();
    }

    static void onBoardJoined(Joinattempt joining, Payload answer)
    {
        if (joining.vip is { } room)
            room.seat = answer.needSeat("locationId");
        else if (joining is { request: not null, terms.isTeamUp: false })
            joining.takeSeatOf(answer);
    }

    /// <summary>The first request has arrived after all. A team still has to hear its code.</summary>
    static void onMultipleBoardsJoinRequested(Joinattempt joining, Payload answer)
    {
        if (joining is { terms.isTeamUp: true, stage: Joinstage.creating })
            joining.takeSeat(Joinstage.creating);
        else
            onBoardJoined(joining, answer);
    }

    static void onPrivateBoardCreated(Joinattempt joining, Payload answer)
    {
        if (joining.vip is not null)
        {
            Vipboarduser.instance?.onPrivateBoardCreated(answer, joining.terms);
            return;
        }

        joining.takePrivateBoard(answer, isTeam: false);
        joining.openBoard(waitsForCatalogue: false);
    }

    /// <summary>The board opens with its first list of players.</summary>
    static void onPrivateTeamBoardCreated(Joinattempt joining, Payload answer)
    {
        joining.takePrivateBoard(answer, isTeam: true);
        joining.privateteamBoardCreated = true;
    }

    static void onTeamCreated(Joinattempt joining, Payload answer)
    {
        if (joining is { request: not null, terms.isTeamUp: true })
            joining.onTeamCreated(answer);
    }

    /// <summary>A request that was given up had won a seat after all. Its bet has gone and come back, or is lost in a game.</summary>
    static void onSeatFreed()
    {
        if (!Scenemanager.onBoard || state.hearsOfEarlierSeat)
            state.requestOwnProfile();
    }

    /// <summary>The game began before the seat was given up, and holds the bet. The player is led there, whatever they want by now.</summary>
    void onLeaveRefused(Payload refusal)
    {
        if (Scenemanager.onBoard || refusal["message"].Text == alreadyLeft)
            return;
        state.requestOwnProfile();
        if (isOutdated || attempt is not (null or { sent: null, vip: null }))
            return;
        Genericbanner.banner.hideNotificationBanner(Leaveboard.tooLateToLeave);
        Whereabouts.ask();
    }

    void onTeamGone()
    {
        state.leaveRequest?.isAnswered = true;
        onTeamRemoved();
    }

    void refuse(string reason)
    {
        var request = attempt!.request!;
        attempt.Destroy();
        abandon();
        explain(request, reason);
    }

    void explain(Joinrequest request, string reason)
    {
        if (request.isLink || (Gametypehandler.handler?.showCodeError(reason) == true && request.eventName == "joinTeam"))
            return;
        After(errorPanelFollows, () =>
        {
            if (ErrorFromServer.errorFromServer.isShown)
                return;
            if (request.isVip)
                Viproomsuimanager.say(reason);
            else
                Genericbanner.banner.hideNotificationBanner(reason);
        });
    }

    /// <summary>A server may only put up its panel: a blocked player gets no refusal.</summary>
    void handleErrorCaseinGameStart(Payload error)
    {
        if (!Scenemanager.inLobby || isOutdatedRefusal(error))
            return;
        if (error.Has("refusal"))
            ErrorFromServer.errorFromServer.showErrorMessage(error);
        if (attempt is { awaitsAnswer: true, sent: not null } && error["isPanelVisible"].Flag == true)
            abandon();
    }

    /// <summary>A board goes on, and so does a seat whose bet the server holds: a message frees neither.</summary>
    void onErrorPanelClosed()
    {
        if (Scenemanager.inLobby && attempt is null)
            state.partiallyClearData();
    }
}
