using Avalonia;
using Avalonia.Controls;

namespace Kit;

/// <summary>Something is won: honour wall, rays, confetti, the thing large, keys below.</summary>
public class Triumph : Widget
{
    public static readonly StyledProperty<string?> TitleProperty = AvaloniaProperty.Register<Triumph, string?>(nameof(Title));

    public static readonly StyledProperty<Control?> KeysProperty = AvaloniaProperty.Register<Triumph, Control?>(nameof(Keys));

    public string? Title
    {
        get => GetValue(TitleProperty);
        set => SetValue(TitleProperty, value);
    }

    /// <summary>Stands at the lower end.</summary>
    public Control? Keys
    {
        get => GetValue(KeysProperty);
        set => SetValue(KeysProperty, value);
    }
}
