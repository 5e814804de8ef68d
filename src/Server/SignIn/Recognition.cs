using System.Security.Cryptography;
using System.Text.Json.Nodes;
using Wire;

namespace Server;

/// <summary>
/// The server has a key of its own, by which a returning player knows it wherever it stands by now. It signs only for addresses that
/// are its own.
/// </summary>
public sealed class Recognition : IDisposable
{
    const string AddressSwitch = "address";

    readonly GameServer _server;
    readonly ECDsa _key = ECDsa.Create(ECCurve.NamedCurves.nistP256);

    public Recognition(GameServer server)
    {
        _server = server;

        // The index of a primary key shows damage to it, and the copy of the database mends that.
        server.Database.Upgrade("serverKey", "CREATE TABLE server_key (private BLOB PRIMARY KEY)");
        if (!server.Database.Query("SELECT private FROM server_key", row => row.GetFieldValue<byte[]>(0)).Exists(Takes))
            server.Database.Execute("INSERT INTO server_key VALUES (?1)", _key.ExportPkcs8PrivateKey());
        if (server.Settings.NamedAddress is { } named)
            server.Switches[AddressSwitch] = named == "" ? null : ServerSignature.AddressOf(new(named));
        server.Web.Post("/recognise", Answer);
    }

    public byte[] PublicKey => _key.ExportSubjectPublicKeyInfo();

    public void Dispose() => _key.Dispose();

    /// <summary>False for a key that is damaged beyond repair.</summary>
    bool Takes(byte[] stored)
    {
        try
        {
            _key.ImportPkcs8PrivateKey(stored, out _);
            return true;
        }
        catch (CryptographicException)
        {
            return false;
        }
    }

    WebAnswer Answer(WebCall call)
    {
        var question = Payload.Parse(call.Body);
        var (address, number) = (question["address"].OnlyText ?? "", question["number"].OnlyText ?? "");
        if (!call.OwnAddresses.Select(ServerSignature.AddressOf).Append(_server.Switches[AddressSwitch]).Contains(address))
            return WebAnswer.NotFound;
        return WebAnswer.Json(new JsonObject
        {
            ["key"] = Convert.ToBase64String(PublicKey),
            ["signature"] = Convert.ToBase64String(ServerSignature.Make(_key, address, number)),
        });
    }
}
