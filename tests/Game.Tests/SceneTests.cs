namespace Game.Tests;

public class SceneTests
{
    public static TheoryData<string> All => [.. Gallery.Names];

    /// <summary>A scene fails when it can't reach its state, a picture is missing or any step logs a fault.</summary>
    [AvaloniaTheory]
    [MemberData(nameof(All))]
    public void Is_reached_and_drawn_in_both_languages(string scene)
    {
        foreach (var language in Enum.GetValues<Language>())
            Drawing.Draw(scene, language);
    }
}
