namespace Game;

// The two restarts in place.
public sealed partial class Main
{
    const double firstRecheckAfter = 2;

    /// <summary>Forgets who is signed in and begins again at the login screen. The switches and the language stay.</summary>
    public static void resetGame()
    {
        forgetIdentity();
        Client.renewManagers();
        Scenemanager.load(Scene.lobby);
    }

    /// <summary>For a maintenance: drops the connection and all that came over it, keeps the identity, and waits for the end.</summary>
    public static void softRestGame()
    {
        var tracker = Socketevenetstracker.instance;
        tracker.dataResetWhenMaintanceRecieved = true;
        tracker.Run(async () =>
        {
            await tracker.NextFrame();
            Client.renewManagers();
            await tracker.Seconds(firstRecheckAfter);
            if (!state.miantanceChecked)
                Checkforupdates.checkforupdates?.checkForMaintenance();
        });
    }

    internal static void forgetIdentity()
    {
        connection.setToken(Socketconnection.noToken);
        connection.setGuestLoginState("no");
        connection.setuserCurrentLevel(-1);
        connection.setuserId(Socketconnection.noUserId);
    }
}
