using System.Security.Cryptography;
using System.Text;

namespace Server;

/// <summary>Tokens and device ids open accounts, so only their hashes are stored. Both are long and random: no salt is needed.</summary>
static class Secrets
{
    const int TokenLength = 64;

    public static string NewToken() => RandomNumberGenerator.GetHexString(TokenLength, lowercase: true);

    public static string Hash(string secret) => Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(secret)));
}
