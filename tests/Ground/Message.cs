using Wire;

namespace Ground;

[Flags]
public enum Way
{
    ToServer = 1,
    ToClient = 2,
    Both = ToServer | ToClient,
}

public enum LineKind
{
    Main,
    Club,
    Chat,
    Voice,
}

/// <summary>An event, or the acknowledgement of the event with that name. A client's JSON text is parsed already.</summary>
public sealed record Message(Way Way, string Name, Payload Body, bool IsAck, DateTimeOffset At, LineKind Line = LineKind.Main);
