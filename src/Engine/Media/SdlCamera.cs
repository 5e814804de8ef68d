/*
 * Captures pictures from the first camera that SDL lists and hands them to seen as JPEG bytes.
 * TryOpen goes through the drivers until one yields a camera. Watch must then be called
 * repeatedly: it waits for permission, drains the frames that have arrived and closes the camera
 * once the deadline in _goneAt has passed. SDL's camera subsystem stays started only while _camera
 * is set, so each failed way to open quits it again, and Release does so after closing.
 */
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

    const string PipeWire = "pipewire";

    /// <summary>PipeWire names its cameras a moment after it was asked.</summary>
    const int PipeWirePatience = 1000;
    const int LookAgain = 50;

    /// <summary>By itself SDL asks PipeWire only where the other way doesn't exist, and some cameras only PipeWire offers.</summary>
    static readonly string?[] Drivers = OperatingSystem.IsLinux() ? ["v4l2", PipeWire] : [null];

    SDL_Camera* _camera;
    long _nextPicture;
    /// <summary>
    /// The deadline on the Milliseconds clock after which Watch closes the camera. Opening, waiting
    /// for permission and each frame push it forward.
    /// </summary>
    long _goneAt;

    public override bool IsBusy => IsOpen;

    public override bool IsUnpluggedBy(SDL_Event news) =>
        IsOpen && news.Type == SDL_EventType.SDL_EVENT_CAMERA_DEVICE_REMOVED && news.cdevice.which == SDL_GetCameraID(_camera);

    protected override bool TryOpen()
    {
        Thread.LoadSdl();
        bool isThere = false;
        for (int way = 0; way < Drivers.Length && _camera is null; way++)
        {
            if (HasCameraBy(Drivers[way]))
            {
                isThere = true;
                OpenFirst();
            }
        }

        // A camera that was listed but did not open counts as Blocked; Missing means that no
        // driver listed one.
        State = _camera is not null ? CaptureState.Opening : isThere ? CaptureState.Blocked : CaptureState.Missing;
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
            // The deadline moves along while permission is not given, so the warm-up of 8 seconds
            // only starts to run out after approval.
            _goneAt = Milliseconds + LongestWarmUp;
            return;
        }

        // Frames are taken before the deadline is checked, so that those that waited through a
        // long gap between two calls still extend it.
        TakePictures();
        if (Milliseconds > _goneAt)
            Close();
    }

    protected override void Release()
    {
        SDL_CloseCamera(_camera);
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_CAMERA);
        // TryOpen looks for a camera only while this is null, so opening again depends on it.
        _camera = null;
    }

    /// <summary>If so, SDL stays ready for cameras.</summary>
    static bool HasCameraBy(string? driver)
    {
        // The hint must be set before the subsystem starts, because SDL chooses its driver then.
        // Null leaves the choice to SDL.
        SDL_SetHint(SDL_HINT_CAMERA_DRIVER, driver);
        if (!SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_CAMERA))
            return false;
        // PipeWire gets up to 20 waits of 50 ms, which block the calling thread for about a second
        // at worst. Other drivers start with a patience of 0 and are not waited for.
        for (int patience = driver == PipeWire ? PipeWirePatience : 0; CountCameras() == 0 && patience > 0; patience -= LookAgain)
            System.Threading.Thread.Sleep(LookAgain);
        if (CountCameras() > 0)
            return true;
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_CAMERA);
        return false;
    }

    static int CountCameras()
    {
        using var cameras = SDL_GetCameras();
        return cameras?.Count ?? 0;
    }

    /// <summary>SDL scales and converts whatever the camera delivers.</summary>
    void OpenFirst()
    {
        using var cameras = SDL_GetCameras();
        var wish = new SDL_CameraSpec
        {
            format = SDL_PixelFormat.SDL_PIXELFORMAT_ARGB8888,
            width = format.Width,
            height = format.Height,
            framerate_numerator = AskedPicturesASecond,
            framerate_denominator = 1,
        };
        _camera = SDL_OpenCamera(cameras![0], &wish);
        _goneAt = Milliseconds + LongestWarmUp;
        if (_camera is null)
            SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_CAMERA);
    }

    /// <summary>A camera may deliver more than was asked for: the clock picks.</summary>
    void TakePictures()
    {
        SDL_Surface* surface;
        while ((surface = SDL_AcquireCameraFrame(_camera, null)) is not null)
        {
            long now = Milliseconds;
            // A frame that comes too early is released without the cost of encoding. Encoding has
            // to come before the release, since the pixels belong to SDL afterwards.
            byte[]? jpeg = now >= _nextPicture ? Encode(surface) : null;
            SDL_ReleaseCameraFrame(_camera, surface);
            _goneAt = now + LongestGap;
            State = CaptureState.Open;
            if (jpeg is null || State == CaptureState.Closed)
                continue;
            // Counting from the planned time keeps the average rate, and Max stops a burst after a
            // gap. If the interval were 100 ms, a picture due at 1000 and taken at 1030 would put
            // the next at 1100; taken at 1500, it would put it at 1500.
            _nextPicture = Math.Max(_nextPicture + MillisecondsAPicture, now);
            seen(jpeg);
        }
    }

    byte[]? Encode(SDL_Surface* surface)
    {
        // ARGB8888 names the order within a 32-bit number, which lies in little-endian memory as
        // B, G, R, A.
        var layout = new SKImageInfo(surface->w, surface->h, SKColorType.Bgra8888, SKAlphaType.Opaque);
        using var pixels = new SKPixmap(layout, surface->pixels, surface->pitch);
        using var jpeg = pixels.Encode(SKEncodedImageFormat.Jpeg, format.JpegQuality);
        return jpeg?.ToArray();
    }
}
