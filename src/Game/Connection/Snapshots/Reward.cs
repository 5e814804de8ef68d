namespace Game;

/// <summary>The lobby's event hub: all answers of the game server that belong neither to a board nor to joining one.</summary>
public sealed partial class Reward : Component
{
    internal static void create() => GameLoop.AddForRun(new Reward());

    /// <summary>Nothing more is sent, and the lobby restarts: at once, or when it opens.</summary>
    public static void beginMaintenance()
    {
        tracker.dontMakeConection = true;
        if (Scenemanager.inLobby && !tracker.dataResetWhenMaintanceRecieved)
            Main.softRestGame();
    }

    protected override void Created() => Registerevent();

    void Registerevent() => connection.listen(this,
    [
        ("profileSent", onProfileSent),
        ("rulesSent", onRulesSent),
        ("minimalProfileData", onMinimalProfileData),
        ("profileUpdated", takeProfileChange),
        ("disconnectClientSocket", onDisconnectClientSocket),
        .. vipAnswers,
    ]);

    /// <summary>A board hears this itself, and leaves its game first.</summary>
    void onDisconnectClientSocket(Payload _)
    {
        if (!Scenemanager.onBoard)
            beginMaintenance();
    }
}
