using Rules;

namespace Game;

/// <summary>The seats that the server plays, and the switch with which the player takes the own one back.</summary>
public sealed class Autoplay(Zozigamecontroller board)
{
    /// <summary>The server has the own turn in hand. It finishes that turn, even if auto play is switched off meanwhile.</summary>
    public bool serverPlaying { get; set; }

    static Multiplayersettings settings => Multiplayersettings.instance;

    bool canSwitchOff => showsBotIcon(board.ownSeat) && !board.isOwnTurn && !settings.checkupdateAutoExist();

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

    /// <summary>The tap on the switch. The seat is the player's again only when the server says so.</summary>
    public void endableToggle()
    {
        if (!canSwitchOff)
            return;
        settings.addeventtoList("updateAutoPlay", "");
        settings.executeQueueevents();
    }

    public void show()
    {
        for (int seat = 0; seat < Seats.Count; seat++)
            board.table.seat(seat).isBot = showsBotIcon(seat);
        bool isOn = showsBotIcon(board.ownSeat);
        board.table.bar.showAuto(isOn, canSwitchOff);
        if (!isOn || Socketevenetstracker.instance.onlyOnceAutoEnabled)
            return;
        Socketevenetstracker.instance.onlyOnceAutoEnabled = true;
        Socketconnection.connection.CallFireBase("auto_enabled");
    }

    bool showsBotIcon(int seat) => board.isRunning && board.dicecontrollerRefrences[seat] is { autoOn: true, lockState: false };
}
