using System.Globalization;
using System.Text;

namespace Engine;

/// <summary>
/// For <see cref="Log.Output"/>: passes each line on, and keeps it with its time in the folder, where a player finds it. Both are done
/// beside the program: a file can be held, and Windows stops whoever writes to a console while text is selected there.
/// </summary>
public sealed class LogFile(DataFolder files, TimeProvider time, TextWriter console) : TextWriter
{
    const string FileName = "zozi.log";

    static readonly TimeSpan TimeToEnd = TimeSpan.FromSeconds(3);

    readonly Lock _order = new();
    Task _keeping = Task.CompletedTask;
    Task _showing = Task.CompletedTask;

    public override Encoding Encoding => Encoding.UTF8;

    public override void WriteLine(string? value)
    {
        Keep(value);
        lock (_order)
            _showing = _showing.ContinueWith(_ => console.WriteLine(value), TaskScheduler.Default);
    }

    public void Keep(string? line)
    {
        string timed = string.Create(CultureInfo.InvariantCulture, $"{time.GetUtcNow():yyyy-MM-dd HH:mm:ss.fff}Z {line}");
        lock (_order)
            _keeping = _keeping.ContinueWith(_ => files.AppendToLog(FileName, timed), TaskScheduler.Default);
    }

    /// <summary>Waits for the last line, but not for ever.</summary>
    public override void Flush() => Task.WhenAll(_keeping, _showing).ContinueWith(_ => { }, TaskScheduler.Default).Wait(TimeToEnd);
}
