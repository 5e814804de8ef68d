using Rules;

namespace Game;

/// <summary>The own seat in the hands of the server.</summary>
public sealed class Autoplay(Zozigamecontroller board)
{
    /// <summary>The server has the own turn in hand. It finishes that turn, even if auto play is switched off meanwhile.</summary>
    public bool serverPlaying { get; private set; }

    /// <summary>Switched off while the server has the own turn in hand.</summary>
    bool endsWithTurn;

    /// <summary>Switched off in another's turn. The server may have begun the next own turn before it heard of that.</summary>
    bool isGivenBack;

    bool isUnwanted;
    EventEmiter? request;

    /// <summary>The player has switched it off, and the seat will be theirs.</summary>
    public bool isEnding => isUnwanted || endsWithTurn;

    /// <summary>While nothing has been rolled in the own turn, the server may still give it back.</summary>
    bool canAsk => !board.isOwnTurn || (serverPlaying && board.turn is { Due: Due.Roll, Hand.Count: 0 });

    bool isAsked => state.checkupdateAutoExist() || request is { isFired: true };

    /// <summary>The own time has run out.</summary>
    public void enableAuto()
    {
        board.ownDice.autoOn = true;
        board.disablePlayerEveryMove();
    }

    /// <summary>The server has rolled or moved for the player, or says that it will.</summary>
    public void handOverToServer()
    {
        serverPlaying = true;
        enableAuto();
    }

    /// <summary>A board state or a refusal tells who acts for the own seat.</summary>
    public void follow(bool isServerPlaying)
    {
        serverPlaying = isServerPlaying;
        isGivenBack = false;
        request = null;
    }

    /// <summary>
    /// The player wants the seat back, at any moment. A turn in which the server has rolled is played to its end, and in the next seat's
    /// turn the server is asked. As long as it still waits for the player, a board state gives the own turn back.
    /// </summary>
    public void switchOff()
    {
        isUnwanted = true;
        if (board.isOwnTurn && !serverPlaying)
            Reconnecting.reconnecting!.fetchBoardState();
    }

    /// <summary>The switch was refused.</summary>
    public void stayOn()
    {
        isUnwanted = false;
        request = null;
        serverPlaying |= board.isOwnTurn;
        enableAuto();
    }

    /// <summary>The server has heard of the switch.</summary>
    public void disableAuto()
    {
        request = null;
        isGivenBack = !board.isOwnTurn;
        endsWithTurn = board.isOwnTurn && serverPlaying;
        board.ownDice.autoOn = endsWithTurn;
    }

    public void passTurn(int nextSeat, bool isAutoPlay)
    {
        bool isOwn = nextSeat == board.ownSeat;
        board.ownDice.autoOn &= !endsWithTurn;
        board.dicecontrollerRefrences[nextSeat].autoOn = isAutoPlay;
        serverPlaying = isOwn && isAutoPlay;
        endsWithTurn = serverPlaying && isGivenBack;
        isGivenBack &= !isOwn;
        if (serverPlaying)
            request = null;
    }

    public void update()
    {
        isUnwanted &= board.ownDice.hasBotIcon;
        if (isUnwanted && !endsWithTurn && canAsk && !state.board.isPaused && !isAsked)
            request = state.send("updateAutoPlay", "");
        showtoggleButton();
    }

    void showtoggleButton()
    {
        var bar = board.table.bar;
        bar.autoPlace.IsVisible = board.ownDice.hasBotIcon;
        bar.showAuto(isOn: !isEnding, canTap: board.ownDice.canSwitchAutoOff);
        bar.explainAuto(isOwnTurn: board.isOwnTurn);
    }
}
