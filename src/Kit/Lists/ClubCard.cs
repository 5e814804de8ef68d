using Avalonia;
using Avalonia.Media;

namespace Kit;

/// <summary>
/// A club: its picture behind the window of its frame, and name, flag and one line below. Drawn at 254 × 300; it may be smaller.
/// </summary>
public class ClubCard : ListRow
{
    public static readonly StyledProperty<IImage?> FrameProperty = AvaloniaProperty.Register<ClubCard, IImage?>(nameof(Frame));

    public IImage? Frame
    {
        get => GetValue(FrameProperty);
        set => SetValue(FrameProperty, value);
    }
}
