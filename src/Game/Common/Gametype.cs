using Avalonia.Media;

namespace Game;

/// <summary>The modes by their names on the wire, and how the player meets them.</summary>
public static class Gametype
{
    public const string classic = "classic";
    public const string arrow = "arrow";
    public const string quick = "quick";

    /// <summary>In the player's language.</summary>
    public static string titleOf(string modeType) => modeType switch
    {
        arrow => Words.of("Blitz"),
        quick => Words.of("Quick"),
        _ => Words.of("Classic"),
    };

    /// <summary>Its name on the wire, which some screens show as it is. The arrow mode has a word of its own on each of them.</summary>
    public static string wordOf(string modeType, string arrowWord) => Words.of(modeType == arrow ? arrowWord : modeType);

    public static IImage pictureOf(string modeType) => Art.Picture(modeType switch
    {
        arrow => "bolt",
        quick => "rocket",
        _ => "die-hero",
    });

    public static string inShort(string modeType) => modeType switch
    {
        arrow => Words.of("Arrows carry your pawns ahead."),
        quick => Words.of("Capture once, then bring one pawn home."),
        _ => Words.of("Bring all four pawns home first."),
    };
}
