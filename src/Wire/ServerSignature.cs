using System.Security.Cryptography;
using System.Text;

namespace Wire;

/// <summary>
/// How a server shows that it is the one whose key a player knows: it signs a random number and the address that was dialled. Whoever
/// passes the question on from another address, or repeats an answer, gets nothing that is of use there.
/// </summary>
public static class ServerSignature
{
    public static string AddressOf(Uri server) => $"{server.Scheme}://{server.IdnHost}:{server.Port}{server.AbsolutePath.TrimEnd('/')}";

    /// <summary>Null for what is no key. A peer may send anything, and a file be damaged.</summary>
    public static ECDsa? ReadKey(string? text)
    {
        var key = ECDsa.Create();
        try
        {
            key.ImportFromPem(text);
            return key;
        }
        catch (Exception fault) when (fault is ArgumentException or CryptographicException or PlatformNotSupportedException)
        {
            return null;
        }
    }

    public static byte[] Make(ECDsa key, string address, string number) => key.SignData(Signed(address, number), HashAlgorithmName.SHA256);

    public static bool IsBy(string? key, byte[] signature, string address, string number) =>
        ReadKey(key)?.VerifyData(Signed(address, number), signature, HashAlgorithmName.SHA256) == true;

    /// <summary>No address has a blank, so none can pass for another with a part of the number.</summary>
    static byte[] Signed(string address, string number) => Encoding.UTF8.GetBytes($"Zozi Nuzo server {address} {number}");
}
