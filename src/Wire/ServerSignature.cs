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

    public static byte[] Make(ECDsa key, string address, string number) => key.SignData(TextFor(address, number), HashAlgorithmName.SHA256);

    public static bool IsBy(byte[] publicKey, byte[] signature, string address, string number) =>
        Read(publicKey) is { } key && key.VerifyData(TextFor(address, number), signature, HashAlgorithmName.SHA256);

    /// <summary>Null for what is none, as a peer or a damaged file may have it.</summary>
    public static ECDsa? Read(byte[] publicKey)
    {
        var key = ECDsa.Create();
        try
        {
            key.ImportSubjectPublicKeyInfo(publicKey, out _);
            return key;
        }
        catch (Exception fault) when (fault is CryptographicException or PlatformNotSupportedException)
        {
            return null;
        }
    }

    /// <summary>An address has no blank, so it can't pass for another with a part of the number.</summary>
    static byte[] TextFor(string address, string number) => Encoding.UTF8.GetBytes($"Zozi Nuzo server {address} {number}");
}
