using Avalonia;
using Avalonia.Styling;

namespace Game;

/// <summary>The look and the letters, for the game's window and for every test.</summary>
public sealed class App : Application
{
    public static AppBuilder builder() => AppBuilder.Configure<App>();

    public override void Initialize()
    {
        Name = "Zozi Nuzo";
        RequestedThemeVariant = ThemeVariant.Light;
        Styles.Add(new KitTheme());
    }
}
