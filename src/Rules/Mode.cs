namespace Rules;

public enum Mode
{
    Classic,
    Arrow,
    Quick,
}

/// <summary>The modes by the names that client and server call them.</summary>
public static class Modes
{
    static readonly string[] Names = ["classic", "arrow", "quick"];

    public static string Name(this Mode mode) => Names[(int)mode];

    /// <summary>Null for a text that names no mode.</summary>
    public static Mode? Parse(string? name) => Array.IndexOf(Names, name) is >= 0 and var index ? (Mode)index : null;
}
