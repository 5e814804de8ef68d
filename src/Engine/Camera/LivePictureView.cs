using Avalonia.Controls;

namespace Engine;

/// <summary>Follows a <see cref="LivePicture"/>. It is empty before the first picture, and once the camera or the peer is gone.</summary>
public sealed class LivePictureView : Image
{
    public LivePicture? Picture
    {
        get;
        set
        {
            field?.Changed -= Follow;
            field = value;
            field?.Changed += Follow;
            Follow();
        }
    }

    void Follow()
    {
        Source = Picture?.Bitmap;
        InvalidateVisual();
    }
}
