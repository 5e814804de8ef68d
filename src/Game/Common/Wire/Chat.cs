namespace Game;

/// <summary>A line said at a board, or in its waiting room.</summary>
public sealed record Chat(string message);
