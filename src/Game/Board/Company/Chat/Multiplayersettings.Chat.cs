namespace Game;

/// <summary>One line of a board's chat.</summary>
public sealed record Messages(int locationid, string message)
{
    /// <summary>The line broke before the server had acknowledged it.</summary>
    public bool isDoubtful { get; set; }
}

public sealed partial class Multiplayersettings
{
    public readonly List<Messages> userMessages = [];

    /// <summary>The seats whose lines this player doesn't want to see.</summary>
    public readonly HashSet<int> mutechat = [];

    /// <summary>A typed line has been counted in this game.</summary>
    public bool typedMessageFirebase;

    void forgetMutes()
    {
        mutechat.Clear();
        typedMessageFirebase = false;
    }
}
