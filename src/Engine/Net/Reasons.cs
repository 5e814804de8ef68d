/*
 * Turns an exception, an HTTP status or a socket error into one sentence for the player. The
 * overload for exceptions picks out the kinds it knows, passes codes to the other two overloads,
 * and otherwise follows InnerException down until something is recognised or the chain ends.
 */
using System.Net.Sockets;
using System.Net.WebSockets;

namespace Engine;

/// <summary>Why a server was not reached, in words that tell a player what to look at.</summary>
static class Reasons
{
    const string NoAnswer = "No answer comes. A firewall may be in the way.";
    const string NoGameServer = "What answers there is no server of this game.";

    /// <summary>
    /// The order matters: the arm that unwraps an inner exception must stay behind the specific
    /// ones, or it would hide what they tell. A HttpRequestException without a status that wraps a
    /// refused SocketException falls through to it and ends as "No server listens there". A
    /// WebSocketException blames the proxy only if it has no inner cause.
    /// </summary>
    public static string Of(Exception fault) => fault switch
    {
        NotAdmittedException => fault.Message,
        OperationCanceledException => NoAnswer,
        SocketException socket => Of(socket.SocketErrorCode),
        HttpRequestException { StatusCode: { } status } => Of((int)status),
        HttpRequestException { HttpRequestError: HttpRequestError.NameResolutionError } => Of(SocketError.HostNotFound),
        HttpRequestException { HttpRequestError: HttpRequestError.SecureConnectionError } =>
            "Its certificate is not valid, or it doesn't speak https.",
        HttpRequestException { HttpRequestError: HttpRequestError.InvalidResponse or HttpRequestError.ResponseEnded } => NoGameServer,
        WebSocketException { InnerException: null, WebSocketErrorCode: not WebSocketError.Success } =>
            "It answers, but lets no WebSocket through. A proxy may lack a setting.",
        { InnerException: { } cause } => Of(cause),
        _ => "The connection broke off.",
    };

    /// <summary>For an answer that is none of this game's.</summary>
    public static string Of(int status) => status switch
    {
        >= 500 => "It answers with an error. The server behind it may be off.",
        >= 300 and < 400 => "It sends callers to another address. Does that begin with https?",
        _ => NoGameServer,
    };

    /// <summary>
    /// NoData and TryAgain also come from a failed name lookup, hence the same sentence as for
    /// HostNotFound.
    /// </summary>
    static string Of(SocketError error) => error switch
    {
        SocketError.ConnectionRefused => "No server listens there. Is the port right?",
        SocketError.HostNotFound or SocketError.NoData or SocketError.TryAgain => "This name is unknown. Is it spelled right?",
        SocketError.HostUnreachable or SocketError.NetworkUnreachable or SocketError.NetworkDown => "No way leads there from this network.",
        SocketError.TimedOut => NoAnswer,
        _ => "The connection broke off.",
    };
}
