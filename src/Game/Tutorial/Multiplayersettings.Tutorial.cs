namespace Game;

// The way from the tutorial into a first game.
public sealed partial class Multiplayersettings
{
    /// <summary>The first game is to be offered.</summary>
    public bool startGameAfterFirtTutorial;

    /// <summary>Who only looks the tutorial up again is not led into a game afterwards.</summary>
    public bool tutorialLoadedFromSettings;
}
