namespace Engine;

/// <summary>What the program has to say outside its window. Never a token, an address with a token or a private message.</summary>
public static class Log
{
    static readonly Queue<string> Unshown = new();
    static readonly HashSet<string> Said = [];

    /// <summary>A step failed and was ended. Tests listen here, so that no fault passes unseen.</summary>
    public static event Action<Exception>? Faulted;

    /// <summary>A new reader has heard nothing yet.</summary>
    public static TextWriter Output
    {
        get;
        set
        {
            field = value;
            lock (Said)
                Said.Clear();
        }
    } = Console.Error;

    public static void Line(string text)
    {
        try
        {
            Output.WriteLine(text);
        }
        catch (IOException)
        {
            // The log goes to a file on a full disk, which is no reason to end the game.
        }
    }

    /// <summary>What a feature tells of its own steps. It is kept with the rest, and a player's terminal is spared it.</summary>
    public static void Note(string text)
    {
        if (Output is LogFile file)
            file.Keep(text);
        else
            Line(text);
    }

    /// <summary>False if it was said before.</summary>
    public static bool Once(string text)
    {
        lock (Said)
        {
            if (!Said.Add(text))
                return false;
        }

        Line(text);
        return true;
    }

    public static void Fault(Exception fault)
    {
        Line($"A step failed and was ended: {fault}");
        Faulted?.Invoke(fault);
    }

    /// <summary>One clear sentence on something that is wrong with this machine, said once. It is kept until the game shows it.</summary>
    public static void Trouble(string sentence)
    {
        if (!Once(sentence))
            return;
        lock (Unshown)
            Unshown.Enqueue(sentence);
    }

    public static string? TakeTrouble()
    {
        lock (Unshown)
            return Unshown.TryDequeue(out string? sentence) ? sentence : null;
    }

    /// <summary>Runs a step; its fault is logged and ends only that step.</summary>
    public static void Guard(Action step)
    {
        try
        {
            step();
        }
        catch (Exception fault)
        {
            Fault(fault);
        }
    }
}
