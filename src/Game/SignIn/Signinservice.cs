namespace Game;

public sealed record Servicerequest(string kind, string name = "", string key = "");

/// <summary>The calls to the sign-in service, which the game's server runs. Await them in a routine.</summary>
public static class Signinservice
{
    public const int unknownKey = 401;
    public const string notOffered = "This server offers no sign-in. You can play as a guest.";

    const int notFound = 404;
    const int wrongMethod = 405;

    /// <summary>Makes a person. Only this answer ever holds their key.</summary>
    public static Task<WebAnswer> create(bool isFacebook, string name) => post("create", new(kindOf(isFacebook), name: name));

    public static Task<WebAnswer> open(bool isFacebook, string key) => post("open", new(kindOf(isFacebook), key: key));

    /// <summary>Asks about the owner of the proof. A failure gives a payload without members.</summary>
    public static async Task<Payload> graph(string path, string proof)
    {
        var answer = await Device.Web.SendAsync(new(addressOf(path)) { Authorization = "Bearer " + proof });
        return answer.IsOk ? answer.Json : default;
    }

    /// <summary>The server has no such address, or shows a web page at it.</summary>
    public static bool isMissing(WebAnswer answer) => answer.Status is notFound or wrongMethod || (answer.IsOk && !answer.Json.IsObject);

    /// <summary>Null unless the answer opens somebody.</summary>
    public static Credential? credentialIn(WebAnswer answer, bool isFacebook)
    {
        var person = answer.IsOk ? answer.Json : default;
        return person["id"].Text is { Length: > 0 } id and not "me" && person["proof"].Text is { } proof
            ? new(isFacebook, id, person["name"].Name ?? "", pictureIn(person) ?? "", proof)
            : null;
    }

    public static string? pictureIn(Payload person) => person["picture"]["data"]["url"].OnlyText;

    static string kindOf(bool isFacebook) => isFacebook ? "FB" : "apple";

    static string addressOf(string path) => $"{connection.defaultURL}/signin/{path}";

    static Task<WebAnswer> post(string path, Servicerequest request) =>
        Device.Web.SendAsync(new(addressOf(path)) { Body = Json.write(request, Signinrecords.Default.Servicerequest) });
}
