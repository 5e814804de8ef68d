namespace Game;

/// <summary>The way of a wheel from one push until it rests. Drag slows it from the start, and soon a brake does too.</summary>
public sealed class Wheelspin
{
    const double step = 1.0 / 120;
    const double leastForce = 1000;
    const double mostForce = 1300;
    const double leastDrag = .5;
    const double mostDrag = .7;

    /// <summary>The wheel's lightness: degrees a second for each unit of force.</summary>
    const double speedPerForce = 1.25;

    const double secondsUntilBrake = .7;
    const double brake = 300;
    const double restingSpeed = 1.5;
    const double fieldDegrees = 360.0 / Wheel.Fields;

    /// <summary>The pointer's spring leaves no spoke this near, so that nobody can doubt the field.</summary>
    const double clearOfSpoke = 10;

    readonly List<double> angles;

    public Wheelspin(double from, double spinForce, double drag)
    {
        angles = [from];
        for (double speed = spinForce * speedPerForce; speed > restingSpeed;)
        {
            angles.Add(angles[^1] + speed * step);
            speed /= 1 + drag * step;
            if (seconds > secondsUntilBrake)
                speed -= brake * step;
        }
    }

    public double seconds => (angles.Count - 1) * step;

    public double stop => angles[^1];

    public int sector => (int)(stop / fieldDegrees) % Wheel.Fields;

    /// <summary>Where the pointer nudges it after the stop: always within the same field.</summary>
    public double rest => stop - stop % fieldDegrees + Math.Clamp(stop % fieldDegrees, clearOfSpoke, fieldDegrees - clearOfSpoke);

    public static Wheelspin tapToSpin(double from, Random chance) => new(
        from, double.Lerp(leastForce, mostForce, chance.NextDouble()), double.Lerp(leastDrag, mostDrag, chance.NextDouble()));

    /// <param name="part">Of the whole time, 0 to 1.</param>
    public double angleAt(double part)
    {
        double place = part * (angles.Count - 1);
        int before = Math.Min((int)place, angles.Count - 2);
        return double.Lerp(angles[before], angles[before + 1], place - before);
    }
}
