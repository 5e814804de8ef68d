using System.Security.Cryptography;
using System.Text.Json.Nodes;

namespace Server;

/// <summary>A JSON document that the rules name. Its change time is a fingerprint of its text, so no client keeps a stale copy.</summary>
sealed class Document
{
    const int FingerprintBytes = 8;

    readonly string _path;
    readonly Lazy<WebAnswer> _answer;

    public Document(Routes web, string path, Func<JsonNode> content)
    {
        _path = path;
        _answer = new(() => WebAnswer.Json(content()));
        web.Get(path, _ => _answer.Value);
    }

    public JsonObject Reference(Session reader) => new()
    {
        ["url"] = reader.Link(_path),
        ["time"] = Convert.ToHexStringLower(SHA256.HashData(_answer.Value.Body), 0, FingerprintBytes),
    };
}
