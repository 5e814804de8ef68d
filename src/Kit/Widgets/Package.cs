/*
 * Offers something for sale: the template shows the values held here, and a tap on its price key
 * goes out as Click. Text and price are also joined into one phrase for Shows.SetWords whenever
 * either changes.
 */
using Avalonia;
using Avalonia.Controls.Primitives;
using Avalonia.Interactivity;

namespace Kit;

/// <summary>Something to buy: picture, amount and the key with its price.</summary>
public class Package : Widget
{
    public static readonly StyledProperty<string?> PriceProperty = AvaloniaProperty.Register<Package, string?>(nameof(Price));

    public static readonly StyledProperty<string?> LabelProperty = AvaloniaProperty.Register<Package, string?>(nameof(Label));

    public static readonly StyledProperty<Tone> LabelToneProperty = AvaloniaProperty.Register<Package, Tone>(nameof(LabelTone), Tone.Gold);

    /// <summary>
    /// Key's own property with a further owner, not a second one of the same name, so code that
    /// compares a change with Key.IsBusyProperty matches here too.
    /// </summary>
    public static readonly StyledProperty<bool> IsBusyProperty = Key.IsBusyProperty.AddOwner<Package>();

    /// <summary>The key with the price was tapped.</summary>
    public event EventHandler<RoutedEventArgs>? Click;

    public string? Price
    {
        get => GetValue(PriceProperty);
        set => SetValue(PriceProperty, value);
    }

    /// <summary>Words on the upper edge, such as "Best value"; they bring a coloured rim.</summary>
    public string? Label
    {
        get => GetValue(LabelProperty);
        set => SetValue(LabelProperty, value);
    }

    public Tone LabelTone
    {
        get => GetValue(LabelToneProperty);
        set => SetValue(LabelToneProperty, value);
    }

    public bool IsBusy
    {
        get => GetValue(IsBusyProperty);
        set => SetValue(IsBusyProperty, value);
    }

    protected override void OnApplyTemplate(TemplateAppliedEventArgs e)
    {
        base.OnApplyTemplate(e);
        // The package becomes the sender in place of the inner key, so a handler shared by several
        // packages can tell which was tapped.
        OnTap(e, "PART_PriceKey", tap => Click?.Invoke(this, tap));
    }

    protected override void OnPropertyChanged(AvaloniaPropertyChangedEventArgs change)
    {
        base.OnPropertyChanged(change);
        // Both values are read afresh, so the order of setting them doesn't matter: "500" and then
        // "2.99" ends as "500, 2.99".
        if (change.Property == TextProperty || change.Property == PriceProperty)
            Shows.SetWords(this, $"{Text}, {Price}");
    }
}
