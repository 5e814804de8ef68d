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

    /// <summary>The player's folder, or null where a window has it. One that is just closing takes no note, but leaves the folder.</summary>
    /// <param name="isHeard">The window has taken the note.</param>
    public static Stream? Enter(DataFolder folder, string? address, out bool isHeard)
    {
        isHeard = false;
        var ownership = FolderLock.Take(folder);
        if (ownership is not null || !folder.Write(NoteFile, Encoding.UTF8.GetBytes(address ?? "")))
            return ownership;
        for (var waited = TimeSpan.Zero; waited < Patience && ownership is null; waited += LookAgain)
        {
            Thread.Sleep(LookAgain);
            isHeard = !File.Exists(folder.PathOf(NoteFile));
            // Such a window may leave the folder for a moment: it closes to follow the address, and opens again.
            if (isHeard)
                return null;
            ownership = FolderLock.Take(folder);
        }

        folder.Delete(NoteFile);
        return ownership;
    }

    /// <summary>For as long as the program runs, and beside its frames, which a minimised window may not get.</summary>
    /// <param name="knocked">Gets the address, or an empty text, on another thread. It returns when the window has heard it.</param>
    public static void Listen(DataFolder folder, Action<string> knocked) =>
        new Thread(() => Log.Guard(() => LookForNotes(folder, knocked))) { IsBackground = true, Name = "Handover" }.Start();

    /// <summary>A thread that sleeps costs far less than a timer, which wakes several for each look.</summary>
    static void LookForNotes(DataFolder folder, Action<string> knocked)
    {
        string path = folder.PathOf(NoteFile);
        while (true)
        {
            Thread.Sleep(LookAgain);
            if (!File.Exists(path) || folder.Read(NoteFile) is not { } note)
                continue;
            knocked(Encoding.UTF8.GetString(note));
            folder.Delete(NoteFile);
        }
    }
}
