using System.Text.Json.Nodes;
using Rules;
using Wire;

namespace Server;

/// <summary>The client draws its own dice and reports its own path: nothing of it is believed before it is checked here.</summary>
public sealed partial class Board
{
    const int Refused = 0;
    const int TakenOver = 2;

    internal void RequestRoll(Player player, Payload request)
    {
        int value = request["number"].Int ?? 0;
        bool isUndo = request["undoCount"].Int > 0;
        bool mayAct = MayAct(player) && request["locationId"].Int == player.Seat;
        bool canPay = player.Account.Diamonds >= Dice.UndoPrice(player.UndoCount);
        bool isRepeat = player.LastRequest == request.Json;
        if (mayAct && !isUndo && Turn.AllowsRoll(value))
            Accept(player, request, () => Roll(value));
        else if (mayAct && isUndo && !isRepeat && canPay && Turn.AllowsUndo(value))
            Accept(player, request, () => Undo(value));
        else if (!isRepeat)
            RefuseRoll(player, request, isShortOfGems: isUndo && !canPay);
    }

    internal void RequestMove(Player player, Payload request)
    {
        if (MayAct(player) && ReadMove(request) is { } move)
            Accept(player, request, () => Move(move));
        else if (player.LastRequest != request.Json)
            RefuseMove(player);
    }

    /// <summary>
    /// A request that comes right after a waiting room's start may have been sent from the room, where leaving is free.
    /// It is refused once: who asks again knows that the game runs. To whoever leaves too many teams that have found their opponents, the
    /// start is the answer.
    /// </summary>
    /// <param name="isSearch">The client gives a search up, and has not heard of any start. Who is seated then keeps the seat.</param>
    internal void RequestLeave(Player player, bool isSearch)
    {
        bool isTeamComplete = IsWaiting && IsFull && Terms is { IsTeam: true, IsPrivate: false };
        if (isTeamComplete && !_hall.MayWithdraw(player.Account))
            return;

        if (isSearch && IsUntouched && _hall.MayWithdraw(player.Account))
        {
            Withdraw(player);
            return;
        }

        bool mayHaveCrossedStart = Terms.IsPrivate && IsStarted && _server.Now < _startedAt.AddSeconds(Pace.Opening);
        if (!(isSearch && IsStarted) && (!mayHaveCrossedStart || player.IsWarnedOfStart))
        {
            Leave(player);
            return;
        }

        player.IsWarnedOfStart = true;
        Send(player, "leaveBoardError", new JsonObject { ["message"] = "The game began before you could leave." });
    }

    internal void SwitchAutoPlayOff(Player player)
    {
        player.IsAutoPlay = false;
        Save();
        Send(player, "autoPlayUpdated");
        bool isUntouchedTurn = _isTakenOver && player == OnTurn && Turn is { Due: Due.Roll, Hand.Count: 0 } && _rolledInTurn.Count == 0;
        if (isUntouchedTurn && _server.Main.SessionOf(player.Account.Id) is { TakesTurnBack: true })
            GiveTurnBack(player);
    }

    /// <summary>The request was written in another's turn. Only this player was told that the server has this one in hand.</summary>
    void GiveTurnBack(Player player)
    {
        _isTakenOver = false;
        GoOn(0);
        Send(player, "turnPassed", TurnPassed(lastSeat: player.Seat));
    }

    static void Accept(Player player, Payload request, Action step)
    {
        player.LastRequest = request.Json;
        step();
    }

    bool MayAct(Player player) => IsStarted && !IsOver && player == OnTurn && !_isTakenOver;

    bool IsPlayedByServer(Player player) => player.IsAutoPlay || (_isTakenOver && player == OnTurn);

    Move? ReadMove(Payload request)
    {
        if ((request["locationId"].Int, request["pawnId"].Int, request["diceNumberUsed"].Ints) is not (int owner, int pawn, [int value]))
            return null;
        var move = new Move(owner, pawn, value);
        return Turn.Allows(Position, move) && Moves.Path(Position, move).SequenceEqual(request["pawnPath"].Ints ?? []) ? move : null;
    }

    void RefuseRoll(Player player, Payload request, bool isShortOfGems)
    {
        var refusal = Refusal(player, IsPlayedByServer(player) ? TakenOver : Refused);
        refusal["requestData"] = RollRequest(request);
        Send(player, "rollDiceError", refusal);
        if (isShortOfGems)
            After(Pace.BeforeTrueGems, () => Send(player, "undoError", UndoError(player)));
        if (player.Seat != Turn.Seat)
            SetRight(player);
    }

    void RefuseMove(Player player)
    {
        if (IsPlayedByServer(player))
            Send(player, "movePawnError", Refusal(player, TakenOver));
        else
            SetRight(player);
    }

    /// <summary>Only after the acknowledgement: while its request is still waiting for that, the client puts no pawn back.</summary>
    void SetRight(Player player) => _server.Post(() => Send(player, "boardStateLiteSent", LightSnapshot()));
}
