namespace Engine;

/// <summary>What the program has to say outside its window. Never a token, an address with a token or a private message.</summary>
public static class Log
{
    static readonly Queue<string> Unshown = new();

    /// <summary>A step failed and was ended. Tests listen here, so that no fault passes unseen.</summary>
    public static event Action<Exception>? Faulted;

    public static TextWriter Output { get; set; } = Console.Error;

    public static void Line(string text) => Output.WriteLine(text);

    public static void Fault(Exception fault)
    {
        Line($"A step failed and was ended: {fault}");
        Faulted?.Invoke(fault);
    }

    /// <summary>One clear sentence on something that is wrong with this machine. It is kept until the game shows it.</summary>
    public static void Trouble(string sentence)
    {
        Line(sentence);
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
