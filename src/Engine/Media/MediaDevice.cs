using SDL;

namespace Engine;

/// <summary>A device that the <see cref="MediaThread"/> keeps open as long as it is wanted. One that won't open is tried again.</summary>
abstract class MediaDevice(MediaThread thread) : ICapture
{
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

    protected MediaThread Thread => thread;

    protected bool IsOpen => _isOpen;

    protected virtual bool IsWanted => true;

    protected virtual int RetrySeconds => 5;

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
            if (_isDisposed || !IsWanted)
                Close();
            else if (!_isOpen && Milliseconds >= _nextTry)
                Open();
            Watch();
        }
        catch (Exception fault)
        {
            Log.Fault(fault);
            Close();
        }
    }

    /// <summary>While it is wanted, it is opened anew.</summary>
    public void Close()
    {
        if (!_isOpen)
            return;
        _isOpen = false;
        Release();
    }

    protected abstract bool TryOpen();

    /// <summary>Called again and again, whether it is open or not.</summary>
    protected abstract void Watch();

    protected abstract void Release();

    void Open()
    {
        _isOpen = TryOpen();
        _nextTry = _isOpen ? 0 : Milliseconds + 1000 * RetrySeconds;
    }
}
