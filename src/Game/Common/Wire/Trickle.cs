namespace Game;

/// <summary>Lets so many things through in a time, which is all that anybody could take in. The rest of a flood is dropped.</summary>
public sealed class Trickle(int most, double seconds)
{
    Countdown window;
    int passed;

    public bool isUsedUp => window.IsRunning && passed >= most;

    /// <summary>For what the player says to others. A server passes on no more than this, and what is shown here is to be seen by all.</summary>
    public static Trickle ofOwnWords() => new(most: 5, seconds: 5);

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
