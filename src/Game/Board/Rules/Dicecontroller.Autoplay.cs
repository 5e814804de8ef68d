namespace Game;

// The sign of a seat that the server plays, and the switch with which the player takes the own one back.
public sealed partial class Dicecontroller
{
    /// <summary>The server plays this seat.</summary>
    public bool autoOn { get; set; }

    public bool hasBotIcon => board.isRunning && autoOn && !lockState;

    public bool canSwitchAutoOff => hasBotIcon && !board.autoplay.isEnding;

    /// <summary>The tap on the switch. The seat is the player's again only when the server says so.</summary>
    public void endableToggle()
    {
        if (canSwitchAutoOff)
            board.autoplay.switchOff();
    }

    public void showbotIcon()
    {
        panel.isBot = hasBotIcon;
        if (!hasBotIcon || seat != board.ownSeat || tracker.onlyOnceAutoEnabled)
            return;
        tracker.onlyOnceAutoEnabled = true;
        connection.CallFireBase("auto_enabled");
    }
}
