/*
 * Connects client events to the boards, and brings a returning client back to its seat. Listen
 * registers the handlers; those for seated players go through AtBoard, which looks up board and
 * player from the session's account and falls back to a refusal when there is no board. A sign-in
 * first lets go of a decided game, then either returns a stake that no board holds or leads the
 * client back. Snapshots go out for started or private boards; for other boards the listeners of
 * Returned or SoughtWhileFilling are told instead.
 */
using Wire;

namespace Server;

public sealed partial class BoardHall
{
    /// <summary>Handles an event of those who sit at a board. The seat comes from the connection, never from the payload.</summary>
    public void On(string name, Action<Board, Player, Payload> handler) => _server.Main.On(name, AtBoard(handler, _ => { }));

    /// <inheritdoc cref="EventLine.OnClaim"/>
    public void OnClaim(string name, Action<Board, Player, Payload> handler) => _server.Main.OnClaim(name, AtBoard(handler, _ => { }));

    /// <summary>Leads a client to where its board stands: into the game, the waiting room, or the wait for a partner.</summary>
    public void LeadBack(Session session, Board board)
    {
        if (board.IsStarted || board.Terms.IsPrivate)
            session.Send("boardStateSent", board.Snapshot(session));
        _server.Tell(Returned, listener => listener(board, board.PlayerOf(session.Account)!));
    }

    static void SayNotInGame(Session session) => session.Send("notInGame");

    void Listen()
    {
        var line = _server.Main;
        line.Greet = session => session.Send("tokenAuthenticated", new() { ["notInGame"] = !IsInGame(session.Account) });
        line.SignedIn += SignedIn;
        // Dismiss only frees a player whose game is settled, so one who still has a bet keeps the
        // seat and can come back to it.
        line.Gone += session => Dismiss(session.Account);
        line.OnBeforeAcknowledging("rollDice", AtBoard((board, player, request) => board.RequestRoll(player, request), SayNotInGame));
        line.OnBeforeAcknowledging("movePawn", AtBoard((board, player, request) => board.RequestMove(player, request), SayNotInGame));
        line.On("updateAutoPlay", AtBoard((board, player, _) => board.SwitchAutoPlayOff(player), RefuseAutoPlay));
        line.On("leaveBoard", AtBoard((board, player, request) => board.RequestLeave(player, isSearch: request["isSearch"].Flag == true), RefuseLeaving));
        line.On("sendBoardState", (session, _) => SendSnapshot(session, "boardStateSent"));
        line.On("sendBoardStateLite", (session, _) => SendSnapshot(session, "boardStateLiteSent"));
        line.On("sendProfile", NoticeLobby);
        // Leave forfeits the bet of a running game and gives it back on a waiting board.
        _server.Accounts.Deleting += account => Of(account)?.Leave(Of(account)!.PlayerOf(account)!);

        static void RefuseAutoPlay(Session session) => session.Send("updateAutoPlayError", new() { ["message"] = "The game has ended" });
        static void RefuseLeaving(Session session) => session.Send("leaveBoardError", new() { ["message"] = "already left" });
    }

    /// <summary>
    /// The board is looked up at each request, not at registration. Of also finds players who are
    /// settled but still watching, so handlers must expect them.
    /// </summary>
    Action<Session, Payload> AtBoard(Action<Board, Player, Payload> handler, Action<Session> otherwise) => (session, request) =>
    {
        if (Of(session.Account) is { } board)
            handler(board, board.PlayerOf(session.Account)!, request);
        else
            otherwise(session);
    };

    /// <summary>
    /// A public search that is still filling counts as not in game, though the bet is already
    /// taken; a private room or a team counts from the first seat.
    /// </summary>
    bool IsInGame(Account account) => StakeOf(account) is { } board && (board.IsStarted || !board.Terms.IsSearch);

    void SignedIn(Session session)
    {
        // Must come before the lookup, or a player with a decided game would be led back to it.
        Dismiss(session.Account);
        if (Of(session.Account) is not { } board)
        {
            ReturnLostStake(session.Account);
            return;
        }

        var player = board.PlayerOf(session.Account)!;
        // The new session may differ from the one that was there when the player sat down.
        player.FollowsSeat = session.FollowsSeat;
        if (board.IsStarted)
            board.WelcomeBack(player);
        LeadBack(session, board);
    }

    /// <summary>
    /// With a stake of 500 and no board, 500 coins are booked back and the stake becomes 0, so the
    /// next sign-in pays nothing.
    /// </summary>
    void ReturnLostStake(Account account)
    {
        if (account.Stake == 0)
            return;
        // Read before the stake is cleared, or the reward would be 0 coins.
        var stake = Reward.Coins(account.Stake);
        account.Stake = 0;
        _server.Wallets.Book(account, Reasons.BetBack, give: [stake]);
    }

    /// <summary>A public board that is still filling has no picture that a client could show.</summary>
    void SendSnapshot(Session session, string name)
    {
        if (Of(session.Account) is not { } board)
        {
            SayNotInGame(session);
            return;
        }

        var player = board.PlayerOf(session.Account)!;
        board.MakeTimeForRing(player);
        if (board.IsStarted || board.Terms.IsPrivate)
            session.Answer(name, () => name == "boardStateSent" ? board.Snapshot(session) : board.LightSnapshot());
        else
            _server.Tell(SoughtWhileFilling, listener => listener(board, player));
    }

    /// <summary>An early finisher goes home without a word; the first thing their client does there is ask for its own profile.</summary>
    void NoticeLobby(Session session, Payload request)
    {
        bool isFromLobby = request["id"].Text == session.Account.Id && request["isAtBoard"].Flag != true;
        if (isFromLobby && Of(session.Account)?.PlayerOf(session.Account) is { HasSeenResult: true })
            Dismiss(session.Account);
    }
}
