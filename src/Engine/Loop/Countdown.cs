namespace Engine;

/// <summary>Time that runs out. It keeps the end as a moment, so it stays true through scenes and sleep. The default is over.</summary>
public readonly record struct Countdown(DateTimeOffset End)
{
    const double Longest = int.MaxValue;

    public double SecondsLeft => Math.Max(0, (End - GameLoop.Now).TotalSeconds);

    /// <summary>As a clock shows it: 1 until the last second is over. The loop doesn't rest beyond the clock's next tick.</summary>
    public int WholeSecondsLeft
    {
        get
        {
            double left = SecondsLeft;
            int shown = (int)Math.Ceiling(left);
            if (shown > 0)
                GameLoop.Current.Rest.EndWithin(left - shown + 1);
            return shown;
        }
    }

    public bool IsRunning => End > GameLoop.Now;

    public static Countdown Of(double seconds) => new(GameLoop.Now.AddSeconds(Math.Clamp(seconds, 0, Longest)));
}
