using Avalonia;
using Avalonia.Controls;
using Avalonia.Controls.Primitives;
using Avalonia.Interactivity;
using Avalonia.Media;
using Engine;

namespace Kit;

/// <summary>What most widgets have: a picture, words, and keys in their template that tell of a tap.</summary>
public abstract class Widget : ContentControl
{
    public static readonly StyledProperty<IImage?> PictureProperty = Shows.PictureProperty.AddOwner<Widget>();

    public static readonly StyledProperty<string?> TextProperty = AvaloniaProperty.Register<Widget, string?>(nameof(Text));

    public IImage? Picture
    {
        get => GetValue(PictureProperty);
        set => SetValue(PictureProperty, value);
    }

    public string? Text
    {
        get => GetValue(TextProperty);
        set => SetValue(TextProperty, value);
    }

    /// <summary>Hears of each tap on a key within a widget: the game makes its click here.</summary>
    public static Action? AnyKeyTapped { get; set; }

    /// <summary>Calls <paramref name="tapped"/> for each tap on a key of the template.</summary>
    protected internal static void OnTap(TemplateAppliedEventArgs template, string key, Action<RoutedEventArgs> tapped)
    {
        template.NameScope.Find<Button>(key)?.Click += (_, tap) => Log.Guard(() =>
        {
            AnyKeyTapped?.Invoke();
            tapped(tap);
        });
    }
}
