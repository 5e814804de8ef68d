/*
 * Answers a client's HTTP requests from the server in memory, or from a detour set for the path.
 * Handler turns the request into a WebCall, Request records it and picks the detour, and Respond
 * makes the answer when Reach gets to it. Answer and DelayAnswer share one entry per path, so the
 * later call replaces the earlier.
 */
using System.Net;
using System.Net.Http.Headers;
using Server;

namespace Ground;

public sealed partial class FaultyWire
{
    readonly List<WebCall> _requests = [];
    readonly Dictionary<string, Detour> _answers = [];

    /// <summary>Every request that was tried, also those that failed.</summary>
    public IReadOnlyList<WebCall> Requests => _requests;

    public HttpMessageHandler Http => new Handler(this);

    /// <summary>
    /// Compares the path alone; a query makes no difference.
    /// </summary>
    public int RequestsFor(string path) => _requests.Count(call => call.Address.AbsolutePath == path);

    /// <summary>Answers a path in the server's place.</summary>
    public void Answer(string path, int status, string body = "", int times = Always) =>
        _answers[path] = new(WebAnswer.Text(body) with { Status = status }, 0, times);

    /// <summary>
    /// Without an answer of its own the detour only delays, and the server still replies.
    /// </summary>
    public void DelayAnswer(string path, double seconds, int times = Always) => _answers[path] = new(null, seconds, times);

    Task<HttpResponseMessage> Request(WebCall call, CancellationToken stop)
    {
        _requests.Add(call);
        var detour = _answers.GetValueOrDefault(call.Address.AbsolutePath) is { Times: > 0 } found ? found : null;
        // A use is spent when the request is made, even if it then fails. With times 2, the third
        // request goes to the server.
        if (detour is not null)
            _answers[call.Address.AbsolutePath] = detour with { Times = detour.Times - 1 };
        return Reach(stop, () => Respond(call, detour?.Answer), detour?.Seconds ?? 0);
    }

    HttpResponseMessage Respond(WebCall call, WebAnswer? instead)
    {
        // A set answer works while the server is down, but not offline. Reach turns the exception
        // into a failed task.
        if (IsOffline || (instead is null && !_world.IsRunning))
            throw new HttpRequestException(HttpRequestError.ConnectionError, "Connection refused.");
        var answer = instead ?? _world.Server.Answer(call with { OwnAddresses = [_world.Address] });
        var content = new ByteArrayContent(answer.Body) { Headers = { ContentType = MediaTypeHeaderValue.Parse(answer.ContentType) } };
        return new((HttpStatusCode)answer.Status) { Content = content };
    }

    sealed record Detour(WebAnswer? Answer, double Seconds, int Times);

    sealed class Handler(FaultyWire wire) : HttpMessageHandler
    {
        protected override Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken stop)
        {
            using var body = new StreamReader(request.Content?.ReadAsStream(stop) ?? Stream.Null);
            string authorization = request.Headers.Authorization?.ToString() ?? "";
            return wire.Request(new(request.Method.Method, request.RequestUri!, body.ReadToEnd(), authorization), stop);
        }
    }
}
