namespace Game;

/// <summary>What the program's start tells the client.</summary>
/// <param name="serverAddress">The server's base address, asked on any thread. The local one's is empty at first, and may move.</param>
public sealed record Clientsettings(Func<string> serverAddress)
{
    /// <summary>Without one, no problem report is sent.</summary>
    public Logservice? logService { get; init; }
}

/// <summary>The client as a whole: what it is started with, and the order in which it comes to life.</summary>
public static class Client
{
    static List<Component> managers = [];

    public static Clientsettings settings { get; private set; } = null!;

    public static GameWindow window { get; private set; } = null!;

    public static Addresses addresses { get; private set; } = null!;

    /// <summary>Needs the frame loop and the device.</summary>
    public static void start(GameWindow gameWindow, Clientsettings clientsettings)
    {
        (window, settings) = (gameWindow, clientsettings);
        addresses = Addresses.read(Device.Files);
        Remoteconfigmanager.instance = new Remoteconfigmanager();
        Words.showIn(Device.Preferences.GetInt(Words.preference) == 1 ? Language.arabic : Language.english);
        Sounds.sounds = GameLoop.AddForRun(new Sounds());
        Genericbanner.banner = GameLoop.AddForRun(new Genericbanner());
        Desktop.current = GameLoop.AddForRun(new Desktop());
        Faceloader.loader = GameLoop.AddForRun(new Faceloader());
        ImageSavetopath.instance = GameLoop.AddForRun(new ImageSavetopath());
        PushNotificationManager.manager = GameLoop.AddForRun(new PushNotificationManager());
        Analytics.analytics = GameLoop.AddForRun(new Analytics());
        Checkinternetconnectivity.instance = GameLoop.AddForRun(new Checkinternetconnectivity());
        Socketevenetstracker.instance = GameLoop.AddForRun(new Socketevenetstracker());
        renewManagers();
        Scenemanager.openAtOnce(Scene.lobby);
    }

    /// <summary>Ends the managers, with all their routines and connections, and makes new ones.</summary>
    public static void renewManagers()
    {
        foreach (var manager in Enumerable.Reverse(managers))
            manager.Destroy();
        var others = GameLoop.Current.Components.ToList();
        createManagers();
        managers = [.. GameLoop.Current.Components.Except(others)];
    }

    /// <summary>The managers of the signed-in player. They outlive scenes, and a restart in place makes them anew.</summary>
    static void createManagers()
    {
        Multiplayersettings.instance = GameLoop.AddForRun(new Multiplayersettings());
        Socketconnection.connection = GameLoop.AddForRun(new Socketconnection());
        Reward.rewards = GameLoop.AddForRun(new Reward());
        ShopManager.shopManager = GameLoop.AddForRun(new ShopManager());
        StoreManager.storeManager = GameLoop.AddForRun(new StoreManager());
        Lobby.lobby = GameLoop.AddForRun(new Lobby());
        Viproomsmanager.instance = GameLoop.AddForRun(new Viproomsmanager());
        GameLoop.AddForRun(new Resumegame());
        EventListner.eventListner = GameLoop.AddForRun(new EventListner());
        ErrorFromServer.errorFromServer = GameLoop.AddForRun(new ErrorFromServer());
    }
}
