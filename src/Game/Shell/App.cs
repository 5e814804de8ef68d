using Avalonia;
using Avalonia.Rendering.Composition;
using Avalonia.Styling;
using SkiaSharp;

namespace Game;

/// <summary>The look and the letters, for the game's window and for every test.</summary>
public sealed class App : Application
{
    public static AppBuilder builder() => AppBuilder.Configure<App>()
        .With(KitTheme.Fonts)
        // Without regions, two small motions far apart have all that lies between them drawn anew in each frame.
        .With(new CompositionOptions { UseRegionDirtyRectClipping = true });

    public override void Initialize()
    {
        // Only when asked does Skia use the processor's wider instructions; they halve the time of gradients and turned pictures.
        SKGraphics.Init();
        Name = "Zozi Nuzo";
        RequestedThemeVariant = ThemeVariant.Light;
        KitWords.Say = (control, property, english) => control.say(property, () => Words.of(english));
        Widget.AnyKeyTapped = () => Sounds.sounds.playButtonClickSound();
        Adstep.explainSigns();
        Rewardkind.nameCurrencies();
        Art.Prepare("hero");
        Styles.Add(new KitTheme());
    }
}
