namespace Scenes;

/// <summary>A microphone or a camera that delivers by the test's clock, and knows whether anybody holds it open.</summary>
public abstract class TestDevice(TimeProvider time)
{
    int _captures;

    public bool IsOpen => _captures > 0;

    /// <summary>Set it to missing or blocked for a machine on which the device does not work.</summary>
    public CaptureState State { get; set; } = CaptureState.Open;

    protected ICapture Open(TimeSpan interval, Action deliver)
    {
        _captures++;
        return new Capture(this, time.CreateTimer(_ => DeliverIfWorking(), null, interval, interval));

        void DeliverIfWorking()
        {
            if (State == CaptureState.Open)
                deliver();
        }
    }

    sealed class Capture(TestDevice device, ITimer timer) : ICapture
    {
        bool _isClosed;

        public CaptureState State => _isClosed ? CaptureState.Closed : device.State;

        public void Dispose()
        {
            if (!_isClosed)
                device._captures--;
            _isClosed = true;
            timer.Dispose();
        }
    }
}
