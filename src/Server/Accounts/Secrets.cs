using System.Security.Cryptography;
using System.Text;

namespace Server;

/// <summary>Tokens and device ids open accounts, so only their hashes are stored. Both are long and random: no salt is needed.</summary>
static class Secrets
{
    const int TokenLength = 64;
    const int IdLength = 24;

    const int KeyGroups = 4;
    const int KeyGroupLength = 5;

    /// <summary>A key is typed by hand, so it has no signs that look alike. Twenty of them are nearly 100 bits.</summary>
    const string KeySigns = "ABCDEFGHJKMNPQRSTUVWXYZ23456789";

    const int ShortestDeviceId = 16;
    const int LongestDeviceId = 256;
    const int FewestDifferentLetters = 5;

    /// <summary>False for what anybody would try, such as "1" or a row of zeros. Clients make theirs from 32 random digits.</summary>
    public static bool IsSoundDeviceId(string id) =>
        id.Length is >= ShortestDeviceId and <= LongestDeviceId && id.Distinct().Count() >= FewestDifferentLetters;

    public static string NewToken() => RandomNumberGenerator.GetHexString(TokenLength, lowercase: true);

    /// <summary>A name that nobody can guess, and that takes nothing from the server's seeded chance.</summary>
    public static string NewId() => RandomNumberGenerator.GetHexString(IdLength, lowercase: true);

    public static string NewSignInKey() =>
        string.Join('-', Enumerable.Range(0, KeyGroups).Select(_ => RandomNumberGenerator.GetString(KeySigns, KeyGroupLength)));

    /// <summary>Of a key that is typed by hand: capitals, blanks and dashes make no difference.</summary>
    public static string HashOfKey(string key) => Hash(string.Concat(key.Where(char.IsAsciiLetterOrDigit)).ToUpperInvariant());

    public static string Hash(string secret) => Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(secret)));
}
