namespace Engine;

/// <summary>Where a voice room is, and who asks to enter. Server and token are read anew for each attempt.</summary>
/// <param name="Room">"kind/id", as a feature of the server offers it.</param>
public sealed record VoiceAddress(Func<string> Server, Func<string> AccessToken, string Room);
