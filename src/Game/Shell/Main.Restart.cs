namespace Game;

// The two restarts in place.
public sealed partial class Main
{
    /// <summary>Forgets who is signed in and begins again at the login screen. The switches and the language stay.</summary>
    public static void resetGame()
    {
        connection.forgetIdentity();
        Client.renewManagers();
        Scenemanager.load(Scene.lobby);
    }

    /// <summary>For a maintenance: drops the connection and all that came over it, keeps the identity, and waits for the end.</summary>
    public static void softRestGame()
    {
        var tracker = Socketevenetstracker.instance;
        tracker.dataResetWhenMaintanceRecieved = true;
        tracker.After(0, () =>
        {
            Client.renewManagers();
            main_?.connectivitypanel.open();
            main_?.showConnectingText();
            tracker.callInvokeRepeatingInEvenetTracker();
        });
    }
}
