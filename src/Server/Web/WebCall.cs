using System.Text;
using System.Text.Json.Nodes;

namespace Server;

/// <param name="Address">As the client wrote it: the server has no address of its own that every client could reach.</param>
public sealed record WebCall(string Method, Uri Address, string Body = "", string Authorization = "")
{
    /// <summary>Where this caller reaches the server, by what the server knows of itself.</summary>
    public IEnumerable<Uri> OwnAddresses { get; init; } = [];

    /// <summary>What follows the last slash of the path.</summary>
    public string File => Address.Segments[^1];

    /// <inheritdoc cref="Addresses.Caller"/>
    public string? Caller => Address.Caller();

    /// <summary>The token or proof that the request bears; empty without one.</summary>
    public string Bearer => Authorization.Split(' ') is ["Bearer", var token] ? token : "";
}

public sealed record WebAnswer(int Status, string ContentType, byte[] Body)
{
    internal const int Ok = 200;

    public string Tag => field ??= Fingerprint.Of(Body);

    public static WebAnswer NotFound => Failure(404, "There is nothing at this address.");

    public static WebAnswer TooLarge => Failure(413, "The request is too large.");

    public static WebAnswer Json(JsonNode json) => Json(json.ToJsonString());

    public static WebAnswer Json(string text) => Text(text) with { ContentType = "application/json; charset=utf-8" };

    public static WebAnswer Text(string text) => new(Ok, "text/plain; charset=utf-8", Encoding.UTF8.GetBytes(text));

    public static WebAnswer Failure(int status, string message) => Json(new JsonObject { ["message"] = message }) with { Status = status };
}
