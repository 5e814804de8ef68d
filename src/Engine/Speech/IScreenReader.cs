using Avalonia.Input;

namespace Engine;

/// <summary>Speaks to a player who can't see the page.</summary>
public interface IScreenReader
{
    /// <summary>Returns at once. The sentence is said after all that came before.</summary>
    /// <param name="cutsIn">It takes the place of all that, also of what the reader reads of the page.</param>
    void Say(string text, bool cutsIn);

    /// <summary>A key went down or up. True if the reader wants it for itself.</summary>
    bool Takes(KeyEventArgs key) => false;
}

/// <summary>Where the window library itself has its live texts read out, or nobody listens.</summary>
public sealed class SilentReader : IScreenReader
{
    public void Say(string text, bool cutsIn) { }
}
