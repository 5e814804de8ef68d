namespace Forge;

/// <summary>One painted picture: its size in units of the page, and how many pixels a unit gets.</summary>
sealed record Painting(string Name, int Width, int Height, float Scale, Action<Easel> Paint, bool IsDocument = true);
