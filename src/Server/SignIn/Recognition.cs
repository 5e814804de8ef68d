using System.Security.Cryptography;
using System.Text;
using System.Text.Json.Nodes;
using Wire;

namespace Server;

/// <summary>
/// A returning player asks whether this is the server that they know before they show it a token, wherever it stands by now.
/// Only who has the secret gets an answer, so nobody can collect any to guess from.
/// </summary>
public sealed class Recognition
{
    const int MostCodes = 100;

    /// <summary>The hashes of all that opens an account, or has opened one.</summary>
    const string HashesFrom = """
        SELECT hash FROM tokens WHERE hash BETWEEN ?1 AND ?2
        UNION ALL SELECT device_hash FROM accounts WHERE device_hash BETWEEN ?1 AND ?2
        UNION ALL SELECT device_hash FROM linked_devices WHERE device_hash BETWEEN ?1 AND ?2
        UNION ALL SELECT key_hash FROM identities WHERE key_hash BETWEEN ?1 AND ?2
        """;

    /// <summary>Sorted behind all digits.</summary>
    const string End = "~";

    readonly GameServer _server;

    public Recognition(GameServer server)
    {
        _server = server;
        server.Web.Post("/recognise", Answer);
    }

    /// <summary>The first that is known counts.</summary>
    WebAnswer Answer(WebCall call)
    {
        var question = Payload.Parse(call.Body);
        var proof = new MutualProof(question["address"].OnlyText ?? "", question["number"].OnlyText ?? "");
        if (!call.OwnAddresses.Any(own => MutualProof.AddressOf(own) == proof.Address))
            return WebAnswer.NotFound;
        string? hash = question["codes"].Items.Take(MostCodes).Select(code => HashBehind(code.OnlyText ?? "", proof)).FirstOrDefault(found => found is not null);
        return WebAnswer.Json(new JsonObject { ["code"] = hash is null ? "" : proof.OfServer(hash) });
    }

    string? HashBehind(string code, MutualProof proof) => MutualProof.StartIn(code) is { } start
        ? _server.Database.Query(HashesFrom, row => row.GetString(0), start, start + End).Find(hash => IsSame(proof.OfPlayer(hash), code))
        : null;

    static bool IsSame(string one, string other) =>
        CryptographicOperations.FixedTimeEquals(Encoding.UTF8.GetBytes(one), Encoding.UTF8.GetBytes(other));
}
