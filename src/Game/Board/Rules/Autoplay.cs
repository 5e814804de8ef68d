namespace Game;

/// <summary>The own seat in the hands of the server.</summary>
public sealed class Autoplay(Zozigamecontroller board)
{
    /// <summary>The server has the own turn in hand. It finishes that turn, even if auto play is switched off meanwhile.</summary>
    public bool serverPlaying { get; private set; }

    /// <summary>Switched off while the server has the own turn in hand.</summary>
    bool endsWithTurn;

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
    public void follow(bool isServerPlaying) => serverPlaying = isServerPlaying;

    /// <summary>The switch was refused.</summary>
    public void stayOn()
    {
        serverPlaying |= board.isOwnTurn;
        enableAuto();
    }

    public void disableAuto()
    {
        endsWithTurn = board.isOwnTurn && serverPlaying;
        board.ownDice.autoOn = endsWithTurn;
    }

    public void passTurn(int nextSeat, bool isAutoPlay)
    {
        board.ownDice.autoOn &= !endsWithTurn;
        endsWithTurn = false;
        board.dicecontrollerRefrences[nextSeat].autoOn = isAutoPlay;
        serverPlaying = nextSeat == board.ownSeat && isAutoPlay;
    }

    public void showtoggleButton()
    {
        board.table.bar.autoPlace.IsVisible = board.ownDice.hasBotIcon;
        board.table.bar.showAuto(board.ownDice.hasBotIcon, board.ownDice.canSwitchAutoOff);
        board.table.bar.explainAuto();
    }
}
