using Avalonia;
using Avalonia.Controls;
using Avalonia.Controls.Primitives;
using Avalonia.Interactivity;

namespace Kit;

/// <summary>The amount of a currency: its picture over the near end, a plus over the far one.</summary>
public class Purse : Widget
{
    public static readonly StyledProperty<string?> PlusTipProperty = AvaloniaProperty.Register<Purse, string?>(nameof(PlusTip));

    /// <summary>The plus was tapped.</summary>
    public event EventHandler<RoutedEventArgs>? Click;

    /// <summary>Name of the plus key. Without one the purse has no plus.</summary>
    public string? PlusTip
    {
        get => GetValue(PlusTipProperty);
        set => SetValue(PlusTipProperty, value);
    }

    protected override void OnApplyTemplate(TemplateAppliedEventArgs e)
    {
        base.OnApplyTemplate(e);
        OnTap(e, "PART_PlusKey", tap => Click?.Invoke(this, tap));

        // By keyboard nothing else of it can be reached.
        e.NameScope.Find<Key>("PART_PlusKey")?.Explain(() => Text);
    }
}
