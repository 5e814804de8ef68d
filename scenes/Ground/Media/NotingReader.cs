namespace Scenes;

/// <summary>A screen reader that notes what it is given to say.</summary>
public sealed class NotingReader : IScreenReader
{
    public List<string> Said { get; } = [];

    public void Say(string text) => Said.Add(text);
}
