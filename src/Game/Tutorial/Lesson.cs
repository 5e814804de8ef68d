/*
 * Lists the numbered lessons that GamePlayTutorial.begin shows by title, picture and progress;
 * each title is a function, so its words are looked up when shown.
 */
namespace Game;

/// <summary>The steps of the tutorial as the player is told them.</summary>
public sealed record Lesson(int number, string picture, Func<string> title)
{
    /// <summary>
    /// Must equal the highest number, or progress would not end at 100.
    /// </summary>
    public const int count = 7;

    public static readonly Lesson leaveNest = new(1, "die-hero", () => Words.of("Roll and move"));
    public static readonly Lesson capture = new(2, "swords", () => Words.of("Capture a token"));
    public static readonly Lesson win = new(3, "trophy", () => Words.of("Come home"));
    public static readonly Lesson emoji = new(4, "laugh", () => Words.of("Emojis"));
    public static readonly Lesson autoPlay = new(5, "robot", () => Words.of("Auto play"));
    public static readonly Lesson call = new(6, "video", () => Words.of("Video call"));
    public static readonly Lesson chat = new(7, "speech", () => Words.of("Chat"));
}
