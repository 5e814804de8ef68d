namespace Game;

/// <summary>Lets so many things through in a time, which is all that anybody could take in. The rest of a flood is dropped.</summary>
public sealed class Trickle(int most, double seconds)
{
    Countdown window;
    int passed;

    public bool letsThrough()
    {
        if (!window.IsRunning)
        {
            window = Countdown.Of(seconds);
            passed = 0;
        }

        return passed++ < most;
    }
}
