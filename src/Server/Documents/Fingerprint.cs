using System.Security.Cryptography;

namespace Server;

/// <summary>Stands for the time of a change: clients keep what they have fetched for as long as it stays the same.</summary>
static class Fingerprint
{
    const int Length = 8;

    public static string Of(byte[] content) => Convert.ToHexStringLower(SHA256.HashData(content), 0, Length);
}
