using Avalonia.Input;

namespace Scenes;

/// <summary>A screen reader that notes what it is given to say.</summary>
public sealed class NotingReader : IScreenReader
{
    /// <summary>Noted where the reader was cut off.</summary>
    public const string Hushed = "(hushed)";

    public List<string> Said { get; } = [];

    /// <summary>The player holds the key with which the reader is given commands.</summary>
    public bool TakesKeys { get; set; }

    public void Say(string text, bool cutsIn) => Said.AddRange(cutsIn ? [Hushed, text] : [text]);

    public bool Takes(KeyEventArgs key) => TakesKeys;
}
