using System.Text;
using System.Text.Json.Nodes;

namespace Server;

/// <summary>A JSON document that the rules name. Its change time is a fingerprint of its text, so no client keeps a stale copy.</summary>
public sealed class Document
{
    readonly string _path;
    readonly Func<JsonNode> _content;
    WebAnswer? _answer;

    public Document(Routes web, string path, Func<JsonNode> content)
    {
        _path = path;
        _content = content;
        web.Get(path, _ => Answer);
    }

    public string Text => Encoding.UTF8.GetString(Answer.Body);

    WebAnswer Answer => _answer ??= WebAnswer.Json(_content());

    /// <summary>Its content has changed: it is written anew when somebody next asks.</summary>
    public void Renew() => _answer = null;

    public JsonObject Reference(Session reader) => new()
    {
        ["url"] = reader.Link(_path),
        ["time"] = Fingerprint.Of(Answer.Body),
    };
}
