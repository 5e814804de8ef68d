namespace Game;

/// <summary>After the computer has slept, the room is asked for again: much may have happened in it.</summary>
public sealed class Clubpausestatehandler : Clubpart<Clubpausestatehandler>
{
    const double secondsToWake = 1;

    protected override void Resumed() => Run(async () =>
    {
        await Seconds(secondsToWake);
        await Until(() => line.isAuthenticated);
        Clubentry.instance.resume();
    });
}
