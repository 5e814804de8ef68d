using Avalonia;
using Avalonia.Controls;
using Avalonia.Media;

namespace Kit;

/// <summary>
/// A club: its picture behind the window of its frame, and name, flag and one line below. Drawn at 254 × 300; it may be smaller.
/// A frame without a window lies behind the picture.
/// </summary>
public class ClubCard : ListRow
{
    public static readonly StyledProperty<IImage?> FrameProperty = AvaloniaProperty.Register<ClubCard, IImage?>(nameof(Frame));

    public IImage? Frame
    {
        get => GetValue(FrameProperty);
        set => SetValue(FrameProperty, value);
    }

    protected override void OnPropertyChanged(AvaloniaPropertyChangedEventArgs change)
    {
        base.OnPropertyChanged(change);
        if (change.Property == FrameProperty)
            PseudoClasses.Set(":solid", Frame is SizedPicture { HasSolidMiddle: true });
    }
}
