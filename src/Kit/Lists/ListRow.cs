using Avalonia;
using Avalonia.Controls;
using Avalonia.Media;

namespace Kit;

/// <summary>A row of a list: place, face or picture, name with flag, a second line, and its content at the far end.</summary>
public class ListRow : Widget
{
    public static readonly StyledProperty<string?> PlaceProperty = AvaloniaProperty.Register<ListRow, string?>(nameof(Place));

    public static readonly StyledProperty<Control?> LeadProperty = AvaloniaProperty.Register<ListRow, Control?>(nameof(Lead));

    public static readonly StyledProperty<IImage?> FlagProperty = AvaloniaProperty.Register<ListRow, IImage?>(nameof(Flag));

    public static readonly StyledProperty<string?> DetailProperty = AvaloniaProperty.Register<ListRow, string?>(nameof(Detail));

    public static readonly StyledProperty<bool> IsOwnProperty = AvaloniaProperty.Register<ListRow, bool>(nameof(IsOwn));

    public string? Place
    {
        get => GetValue(PlaceProperty);
        set => SetValue(PlaceProperty, value);
    }

    /// <summary>Stands before the name: a face as a rule.</summary>
    public Control? Lead
    {
        get => GetValue(LeadProperty);
        set => SetValue(LeadProperty, value);
    }

    public IImage? Flag
    {
        get => GetValue(FlagProperty);
        set => SetValue(FlagProperty, value);
    }

    public string? Detail
    {
        get => GetValue(DetailProperty);
        set => SetValue(DetailProperty, value);
    }

    /// <summary>The row of the player: violet and higher.</summary>
    public bool IsOwn
    {
        get => GetValue(IsOwnProperty);
        set => SetValue(IsOwnProperty, value);
    }
}
