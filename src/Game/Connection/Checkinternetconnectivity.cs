namespace Game;

/// <summary>Knows whether the machine has a network. A server on this machine is reachable without one.</summary>
public sealed class Checkinternetconnectivity : Component
{
    const double probeEvery = 5;

    public static Checkinternetconnectivity instance { get; private set; } = null!;

    public bool isInternetActive { get; private set; } = true;

    public static bool isServerOnThisMachine => !Uri.TryCreate(serverAddress, UriKind.Absolute, out var server) || server.IsLoopback;

    static string serverAddress => connection.defaultURL;

    internal static void create() => instance = GameLoop.AddForRun(new Checkinternetconnectivity());

    public static async Task<bool> doesServerAnswer() =>
        await Device.Web.GetAsync(serverAddress + "/deployments/buildInfo", probeEvery) is { Status: > 0 };

    /// <summary>A socket notices a lost network late, and swallows all that is sent until then: so it is given up at once.</summary>
    public void OnInternetConnectivityChange(bool isConnected)
    {
        if (isInternetActive == isConnected)
            return;
        isInternetActive = isConnected;
        if (!isConnected)
            connection.reconnect();
    }

    protected override void Started() => Run(async () =>
    {
        await Until(() => serverAddress != "");
        if (isServerOnThisMachine)
            return;
        if (serverAddress.StartsWith("http:", StringComparison.OrdinalIgnoreCase))
            Log.Line("The way to this server is not encrypted. Outside your own network, use an https address.");
        var thread = GameLoop.Current.Thread;
        WhenDestroyed(Device.Network.Watch(isAvailable => thread.Post(() => OnInternetConnectivityChange(isAvailable))));
        await probeWhileOffline();
    });

    /// <summary>The system overlooks some kinds of network, and its notice can get lost in sleep. Any answer proves it wrong.</summary>
    async Task probeWhileOffline()
    {
        while (true)
        {
            await Until(() => !isInternetActive);
            await Until(() => isInternetActive || connection.isAuthenticated, atMost: probeEvery);
            if (!isInternetActive && await doesServerAnswer())
                OnInternetConnectivityChange(true);
        }
    }
}
