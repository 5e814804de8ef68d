using Avalonia;
using Avalonia.Controls;

namespace Kit;

/// <summary>A card at the upper edge with a face and two keys: a friend is online, a challenge, a request.</summary>
public class Banner : Asking
{
    public static readonly StyledProperty<Control?> LeadProperty = AvaloniaProperty.Register<Banner, Control?>(nameof(Lead));

    /// <summary>Stands before the words: a face as a rule.</summary>
    public Control? Lead
    {
        get => GetValue(LeadProperty);
        set => SetValue(LeadProperty, value);
    }
}
