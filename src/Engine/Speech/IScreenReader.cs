using Avalonia.Input;

namespace Engine;

/// <summary>Speaks to a player who can't see the page.</summary>
public interface IScreenReader
{
    /// <summary>Returns at once. The sentence is said after all that came before.</summary>
    void Say(string text);

    /// <summary>Returns at once. All that came before is cut off, also what the reader reads of the page.</summary>
    void Hush() { }

    /// <summary>A key went down or up. True if the reader wants it for itself.</summary>
    bool Takes(KeyEventArgs key) => false;
}

/// <summary>Where the window library itself has its live texts read out, or nobody listens.</summary>
public sealed class SilentReader : IScreenReader
{
    public void Say(string text) { }
}
