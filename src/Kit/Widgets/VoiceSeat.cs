using Avalonia;
using Avalonia.Controls.Primitives;
using Avalonia.Interactivity;

namespace Kit;

/// <summary>A place at the microphones: its content is the face of who sits there; without one it is free.</summary>
public class VoiceSeat : Widget
{
    public static readonly StyledProperty<bool> IsTalkingProperty = AvaloniaProperty.Register<VoiceSeat, bool>(nameof(IsTalking));

    public static readonly StyledProperty<bool> IsMutedProperty = AvaloniaProperty.Register<VoiceSeat, bool>(nameof(IsMuted));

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

    protected override void OnApplyTemplate(TemplateAppliedEventArgs e)
    {
        base.OnApplyTemplate(e);
        OnTap(e, "PART_Key", tap => Click?.Invoke(this, tap));
    }
}
