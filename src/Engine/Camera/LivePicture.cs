using System.Runtime.InteropServices;
using Avalonia;
using Avalonia.Media.Imaging;
using Avalonia.Platform;
using SkiaSharp;

namespace Engine;

/// <summary>What a camera sees, here or at a peer's. Pictures are decoded where they arrive; a frame only copies the newest.</summary>
public sealed class LivePicture
{
    const double LiveSeconds = 2;
    const double Dpi = 96;

    /// <summary>A camera writes one, or one for each colour. Each goes over the whole picture, and a hundred fit into a small file.</summary>
    const int MostScans = 3;

    static readonly byte[] BeginningOfScan = [0xFF, 0xDA];

    readonly Lock _decoding = new();
    byte[] _pixels = [];
    SKImageInfo _layout;
    WriteableBitmap? _bitmap;
    DateTimeOffset _shownAt;
    DateTimeOffset _countedAt;
    int _countBefore;
    volatile bool _hasNews;

    internal event Action? Changed;

    /// <summary>The player sees themselves as in a mirror. What the camera gives to others is not turned round.</summary>
    public bool IsMirrored { get; init; }

    /// <summary>False before the first picture and when they have stopped coming: time to show a portrait instead.</summary>
    public bool IsLive => _bitmap is not null && (GameLoop.Now - _shownAt).TotalSeconds < LiveSeconds;

    /// <summary>How many pictures have been shown.</summary>
    public int Count { get; private set; }

    /// <summary>How many of them in the last whole second.</summary>
    public int Rate { get; private set; }

    public PixelSize Size => _bitmap?.PixelSize ?? default;

    internal Bitmap? Bitmap => _bitmap;

    /// <summary>From any thread. It may come from another player, so all but a small JPEG picture is ignored.</summary>
    internal unsafe void Put(ReadOnlySpan<byte> jpeg)
    {
        if (jpeg.Count(BeginningOfScan) > MostScans)
            return;
        using var data = SKData.CreateCopy(jpeg);
        using var codec = SKCodec.Create(data);
        if (codec is not { EncodedFormat: SKEncodedImageFormat.Jpeg, Info: var size })
            return;
        if (size.Width > CameraFormat.Photo.Width || size.Height > CameraFormat.Photo.Height)
            return;
        lock (_decoding)
        {
            _layout = new(size.Width, size.Height, SKColorType.Bgra8888, SKAlphaType.Opaque);
            if (_pixels.Length != _layout.BytesSize)
                _pixels = new byte[_layout.BytesSize];
            fixed (byte* pixels = _pixels)
                _hasNews = codec.GetPixels(_layout, (nint)pixels) == SKCodecResult.Success;
        }
    }

    /// <summary>In each frame. It never waits for a picture that is being decoded.</summary>
    internal void Refresh()
    {
        if (IsLive)
            GameLoop.Current.Rest.EndWithin(0);
        if (!_hasNews || !_decoding.TryEnter())
            return;
        try
        {
            _hasNews = false;
            CopyPixels();
        }
        finally
        {
            _decoding.Exit();
        }

        CountPicture();
        _shownAt = GameLoop.Now;
        Changed?.Invoke();
    }

    internal void Clear()
    {
        _hasNews = false;
        if (_bitmap is not null)
            Replace(null);
    }

    void CountPicture()
    {
        Count++;
        double seconds = (GameLoop.Now - _countedAt).TotalSeconds;
        if (seconds < 1)
            return;
        Rate = (int)Math.Round((Count - _countBefore) / seconds);
        _countBefore = Count;
        _countedAt = GameLoop.Now;
    }

    void CopyPixels()
    {
        var size = new PixelSize(_layout.Width, _layout.Height);
        if (_bitmap?.PixelSize != size)
            Replace(new(size, new(Dpi, Dpi), PixelFormat.Bgra8888, AlphaFormat.Opaque));
        using var target = _bitmap!.Lock();
        for (int row = 0; row < size.Height; row++)
            Marshal.Copy(_pixels, row * _layout.RowBytes, target.Address + row * target.RowBytes, _layout.RowBytes);
    }

    void Replace(WriteableBitmap? bitmap)
    {
        using var older = _bitmap;
        _bitmap = bitmap;
        Changed?.Invoke();
    }
}
