using System.Runtime.InteropServices;
using Avalonia;
using Avalonia.Controls;
using Avalonia.Media;
using Avalonia.Media.Imaging;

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
            PseudoClasses.Set(":solid", Frame is Bitmap frame && !HasWindow(frame));
    }

    static bool HasWindow(Bitmap frame)
    {
        const int BytesAPixel = 4;
        const int Alpha = 3;
        if (frame.Format?.BitsPerPixel != 8 * BytesAPixel)
            return false;

        byte[] pixel = GC.AllocateArray<byte>(BytesAPixel, pinned: true);
        var middle = new PixelRect(frame.PixelSize.Width / 2, frame.PixelSize.Height / 2, 1, 1);
        frame.CopyPixels(middle, Marshal.UnsafeAddrOfPinnedArrayElement(pixel, 0), BytesAPixel, BytesAPixel);
        return pixel[Alpha] < byte.MaxValue / 2;
    }
}
