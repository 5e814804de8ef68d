using System.Net.NetworkInformation;

namespace Game;

/// <summary>Knows whether the machine has a network. A server on this machine is reachable without one.</summary>
public sealed class Checkinternetconnectivity : Component
{
    public static Checkinternetconnectivity instance = null!;

    public bool isInternetActive { get; private set; } = true;

    public static bool isServerOnThisMachine =>
        !Uri.TryCreate(Socketconnection.connection.defaultURL, UriKind.Absolute, out var server) || server.IsLoopback;

    /// <summary>A socket notices a lost network late, and swallows all that is sent until then: so it is given up at once.</summary>
    public void OnInternetConnectivityChange(bool isConnected)
    {
        if (isInternetActive == isConnected)
            return;
        isInternetActive = isConnected;
        if (!isConnected)
            Socketconnection.connection.reconnect();
    }

    protected override void Started() => Run(async () =>
    {
        await Until(() => Socketconnection.connection.defaultURL != "");
        if (!isServerOnThisMachine)
            followNetwork();
    });

    void followNetwork()
    {
        var thread = GameLoop.Current.Thread;
        void onChange(object? sender, NetworkAvailabilityEventArgs news) =>
            thread.Post(() => OnInternetConnectivityChange(news.IsAvailable));
        try
        {
            NetworkChange.NetworkAvailabilityChanged += onChange;
            WhenDestroyed(() => NetworkChange.NetworkAvailabilityChanged -= onChange);
            OnInternetConnectivityChange(NetworkInterface.GetIsNetworkAvailable());
        }
        catch (Exception fault) when (fault is NetworkInformationException or PlatformNotSupportedException)
        {
            Log.Line("This system does not tell when the network comes and goes; a lost connection is noticed later.");
        }
    }
}
