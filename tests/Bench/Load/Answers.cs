using System.Diagnostics;
using Wire;

/// <summary>A player who does little, and counts how long the server takes over it.</summary>
static class Answers
{
    static readonly TimeSpan Pause = TimeSpan.FromMilliseconds(20);

    /// <summary>The milliseconds within which 99 of 100 events are acknowledged.</summary>
    public static async Task<double> SlowestEventAsync(Uri server, TimeSpan time)
    {
        var player = await Visitor.ArriveAsync(server);
        using var line = await player.ConnectAsync("socket.io/");
        var answered = new TaskCompletionSource();
        int events = 0;
        _ = Visitor.ListenAsync(line, packet =>
        {
            if (packet.Kind == PacketKind.Ack)
                answered.TrySetResult();
        });
        return await SlowestOfAsync(time, async () =>
        {
            answered = new(TaskCreationOptions.RunContinuationsAsynchronously);
            await Visitor.SayAsync(line, $"42{events++}[\"sendBoardStateLite\",\"{{}}\"]");
            await answered.Task;
        });
    }

    /// <summary>The milliseconds within which 99 of 100 documents come, over a connection that stays open.</summary>
    public static Task<double> SlowestDocumentAsync(Uri server, TimeSpan time) =>
        SlowestOfAsync(time, () => Visitor.GetAsync(server, "/docs/shop.json"));

    static async Task<double> SlowestOfAsync(TimeSpan time, Func<Task> ask)
    {
        List<double> delays = [];
        for (var total = Stopwatch.StartNew(); total.Elapsed < time;)
        {
            long start = Stopwatch.GetTimestamp();
            await ask();
            delays.Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
            await Task.Delay(Pause);
        }

        delays.Sort();
        return delays[delays.Count * 99 / 100];
    }
}
