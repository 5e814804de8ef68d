using System.Globalization;
using System.Text;

namespace Engine;

/// <summary>For <see cref="Log.Output"/>: passes each line on, and keeps it with its time in the folder, where a player finds it.</summary>
public sealed class LogFile(DataFolder files, TimeProvider time, TextWriter console) : TextWriter
{
    const string FileName = "zozi.log";

    readonly Lock _writing = new();

    public override Encoding Encoding => Encoding.UTF8;

    public override void WriteLine(string? value)
    {
        Keep(value);
        console.WriteLine(value);
    }

    public void Keep(string? line)
    {
        lock (_writing)
            files.AppendToLog(FileName, string.Create(CultureInfo.InvariantCulture, $"{time.GetUtcNow():yyyy-MM-dd HH:mm:ss.fff}Z {line}"));
    }
}
