using Engine;

namespace Kit;

/// <summary>The one component that moves all widgets. It lives for the run, so that no motion is left half done by a new scene.</summary>
sealed class Frames : Component
{
    static (GameLoop Loop, Frames Frames)? _current;

    readonly List<Func<double, bool>> _steps = [];

    public static Frames OfRun
    {
        get
        {
            if (_current is not { Frames.IsAlive: true } current || current.Loop != GameLoop.Current)
            {
                current = (GameLoop.Current, GameLoop.AddForRun(new Frames()));
                _current = current;
            }

            return current.Frames;
        }
    }

    /// <summary>Calls <paramref name="step"/> in each frame with the seconds gone by, until it says false or fails.</summary>
    public static void Each(Func<double, bool> step)
    {
        OfRun._steps.Add(step);
        GameLoop.Current.Rest.Break();
    }

    protected override void Update(float seconds)
    {
        int at = 0;
        for (int left = _steps.Count; left > 0; left--)
        {
            if (GoesOn(_steps[at], seconds))
                at++;
            else
                _steps.RemoveAt(at);
        }
    }

    static bool GoesOn(Func<double, bool> step, double seconds)
    {
        try
        {
            return step(seconds);
        }
        catch (Exception fault)
        {
            Log.Fault(fault);
            return false;
        }
    }
}
