using System.Text;
using Engine;

namespace Start;

/// <summary>
/// How a second start for the same player reaches the running window: it leaves a note in the player's folder, empty or with
/// a link or the server's address, and the running program takes it away.
/// </summary>
static class Handover
{
    const string NoteFile = "second-start";

    static readonly TimeSpan LookAgain = TimeSpan.FromMilliseconds(500);
    static readonly TimeSpan Patience = TimeSpan.FromSeconds(8);

    /// <summary>False if nobody took the note.</summary>
    public static bool Knock(DataFolder folder, string? address)
    {
        if (!folder.Write(NoteFile, Encoding.UTF8.GetBytes(address ?? "")))
            return false;
        for (var waited = TimeSpan.Zero; waited < Patience; waited += LookAgain)
        {
            Thread.Sleep(LookAgain);
            if (!File.Exists(folder.PathOf(NoteFile)))
                return true;
        }

        folder.Delete(NoteFile);
        return false;
    }

    /// <summary>For as long as the program runs, and beside its frames, which a minimised window may not get.</summary>
    /// <param name="knocked">Gets the address, or an empty text, on another thread.</param>
    public static void Listen(DataFolder folder, Action<string> knocked) =>
        new Thread(() => Log.Guard(() => LookForNotes(folder, knocked))) { IsBackground = true, Name = "Handover" }.Start();

    /// <summary>A thread that sleeps costs far less than a timer, which wakes several for each look.</summary>
    static void LookForNotes(DataFolder folder, Action<string> knocked)
    {
        string path = folder.PathOf(NoteFile);
        while (true)
        {
            Thread.Sleep(LookAgain);
            if (File.Exists(path) && folder.Read(NoteFile) is { } note && folder.Delete(NoteFile))
                knocked(Encoding.UTF8.GetString(note));
        }
    }
}
