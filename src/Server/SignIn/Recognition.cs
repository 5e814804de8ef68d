using System.Security.Cryptography;
using System.Text.Json.Nodes;
using Wire;

namespace Server;

/// <summary>
/// The server has a key of its own, by which a returning player knows it wherever it stands by now. It signs only for addresses that
/// are its own.
/// </summary>
public sealed class Recognition
{
    const string AddressSwitch = "address";

    readonly ECDsa _key;
    readonly string? _namedAddress;

    public Recognition(GameServer server)
    {
        // The index of a primary key shows damage to it, and the copy of the database mends that.
        server.Database.Upgrade("serverKey", "CREATE TABLE server_key (private TEXT PRIMARY KEY)");
        var keys = server.Database.Query("SELECT private FROM server_key", row => ServerSignature.ReadKey(row.GetString(0)));
        _key = keys.Find(key => key is not null) ?? ECDsa.Create(ECCurve.NamedCurves.nistP256);
        server.Database.Execute("INSERT OR IGNORE INTO server_key VALUES (?1)", _key.ExportPkcs8PrivateKeyPem());
        if (server.Settings.NamedAddress is { } named)
            server.Switches[AddressSwitch] = named == "" ? null : ServerSignature.AddressOf(new(named));
        _namedAddress = server.Switches[AddressSwitch];
        server.Web.Post("/recognise", Answer);
    }

    public string PublicKey => _key.ExportSubjectPublicKeyInfoPem();

    WebAnswer Answer(WebCall call)
    {
        var question = Payload.Parse(call.Body);
        var (address, number) = (question["address"].OnlyText ?? "", question["number"].OnlyText ?? "");
        if (!call.OwnAddresses.Select(ServerSignature.AddressOf).Append(_namedAddress).Contains(address))
            return WebAnswer.NotFound;

        // An earlier version of the game wants another proof. So it waits, and its player is not led to begin a new account.
        if (question.Has("codes"))
            return WebAnswer.Failure(503, "Please update the game.");
        string signature = Convert.ToBase64String(ServerSignature.Make(_key, address, number));
        return WebAnswer.Json(new JsonObject { ["key"] = PublicKey, ["signature"] = signature });
    }
}
