namespace Server;

static class GuestNames
{
    const int FirstNumber = 10_000;
    const int EndOfShortNumbers = 999_999;
    const int TriesForEachLength = 4;

    /// <summary>The numbers get a digit longer whenever a few in a row were taken, so they never run out.</summary>
    public static string Unused(Random chance, Func<string, bool> isTaken)
    {
        for (int tries = 0; ; tries++)
        {
            string name = $"Guest{chance.Next(FirstNumber, EndOfShortNumbers)}";
            for (int added = 0; added < tries / TriesForEachLength; added++)
                name += chance.Next(10);
            if (!isTaken(name))
                return name;
        }
    }
}
