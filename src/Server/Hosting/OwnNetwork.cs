using System.Net;
using System.Net.NetworkInformation;
using System.Net.Sockets;

namespace Server;

/// <summary>The address of this machine that its neighbours use.</summary>
static class OwnNetwork
{
    /// <summary>Null without a network. Of several, the one that leads on to others counts: the rest belong to virtual machines and the like.</summary>
    public static IPAddress? FindAddress()
    {
        try
        {
            return NetworkInterface.GetAllNetworkInterfaces()
                .Where(card => card is { OperationalStatus: OperationalStatus.Up, NetworkInterfaceType: not NetworkInterfaceType.Loopback })
                .Select(card => card.GetIPProperties())
                .OrderByDescending(card => card.GatewayAddresses.Count > 0)
                .SelectMany(card => card.UnicastAddresses)
                .Select(own => own.Address)
                .FirstOrDefault(address => address.AddressFamily == AddressFamily.InterNetwork);
        }
        catch (Exception fault) when (fault is NetworkInformationException or PlatformNotSupportedException)
        {
            return null;
        }
    }
}
