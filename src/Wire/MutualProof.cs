using System.Security.Cryptography;
using System.Text;

namespace Wire;

/// <summary>
/// How a player who has a secret and a server that stores its hash show that to each other, without telling either. A code is good for
/// one question, which bears a random number, and at one address: whoever passes it on from another gets nothing that is of use there.
/// </summary>
public sealed record MutualProof(string Address, string Number)
{
    /// <summary>Each hash begins as thousands of others do. The server looks only through those.</summary>
    const int SharedStart = 3;

    public static string AddressOf(Uri server) => $"{server.Scheme}://{server.IdnHost}:{server.Port}{server.AbsolutePath.TrimEnd('/')}";

    public static string HashOf(string secret) => Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(secret)));

    /// <summary>Of a key that is typed by hand: capitals, blanks and dashes make no difference.</summary>
    public static string HashOfKey(string key) => HashOf(string.Concat(key.Where(char.IsAsciiLetterOrDigit)).ToUpperInvariant());

    /// <summary>Null for what can't be a player's code.</summary>
    public static string? StartIn(string code) =>
        code.Length > SharedStart && code[..SharedStart].All(char.IsAsciiHexDigitLower) ? code[..SharedStart] : null;

    public string OfPlayer(string hash) => hash[..SharedStart] + CodeOf("player", hash);

    public string OfServer(string hash) => CodeOf("server", hash);

    string CodeOf(string end, string hash) =>
        Convert.ToHexStringLower(HMACSHA256.HashData(Encoding.UTF8.GetBytes(hash), Encoding.UTF8.GetBytes($"{end} {Address} {Number}")));
}
