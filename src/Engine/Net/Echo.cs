using System.Globalization;
using System.Net.NetworkInformation;

namespace Engine;

public static class Echo
{
    const int LongestPing = 2000;

    /// <summary>How long a host takes to answer a ping, as text; empty if it does not.</summary>
    public static async Task<string> MillisecondsAsync(string host)
    {
        try
        {
            using var ping = new Ping();
            var reply = await ping.SendPingAsync(host, LongestPing);
            return reply.Status == IPStatus.Success ? reply.RoundtripTime.ToString(CultureInfo.InvariantCulture) : "";
        }
        catch (Exception fault) when (fault is PingException or PlatformNotSupportedException)
        {
            return "";
        }
    }
}
