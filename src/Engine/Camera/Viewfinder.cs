namespace Engine;

/// <summary>The camera, for taking a photo. It is open exactly as long as this component lives.</summary>
public sealed class Viewfinder : Component
{
    ICapture? _camera;
    volatile byte[]? _newest;

    public LivePicture Picture { get; } = new() { IsMirrored = true };

    public CaptureState State => _camera?.State ?? CaptureState.Closed;

    /// <summary>What the camera sees now, as a JPEG file; null while it sees nothing.</summary>
    public byte[]? TakePhoto() => State == CaptureState.Open ? _newest : null;

    protected override void Created() => _camera = Device.Camera.Open(CameraFormat.Photo, jpeg =>
    {
        _newest = jpeg;
        Picture.Put(jpeg);
    });

    protected override void Update(float seconds) => Picture.Refresh();

    protected override void Destroyed()
    {
        _camera?.Dispose();
        Picture.Clear();
    }
}
