using System.Runtime.InteropServices;
using SDL;

namespace Engine;

/// <summary>A device that the <see cref="SdlThread"/> keeps open until it is disposed. One that won't open is tried again.</summary>
abstract class SdlDevice(SdlThread thread, int retrySeconds) : ICapture
{
    GCHandle _handle;
    bool _isOpen;
    long _nextTry;
    volatile bool _isDisposed;
    volatile CaptureState _state = CaptureState.Opening;

    public CaptureState State
    {
        get => _isDisposed ? CaptureState.Closed : _state;
        protected set => _state = value;
    }

    /// <summary>Whether it has to be looked after many times a second.</summary>
    public virtual bool IsBusy => false;

    public bool HasEnded => _isDisposed && !_isOpen;

    protected static long Milliseconds => Environment.TickCount64;

    protected SdlThread Thread => thread;

    protected bool IsOpen => _isOpen;

    /// <summary>What SDL hands back to a callback, which finds the device by <see cref="Behind"/>.</summary>
    protected nint Handle => GCHandle.ToIntPtr(_handle);

    /// <summary>From any thread.</summary>
    public void Dispose()
    {
        _isDisposed = true;
        thread.WakeUp();
    }

    public abstract bool IsUnpluggedBy(SDL_Event news);

    public void Tend()
    {
        try
        {
            if (_isDisposed)
                Close();
            else if (!_isOpen && Milliseconds >= _nextTry)
                Open();
            else
                Watch();
        }
        catch (Exception fault)
        {
            Log.Fault(fault);
            Close();
        }
    }

    /// <summary>Unless it is disposed, it is opened anew.</summary>
    public void Close()
    {
        if (!_isOpen)
            return;
        _isOpen = false;
        Release();
        _handle.Free();
    }

    protected static T Behind<T>(nint handle) => (T)GCHandle.FromIntPtr(handle).Target!;

    protected abstract bool TryOpen();

    /// <summary>Called again and again, whether it is open or not.</summary>
    protected abstract void Watch();

    protected abstract void Release();

    void Open()
    {
        _nextTry = Milliseconds + retrySeconds * 1000;
        _handle = GCHandle.Alloc(this);
        _isOpen = TryOpen();
        if (_isOpen)
            _nextTry = 0;
        else
            _handle.Free();
    }
}
