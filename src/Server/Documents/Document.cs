using System.Text;
using System.Text.Json.Nodes;

namespace Server;

/// <summary>What all who fetch it get alike. The loop writes it, and copies are handed out beside the loop.</summary>
public sealed class Document
{
    /// <summary>Links in a document lead here, until the address by which its reader came takes this one's place.</summary>
    static readonly Uri AnyReader = new("http://reader.invalid");

    /// <summary>Of a document that changes by itself.</summary>
    static readonly TimeSpan OldestCopy = TimeSpan.FromSeconds(1);

    readonly TimeProvider _time;
    readonly string _path;
    readonly Func<Uri, JsonNode> _content;
    readonly bool _changesByItself;
    volatile Copy? _copy;

    /// <summary>Its content changes only before a <see cref="Renew"/>.</summary>
    public Document(GameServer server, string path, Func<JsonNode> content)
        : this(server, path, _ => content(), changesByItself: false)
    {
    }

    /// <summary>Its content changes by itself, as a ranking does.</summary>
    /// <param name="content">Gets the address to which its links must lead.</param>
    public Document(GameServer server, string path, Func<Uri, JsonNode> content)
        : this(server, path, content, changesByItself: true)
    {
    }

    Document(GameServer server, string path, Func<Uri, JsonNode> content, bool changesByItself)
    {
        _time = server.Time;
        _path = path;
        _content = content;
        _changesByItself = changesByItself;
        server.Web.Get(path, call => Latest.For(call.Address), finished: call => FreshCopy?.For(call.Address));
    }

    public string Text => Latest.Text;

    Copy Latest => _copy is { } copy && !_changesByItself
        ? copy
        : _copy = new(_content(AnyReader).ToJsonString(), _time.GetTimestamp());

    Copy? FreshCopy => _copy is { } copy && (!_changesByItself || _time.GetElapsedTime(copy.Moment) < OldestCopy) ? copy : null;

    /// <summary>Its content has changed: it is written anew when somebody next asks.</summary>
    public void Renew() => _copy = null;

    /// <summary>Its change time is a fingerprint of its text, so no client keeps a stale copy.</summary>
    public JsonObject Reference(Session reader) => new()
    {
        ["url"] = reader.Link(_path),
        ["time"] = Latest.Fingerprint,
    };

    sealed record Copy(string Text, long Moment)
    {
        volatile Finished? _finished;

        public string Fingerprint { get; } = Server.Fingerprint.Of(Encoding.UTF8.GetBytes(Text));

        /// <summary>Most readers come by the same address.</summary>
        public WebAnswer For(Uri reader)
        {
            string link = reader.Link("");
            if (_finished is not { } finished || finished.Link != link)
                _finished = finished = new(link, WebAnswer.Json(Text.Replace(AnyReader.Link(""), link, StringComparison.Ordinal)));
            return finished.Answer;
        }
    }

    sealed record Finished(string Link, WebAnswer Answer);
}
