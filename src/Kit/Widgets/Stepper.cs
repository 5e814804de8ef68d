using Avalonia;
using Avalonia.Controls.Primitives;
using Avalonia.Interactivity;
using Engine;

namespace Kit;

/// <summary>A value between a minus and a plus key, such as a bet.</summary>
public class Stepper : Widget
{
    public static readonly StyledProperty<string?> CaptionProperty = AvaloniaProperty.Register<Stepper, string?>(nameof(Caption));

    public static readonly StyledProperty<bool> CanLowerProperty = AvaloniaProperty.Register<Stepper, bool>(nameof(CanLower), true);

    public static readonly StyledProperty<bool> CanRaiseProperty = AvaloniaProperty.Register<Stepper, bool>(nameof(CanRaise), true);

    public static readonly StyledProperty<string?> LowerTipProperty = AvaloniaProperty.Register<Stepper, string?>(nameof(LowerTip));

    public static readonly StyledProperty<string?> RaiseTipProperty = AvaloniaProperty.Register<Stepper, string?>(nameof(RaiseTip));

    public Stepper()
    {
        KitWords.Say(this, LowerTipProperty, KitWords.Less);
        KitWords.Say(this, RaiseTipProperty, KitWords.More);
    }

    public event EventHandler<RoutedEventArgs>? Lowered;

    public event EventHandler<RoutedEventArgs>? Raised;

    public string? Caption
    {
        get => GetValue(CaptionProperty);
        set => SetValue(CaptionProperty, value);
    }

    public bool CanLower
    {
        get => GetValue(CanLowerProperty);
        set => SetValue(CanLowerProperty, value);
    }

    public bool CanRaise
    {
        get => GetValue(CanRaiseProperty);
        set => SetValue(CanRaiseProperty, value);
    }

    public string? LowerTip
    {
        get => GetValue(LowerTipProperty);
        set => SetValue(LowerTipProperty, value);
    }

    public string? RaiseTip
    {
        get => GetValue(RaiseTipProperty);
        set => SetValue(RaiseTipProperty, value);
    }

    protected override void OnApplyTemplate(TemplateAppliedEventArgs e)
    {
        base.OnApplyTemplate(e);
        OnTap(e, "PART_LowerKey", tap => Step(Lowered, tap));
        OnTap(e, "PART_RaiseKey", tap => Step(Raised, tap));
    }

    void Step(EventHandler<RoutedEventArgs>? step, RoutedEventArgs tap)
    {
        step?.Invoke(this, tap);
        if (!string.IsNullOrEmpty(Text))
            Device.Announcer.Say(Text, this);
    }
}
