using Avalonia;
using Avalonia.Controls.Primitives;
using Avalonia.Interactivity;

namespace Kit;

/// <summary>A place at the microphones: its content is the face of who sits there; without one it is free or locked.</summary>
public class VoiceSeat : Widget
{
    public static readonly StyledProperty<bool> IsTalkingProperty = AvaloniaProperty.Register<VoiceSeat, bool>(nameof(IsTalking));

    public static readonly StyledProperty<bool> IsMutedProperty = AvaloniaProperty.Register<VoiceSeat, bool>(nameof(IsMuted));

    public static readonly StyledProperty<bool> IsLockedProperty = AvaloniaProperty.Register<VoiceSeat, bool>(nameof(IsLocked));

    public event EventHandler<RoutedEventArgs>? Click;

    public bool IsTalking
    {
        get => GetValue(IsTalkingProperty);
        set => SetValue(IsTalkingProperty, value);
    }

    public bool IsMuted
    {
        get => GetValue(IsMutedProperty);
        set => SetValue(IsMutedProperty, value);
    }

    public bool IsLocked
    {
        get => GetValue(IsLockedProperty);
        set => SetValue(IsLockedProperty, value);
    }

    protected override void OnApplyTemplate(TemplateAppliedEventArgs e)
    {
        base.OnApplyTemplate(e);
        OnTap(e, "PART_Key", tap => Click?.Invoke(this, tap));
    }
}
