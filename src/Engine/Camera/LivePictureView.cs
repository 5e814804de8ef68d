using Avalonia.Controls;
using Avalonia.Media;

namespace Engine;

/// <summary>Follows a <see cref="LivePicture"/>. It is empty before the first picture, and once the camera or the peer is gone.</summary>
public sealed class LivePictureView : Image
{
    static readonly ScaleTransform Mirror = new(-1, 1);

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
        RenderTransform = Picture is { IsMirrored: true } ? Mirror : null;
        InvalidateVisual();
    }
}
