using Avalonia;
using Avalonia.Styling;

namespace Game;

/// <summary>The look and the letters, for the game's window and for every test.</summary>
public sealed class App : Application
{
    public static AppBuilder builder() => AppBuilder.Configure<App>().With(KitTheme.Fonts);

    public override void Initialize()
    {
        Name = "Zozi Nuzo";
        RequestedThemeVariant = ThemeVariant.Light;
        KitWords.Say = (control, property, english) => control.say(property, () => Words.of(english));
        Widget.AnyKeyTapped = () => Sounds.sounds.playButtonClickSound();
        Styles.Add(new KitTheme());
    }
}
