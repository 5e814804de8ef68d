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
        .. vipAnswers,
    ]);

    static void ask(string eventname)
    {
        settings.addeventtoList(eventname, Json.empty);
        settings.executeQueueevents();
    }

    /// <summary>Maintenance begins. A board leaves its game first; from any other scene the lobby restarts when it opens.</summary>
    void onDisconnectClientSocket(Payload _)
    {
        if (Scenemanager.onBoard)
            return;
        Socketevenetstracker.instance.dontMakeConection = true;
        if (Scenemanager.inLobby && !Socketevenetstracker.instance.dataResetWhenMaintanceRecieved)
            Main.softRestGame();
    }
}
