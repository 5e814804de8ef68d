namespace Scenes;

public sealed partial class Testgame
{
    /// <summary>Opens the set-up panel by its key on the home page, and chooses a mode by its shown name.</summary>
    public Testgame SetUp(string kind = "2 Players", string mode = "Classic")
    {
        Tap(kind);
        Pass(.35);
        Tap(mode);
        return this;
    }

    /// <summary>Presses Start and runs until the board scene is up. Returns how many seconds that took.</summary>
    public double StartBoard(string kind = "2 Players", string mode = "Classic")
    {
        SetUp(kind, mode).Tap("Start");
        return PassUntil(() => Scenemanager.onBoard);
    }
}
