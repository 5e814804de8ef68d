using Avalonia.Input;

namespace Game.Tests;

static class Codes
{
    /// <summary>From home, by the keyboard alone once the panel is open.</summary>
    public static void EnterCode(this Testgame game, string kind, string code)
    {
        game.SetUp(kind).Tap("with a code");
        game.Window.UpdateLayout();
        game.Pass(.4);
        Assert.True(game.Find<Field>().IsFocused);
        game.Type(kind == "Private" ? "Game code" : "Team code", code);
        game.Press(PhysicalKey.Enter);
    }
}
