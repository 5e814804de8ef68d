namespace Game;

/// <summary>The lobby's event hub: all answers of the game server that belong neither to a board nor to joining one.</summary>
public sealed partial class Reward : Component
{
    public static Reward rewards = null!;

    static Multiplayersettings settings => Multiplayersettings.instance;

    static Socketconnection connection => Socketconnection.connection;

    protected override void Created() => connection.listen(this,
    [
        ("profileSent", onProfileSent),
        ("rulesSent", onRulesSent),
        ("minimalProfileData", onMinimalProfileData),
        ("profileUpdated", onProfileUpdated),
        ("disconnectClientSocket", onDisconnectClientSocket),
    ]);

    static void ask(string eventname)
    {
        settings.addeventtoList(eventname, Json.empty);
        settings.executeQueueevents();
    }

    /// <summary>Maintenance begins. A board has its own handler, which leaves the game first.</summary>
    void onDisconnectClientSocket(Payload _)
    {
        if (!Scenemanager.inLobby)
            return;
        Socketevenetstracker.instance.dontMakeConection = true;
        if (!Socketevenetstracker.instance.dataResetWhenMaintanceRecieved)
            Main.softRestGame();
    }
}
