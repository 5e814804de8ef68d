namespace Server;

/// <summary>The server can't listen where it was told to. The message is one sentence for the person who started it.</summary>
public sealed class ServerStartException(string message, Exception? cause = null) : Exception(message, cause);
