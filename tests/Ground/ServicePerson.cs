/*
 * Registers a person through the server's /signin/create route on construction and keeps the id
 * and key from the answer. NewProof exchanges that key for a proof, and SignIn sends a new proof
 * with a device id for a token. The requests go through Post straight to the world's server.
 */
using System.Text.Json.Nodes;
using Wire;

namespace Ground;

/// <summary>A person at the sign-in service, without a client.</summary>
public sealed class ServicePerson
{
    readonly ServerWorld _world;
    readonly string _kind;

    public ServicePerson(ServerWorld world, string name, string kind = "FB")
    {
        _world = world;
        _kind = kind;
        var made = Post("/signin/create", new JsonObject { ["kind"] = kind, ["name"] = name }.ToJsonString());
        Id = made.NeedText("id");
        Key = made.NeedText("key");
    }

    public string Id { get; }

    public string Key { get; }

    public string NewProof() => Post("/signin/open", $$"""{"kind":"{{_kind}}","key":"{{Key}}"}""").NeedText("proof");

    /// <summary>The answer to a token request from this device.</summary>
    public Payload SignIn(string deviceId)
    {
        // "FB" sends the proof as fbToken, any other kind as appleToken.
        var request = new JsonObject { ["deviceId"] = deviceId, [_kind == "FB" ? "fbToken" : "appleToken"] = NewProof() };
        // This body is percent-encoded JSON, while the /signin routes get it plain.
        return Post("/users/createToken", Uri.EscapeDataString(request.ToJsonString()));
    }

    Payload Post(string path, string body) => Payload.Parse(_world.Server.Answer(new("POST", new(_world.Address, path), body)).Body);
}
