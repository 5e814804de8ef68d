namespace Game;

/// <summary>Asks for a profile. <c>fields</c> names the wanted parts, with blanks between them.</summary>
public sealed record Fetchprofile(string id, string fields);
