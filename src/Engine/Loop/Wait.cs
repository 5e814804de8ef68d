using System.Runtime.CompilerServices;
using System.Runtime.ExceptionServices;

namespace Engine;

/// <summary>What a routine awaits between two steps. It counts the frame loop's time, and begins to when it is awaited.</summary>
public sealed class Wait(Component owner, Func<double, bool> isOverAfter) : INotifyCompletion
{
    /// <summary>Twenty frames of 0.05 s are a second, whatever rounding says.</summary>
    const double Rounding = 1e-5;

    Routine? _routine;
    Action? _next;
    ExceptionDispatchInfo? _fault;
    double _passed = Rounding;

    public bool IsCompleted { get; init; }

    /// <summary>The loop doesn't rest beyond this many seconds from the wait's beginning.</summary>
    internal double DueAfter { get; init; } = double.PositiveInfinity;

    internal bool HasEnded { get; private set; }

    public Wait GetAwaiter() => this;

    public void GetResult() => _fault?.Throw();

    public void OnCompleted(Action continuation)
    {
        _routine = SynchronizationContext.Current as Routine;
        _next = continuation;
        owner.Loop.Watch(this);
    }

    internal void Step(float seconds)
    {
        HasEnded = !owner.IsAlive || _routine is { IsRunning: false };
        if (HasEnded)
            return;
        if (!IsOver(seconds))
        {
            owner.Loop.Rest.EndWithin(DueAfter - _passed);
            return;
        }

        // What the routine changes now is seen by the components in the next frame.
        HasEnded = true;
        owner.Loop.Rest.EndWithin(0);
        if (_routine is null)
            Log.Guard(_next!);
        else
            _routine.Wake(_next!);
    }

    bool IsOver(float seconds)
    {
        try
        {
            return isOverAfter(_passed += seconds);
        }
        catch (Exception fault)
        {
            _fault = ExceptionDispatchInfo.Capture(fault);
            return true;
        }
    }
}
