using System.Text.Json.Nodes;
using Wire;

namespace Server;

/// <summary>A client's own name for a request. Its answer repeats it, so that a late one isn't taken for the next one's.</summary>
static class RequestIds
{
    const string Key = "requestId";
    const int Longest = 64;

    public static string? IdOf(Payload request) => request[Key].OnlyText is { Length: > 0 and <= Longest } id ? id : null;

    public static JsonObject Answering(this JsonObject answer, string? requestId)
    {
        if (requestId is not null)
            answer[Key] = requestId;
        return answer;
    }
}
