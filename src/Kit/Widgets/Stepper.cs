/*
 * Shows a value as text between two keys and reports taps on them, but does no arithmetic itself.
 * A tap raises Lowered or Raised; whoever listens works out the new value and sets Text, CanLower
 * and CanRaise to match. A new Text is then announced, whether a tap or something else led to it.
 */
using Avalonia;
using Avalonia.Controls.Primitives;
using Avalonia.Interactivity;
using Avalonia.VisualTree;
using Engine;

namespace Kit;

/// <summary>A value between a minus and a plus key, such as a bet.</summary>
public class Stepper : Widget
{
    public static readonly StyledProperty<string?> CaptionProperty = AvaloniaProperty.Register<Stepper, string?>(nameof(Caption));

    /// <summary>
    /// True by default, like CanRaise, so the owner has to set them only when the value reaches an
    /// end of its range.
    /// </summary>
    public static readonly StyledProperty<bool> CanLowerProperty = AvaloniaProperty.Register<Stepper, bool>(nameof(CanLower), true);

    public static readonly StyledProperty<bool> CanRaiseProperty = AvaloniaProperty.Register<Stepper, bool>(nameof(CanRaise), true);

    public static readonly StyledProperty<string?> LowerTipProperty = AvaloniaProperty.Register<Stepper, string?>(nameof(LowerTip));

    public static readonly StyledProperty<string?> RaiseTipProperty = AvaloniaProperty.Register<Stepper, string?>(nameof(RaiseTip));

    public Stepper()
    {
        // Both tips get their words on construction, so a stepper has them without its owner
        // setting any.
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
        // The events tell only the direction, with the stepper as sender; the size of the step is
        // up to the listener.
        OnTap(e, "PART_LowerKey", tap => Lowered?.Invoke(this, tap));
        OnTap(e, "PART_RaiseKey", tap => Raised?.Invoke(this, tap));
    }

    /// <summary>Another choice on the page may change the value as well, and a blind player must hear of it.</summary>
    protected override void OnPropertyChanged(AvaloniaPropertyChangedEventArgs change)
    {
        base.OnPropertyChanged(change);
        // Text set while the page is being built, or while the stepper is hidden, stays silent;
        // otherwise opening a page would read out each starting value. Empty text has nothing to
        // say.
        if (change.Property == TextProperty && this.IsAttachedToVisualTree() && IsEffectivelyVisible && !string.IsNullOrEmpty(Text))
            Device.Announcer.Say(Text, this);
    }
}
