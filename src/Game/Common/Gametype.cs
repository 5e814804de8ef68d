using Avalonia.Media;
using Rules;

namespace Game;

/// <summary>How the player meets the modes, which travel by name. No switch here has an arm for the rest, so a new mode can't be forgotten.</summary>
public static class Gametype
{
    public const string classic = "classic";

    /// <summary>In the order in which they are offered.</summary>
    public static readonly IReadOnlyList<string> all = [.. Enum.GetValues<Mode>().Select(mode => mode.Name())];

    /// <summary>A mode that only another server knows is played and shown as the classic one.</summary>
    public static Mode modeOf(string modeType) => Modes.Parse(modeType) ?? Mode.Classic;

    /// <summary>In the player's language.</summary>
    public static string titleOf(string modeType) => modeOf(modeType) switch
    {
        Mode.Classic => Words.of("Classic"),
        Mode.Arrow => Words.of("Blitz"),
        Mode.Quick => Words.of("Quick"),
    };

    /// <summary>Its name on the wire, which some screens show as it is. The arrow mode has a word of its own on each of them.</summary>
    public static string wordOf(string modeType, string arrowWord) => Words.of(modeOf(modeType) == Mode.Arrow ? arrowWord : modeType);

    public static IImage pictureOf(string modeType) => Art.Picture(modeOf(modeType) switch
    {
        Mode.Classic => "die-hero",
        Mode.Arrow => "bolt",
        Mode.Quick => "rocket",
    });

    public static Tone toneOf(string modeType) => modeOf(modeType) switch
    {
        Mode.Classic => Tone.Rose,
        Mode.Arrow => Tone.Blue,
        Mode.Quick => Tone.Teal,
    };

    public static string inShort(string modeType) => modeOf(modeType) switch
    {
        Mode.Classic => Words.of("Bring all four pawns home first."),
        Mode.Arrow => Words.of("Arrows carry your pawns ahead."),
        Mode.Quick => Words.of("Capture once, then bring one pawn home."),
    };
}
