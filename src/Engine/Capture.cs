namespace Engine;

public enum CaptureState
{
    Closed,

    /// <summary>Also while the system asks the player for its permission.</summary>
    Opening,
    Open,

    /// <summary>The machine has no such device, or it was unplugged. It is looked for again every few seconds.</summary>
    Missing,

    /// <summary>In the system's own volume control.</summary>
    Muted,

    /// <summary>Another program holds it, or the system does not allow it.</summary>
    Blocked,
}

/// <summary>A microphone or a camera that somebody has opened. Once it is disposed it delivers nothing more.</summary>
public interface ICapture : IDisposable
{
    CaptureState State { get; }
}

public interface IMicrophone
{
    /// <summary>Returns at once. The samples of one <see cref="Wire.Opus"/> packet at a time arrive on another thread.</summary>
    ICapture Open(Action<ReadOnlySpan<short>> heard);
}

public interface ICamera
{
    /// <summary>Returns at once. Twelve JPEG pictures a second arrive on another thread.</summary>
    ICapture Open(CameraFormat format, Action<byte[]> seen);
}

public sealed record CameraFormat(int Width, int Height, int JpegQuality)
{
    public const int PicturesASecond = 12;

    public static CameraFormat Call { get; } = new(320, 240, 55);

    /// <summary>For a call that has dropped once.</summary>
    public static CameraFormat WeakLine { get; } = new(160, 120, 55);

    public static CameraFormat Photo { get; } = new(640, 480, 90);
}

public sealed class MissingDevice : IMicrophone, ICamera, ICapture
{
    public CaptureState State => CaptureState.Missing;

    public ICapture Open(Action<ReadOnlySpan<short>> heard) => this;

    public ICapture Open(CameraFormat format, Action<byte[]> seen) => this;

    public void Dispose() { }
}
