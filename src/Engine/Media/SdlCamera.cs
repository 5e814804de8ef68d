using SDL;
using SkiaSharp;
using static SDL.SDL3;

namespace Engine;

sealed unsafe class SdlCamera(MediaThread thread, CameraFormat format, Action<byte[]> seen) : MediaDevice(thread)
{
    const int AskedPicturesASecond = 15;
    const int MillisecondsAPicture = 1000 / CameraFormat.PicturesASecond;

    /// <summary>Not every system tells that a camera was unplugged. One that has just been opened may take longer.</summary>
    const int LongestGap = 2000;
    const int LongestWarmUp = 8000;

    SDL_Camera* _camera;
    long _nextPicture;
    long _goneAt;

    public override bool IsBusy => IsOpen;

    public override bool IsUnpluggedBy(SDL_Event news) =>
        IsOpen && news.Type == SDL_EventType.SDL_EVENT_CAMERA_DEVICE_REMOVED && news.cdevice.which == SDL_GetCameraID(_camera);

    protected override bool TryOpen()
    {
        Thread.LoadSdl();
        if (!SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_CAMERA))
        {
            State = CaptureState.Missing;
            return false;
        }

        State = OpenFirst();
        _goneAt = Milliseconds + LongestWarmUp;
        if (_camera is null)
            SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_CAMERA);
        return _camera is not null;
    }

    protected override void Watch()
    {
        if (!IsOpen)
            return;
        var permission = SDL_GetCameraPermissionState(_camera);
        if (permission == SDL_CameraPermissionState.SDL_CAMERA_PERMISSION_STATE_DENIED)
            State = CaptureState.Blocked;
        if (permission != SDL_CameraPermissionState.SDL_CAMERA_PERMISSION_STATE_APPROVED)
        {
            _goneAt = Milliseconds + LongestWarmUp;
            return;
        }

        TakePictures();
        if (Milliseconds > _goneAt)
            Close();
    }

    protected override void Release()
    {
        SDL_CloseCamera(_camera);
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_CAMERA);
        _camera = null;
    }

    /// <summary>SDL scales and converts whatever the camera delivers.</summary>
    CaptureState OpenFirst()
    {
        using var cameras = SDL_GetCameras();
        if (cameras is not { Count: > 0 })
            return CaptureState.Missing;
        var wish = new SDL_CameraSpec
        {
            format = SDL_PixelFormat.SDL_PIXELFORMAT_ARGB8888,
            width = format.Width,
            height = format.Height,
            framerate_numerator = AskedPicturesASecond,
            framerate_denominator = 1,
        };
        _camera = SDL_OpenCamera(cameras[0], &wish);
        return _camera is null ? CaptureState.Blocked : CaptureState.Opening;
    }

    /// <summary>A camera may deliver more than was asked for: the clock picks.</summary>
    void TakePictures()
    {
        SDL_Surface* surface;
        while ((surface = SDL_AcquireCameraFrame(_camera, null)) is not null)
        {
            long now = Milliseconds;
            byte[]? jpeg = now >= _nextPicture ? Encode(surface) : null;
            SDL_ReleaseCameraFrame(_camera, surface);
            _goneAt = now + LongestGap;
            State = CaptureState.Open;
            if (jpeg is null || State == CaptureState.Closed)
                continue;
            _nextPicture = Math.Max(_nextPicture + MillisecondsAPicture, now);
            seen(jpeg);
        }
    }

    byte[]? Encode(SDL_Surface* surface)
    {
        var layout = new SKImageInfo(surface->w, surface->h, SKColorType.Bgra8888, SKAlphaType.Opaque);
        using var pixels = new SKPixmap(layout, surface->pixels, surface->pitch);
        using var jpeg = pixels.Encode(SKEncodedImageFormat.Jpeg, format.JpegQuality);
        return jpeg?.ToArray();
    }
}
