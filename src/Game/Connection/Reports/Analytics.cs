/*
 * Events gather in memory as tab-separated lines and reach the log in batches. logEvent only adds
 * to a list; Update hands that list to a background task once the previous one has completed, and
 * Destroyed waits for the task before writing the rest. Deleting the account chains the removal of
 * the id behind the pending write.
 */
using System.Globalization;

namespace Game;

/// <summary>What players do, counted in a file of the data folder, a line for each event. Nothing leaves the machine.</summary>
public sealed class Analytics : Component
{
    public const string fileName = "analytics.log";

    public static Analytics analytics { get; private set; } = null!;

    public string userId = "";

    readonly DataFolder files = Device.Files;
    readonly List<string> unwritten = [];
    Task writing = Task.CompletedTask;

    internal static void create() => analytics = GameLoop.AddForRun(new Analytics());

    public void logEvent(string eventName, string paramName, int val) =>
        unwritten.Add(string.Create(CultureInfo.InvariantCulture, $"{Issue.timeNow}\t{userId}\t{eventName}\t{paramName}\t{val}"));

    protected override void Created() => Signals.accountDeleted.Listen(this, forgetUser);

    protected override void Update(float seconds)
    {
        if (unwritten.Count == 0 || !writing.IsCompleted)
            return;
        // Emptied before the task starts, so the background code never touches the list.
        string lines = takeLines();
        writing = GameLoop.Current.Background(() => Task.FromResult(write(lines)));
    }

    protected override void Destroyed()
    {
        writing.Wait();
        if (unwritten.Count > 0)
            write(takeLines());
    }

    /// <summary>What a deleted player did stays counted, but no longer tells who it was.</summary>
    void forgetUser()
    {
        string id = userId;
        userId = "";
        if (id == "")
            return;
        var before = writing;
        // These lines still carry the old id, so they must be written before the removal runs.
        string lines = takeLines();
        writing = GameLoop.Current.Background(async () =>
        {
            await before;
            // The single & runs the removal even if the write returned false.
            return (lines == "" || write(lines)) & files.RemoveFromLog(fileName, id);
        });
    }

    string takeLines()
    {
        string lines = string.Join('\n', unwritten);
        unwritten.Clear();
        return lines;
    }

    bool write(string lines) => files.AppendToLog(fileName, lines);
}
