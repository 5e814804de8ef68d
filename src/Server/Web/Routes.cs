namespace Server;

/// <summary>What the server answers over HTTP. A path that ends in <c>/*</c> takes any one file name there.</summary>
public sealed class Routes
{
    readonly Dictionary<(string Method, string Path), Func<WebCall, WebAnswer>> _routes = [];

    public void Get(string path, Func<WebCall, WebAnswer> answer) => _routes.Add(("GET", path), answer);

    public void Post(string path, Func<WebCall, WebAnswer> answer) => _routes.Add(("POST", path), answer);

    internal WebAnswer Answer(WebCall call)
    {
        string path = call.Address.AbsolutePath.TrimEnd('/');
        string folder = path[..(path.LastIndexOf('/') + 1)];
        var route = _routes.GetValueOrDefault((call.Method, path)) ?? _routes.GetValueOrDefault((call.Method, folder + "*"));
        return route?.Invoke(call) ?? WebAnswer.NotFound;
    }
}
