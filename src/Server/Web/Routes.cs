using System.Collections.Concurrent;

namespace Server;

/// <summary>What the server answers over HTTP. A path that ends in <c>/*</c> takes any one file name there.</summary>
public sealed class Routes
{
    /// <summary>In bytes. So little is read in no time, also on the loop.</summary>
    const int SmallBody = 16 * 1024;

    readonly ConcurrentDictionary<(string Method, string Path), Route> _routes = [];

    public IEnumerable<(string Method, string Path)> All => _routes.Keys;

    /// <param name="finished">The answer if it needs no loop, else null. For any thread.</param>
    public void Get(string path, Func<WebCall, WebAnswer> answer, Func<WebCall, WebAnswer?>? finished = null) =>
        Add("GET", path, new(0, call => () => answer(call)) { Finished = finished ?? (_ => null) });

    /// <summary>For files that are the same for all. Each is read or painted once, beside the loop.</summary>
    public void GetFile(string path, Func<WebCall, WebAnswer> read)
    {
        var known = new ConcurrentDictionary<string, WebAnswer>();
        Add("GET", path, new(0, call => () => Read(call)) { Finished = call => known.GetValueOrDefault(call.File), ReadFile = Read });

        WebAnswer Read(WebCall call)
        {
            if (!known.TryGetValue(call.File, out var answer) && (answer = read(call)).Status == WebAnswer.Ok)
                known[call.File] = answer;
            return answer;
        }
    }

    public void Post(string path, Func<WebCall, WebAnswer> answer) => Add("POST", path, new(SmallBody, call => () => answer(call)));

    /// <summary>For a large body, which would hold up every board if the loop went through it.</summary>
    /// <param name="read">Takes from the body what the answer needs. It runs beside the loop and must not touch the server.</param>
    public void Post<T>(string path, int largestBody, Func<string, T> read, Func<WebCall, T, WebAnswer> answer) =>
        Add("POST", path, new(largestBody, call =>
        {
            var request = read(call.Body);
            return () => answer(call, request);
        }));

    /// <summary>Null if only the loop can answer. For any thread.</summary>
    internal WebAnswer? Finished(WebCall call) => Find(call)?.Finished(call);

    /// <summary>Null unless the call is for a file. For any thread.</summary>
    internal Func<WebCall, WebAnswer>? FileReader(WebCall call) => Find(call)?.ReadFile;

    /// <summary>Null where there is no route. For any thread.</summary>
    internal int? LargestBody(WebCall call) => Find(call)?.LargestBody;

    /// <summary>Reads the body, on any thread, and gives the step that is left for the loop.</summary>
    public Func<WebAnswer> Prepare(WebCall call)
    {
        if (Find(call) is not { } route)
            return () => WebAnswer.NotFound;
        return call.Body.Length > route.LargestBody ? () => WebAnswer.TooLarge : route.Prepare(call);
    }

    void Add(string method, string path, Route route)
    {
        if (!_routes.TryAdd((method, path), route))
            throw new ArgumentException($"There is a route for {method} {path} already.", nameof(path));
    }

    Route? Find(WebCall call)
    {
        string path = call.Address.AbsolutePath.TrimEnd('/');
        string folder = path[..(path.LastIndexOf('/') + 1)];
        return _routes.GetValueOrDefault((call.Method, path)) ?? _routes.GetValueOrDefault((call.Method, folder + "*"));
    }

    sealed record Route(int LargestBody, Func<WebCall, Func<WebAnswer>> Prepare)
    {
        public Func<WebCall, WebAnswer?> Finished { get; init; } = _ => null;

        public Func<WebCall, WebAnswer>? ReadFile { get; init; }
    }
}
