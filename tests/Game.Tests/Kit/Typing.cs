using Avalonia;
using Avalonia.Controls;
using Avalonia.Headless;
using Avalonia.Input;
using Avalonia.Input.Platform;

namespace Game.Tests;

static class Typing
{
    /// <summary>Small letters and blanks, to whatever has the keyboard. A blank that was taken as a key becomes no text.</summary>
    public static void TypeOn(this Testgame game, string words)
    {
        foreach (char letter in words)
        {
            game.Press(letter == ' ' ? PhysicalKey.Space : PhysicalKey.A + (letter - 'a'));
            if (letter != ' ' || game.Window.FocusManager.GetFocusedElement() is TextBox)
                game.Act(() => game.Window.KeyTextInput($"{letter}"));
        }
    }

    /// <summary>With the mouse, on the key or the text of this name.</summary>
    public static void ClickOn(this Testgame game, string name) =>
        game.ClickOn(game.Usable().Where(key => key.GetName().Contains(name)).MinBy(key => key.GetName().Length)!.Owner);

    public static void ClickOn(this Testgame game, Control place)
    {
        game.Names();
        game.ClickAt(place.TranslatePoint(new Rect(place.Bounds.Size).Center, game.Window)!.Value);
    }

    public static void ClickAt(this Testgame game, Point place)
    {
        game.Act(() =>
        {
            game.Window.MouseMove(place);
            game.Window.MouseDown(place, MouseButton.Left);
            game.Window.MouseUp(place, MouseButton.Left);
        });
    }

    /// <summary>From another program.</summary>
    public static void Paste(this Testgame game, string text)
    {
        game.Act(() => game.Window.Clipboard!.SetTextAsync(text));
        game.Act(() => game.Window.KeyPressQwerty(PhysicalKey.V, RawInputModifiers.Control));
    }
}
