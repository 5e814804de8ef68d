namespace Game;

/// <summary>What the program's start tells the client.</summary>
/// <param name="serverAddress">The server's base address, asked on any thread. The local one's is empty at first, and may move.</param>
public sealed record Clientsettings(Func<string> serverAddress)
{
    /// <summary>Without one, no problem report is sent.</summary>
    public Logservice? logService { get; init; }

    /// <summary>Two letters, such as "US". The local store names its prices in the money of this country.</summary>
    public string storeCountry { get; init; } = "US";

    /// <summary>What the host types to let in friends from other computers. Empty at a server of somebody else.</summary>
    public string commandForFriends { get; init; } = "";

    /// <summary>Ends this run and plays at another server, to which a link leads. Without it, all links are this server's.</summary>
    public Action<Linkorigin>? playElsewhere { get; init; }

    /// <summary>Ends this run, and begins the next in the folder that belongs to the server.</summary>
    public Action startAgain { get; init; } = () => { };

    /// <summary>A popup that is not allowed waits in the queue and is passed over.</summary>
    public Func<Popup, bool> allowsPopup { get; init; } = _ => true;
}

/// <summary>The client as a whole: what it is started with, and the order in which it comes to life.</summary>
public static class Client
{
    /// <summary>In the order in which they start, and hear the <see cref="Signals"/>.</summary>
    internal static readonly IFeature[] features =
    [
        new Adsfeature(),
        new Signinfeature(),
        new Profilefeature(),
        new Rewardsfeature(),
        new Storefeature(),
        new Cashfeature(),
        new Socialfeature(),
        new Chatfeature(),
        new Callsfeature(),
        new Ranksfeature(),
        new Clubsfeature(),
    ];

    static List<Component> ofSignIn = [];
    static List<Component> ofConnection = [];

    public static Clientsettings settings { get; private set; } = null!;

    public static GameWindow window { get; private set; } = null!;

    public static Addresses addresses { get; private set; } = null!;

    /// <summary>Needs the frame loop and the device.</summary>
    public static void start(GameWindow gameWindow, Clientsettings clientsettings)
    {
        window = gameWindow;
        settings = clientsettings;
        addresses = Addresses.read(Device.Files);
        Remoteconfigmanager.create();
        Words.showIn(Device.Preferences.GetInt(Words.preference) == 1 ? Language.arabic : Language.english);
        Sounds.create();
        Genericbanner.create();
        Desktop.create();
        Faceloader.create();
        ImageSavetopath.create();
        PushNotificationManager.create();
        Analytics.create();
        Checkinternetconnectivity.create();
        Socketevenetstracker.create();
        Serverwatch.create();
        tracker.WhenDestroyed(stop);
        Array.ForEach(features, feature => feature.startForRun());
        renewSignIn();
        Scenemanager.openAtOnce(Scene.lobby);
    }

    /// <summary>For a logout: ends all that belongs to the signed-in player, and makes it anew.</summary>
    public static void renewSignIn()
    {
        destroy(ofConnection);
        destroy(ofSignIn);
        ofSignIn = madeBy(() => Array.ForEach(features, feature => feature.startForSignIn()));
        renewManagers();
    }

    /// <summary>For a maintenance: the same for the state, the main connection and what hangs on them.</summary>
    public static void renewManagers()
    {
        destroy(ofConnection);
        ofConnection = madeBy(createManagers);
    }

    /// <summary>What is static and belongs to no component is reset here, so that a next start finds nothing of this one.</summary>
    static void stop()
    {
        Words.reset();
        Scenemanager.reset();
        ofSignIn = [];
        ofConnection = [];
    }

    static void destroy(List<Component> components)
    {
        foreach (var component in Enumerable.Reverse(components))
            component.Destroy();
    }

    static List<Component> madeBy(Action create)
    {
        var others = GameLoop.Current.Components.ToList();
        create();
        return [.. GameLoop.Current.Components.Except(others)];
    }

    static void createManagers()
    {
        Multiplayersettings.create();
        Socketconnection.create();
        Whereabouts.create();
        Reward.create();
        Lobby.create();
        Viproomsmanager.create();
        GameLoop.AddForRun(new Resumegame());
        EventListner.create();
        ErrorFromServer.create();
        Array.ForEach(features, feature => feature.startForConnection());
    }
}
