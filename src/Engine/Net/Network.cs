using System.Net.NetworkInformation;

namespace Engine;

/// <summary>What the machine says of its network.</summary>
public interface INetwork
{
    /// <summary>Tells, on any thread, whether there is a network: now, and whenever that changes. The result ends the telling.</summary>
    Action Watch(Action<bool> tell);
}

public sealed class SystemNetwork : INetwork
{
    public Action Watch(Action<bool> tell)
    {
        void OnChange(object? sender, NetworkAvailabilityEventArgs news) => tell(news.IsAvailable);
        try
        {
            tell(NetworkInterface.GetIsNetworkAvailable());
            NetworkChange.NetworkAvailabilityChanged += OnChange;
            return () => NetworkChange.NetworkAvailabilityChanged -= OnChange;
        }
        catch (Exception fault) when (fault is NetworkInformationException or PlatformNotSupportedException)
        {
            Log.Line("This system does not tell when the network comes and goes; a lost connection is noticed later.");
            tell(true);
            return () => { };
        }
    }
}
