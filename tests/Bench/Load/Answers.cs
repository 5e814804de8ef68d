using System.Diagnostics;
using Wire;

/// <summary>A player who does little, and counts how long the server takes to acknowledge it.</summary>
static class Answers
{
    static readonly TimeSpan Pause = TimeSpan.FromMilliseconds(20);

    /// <summary>The milliseconds within which 99 of 100 answers come.</summary>
    public static async Task<double> SlowestOfAsync(Uri server, TimeSpan time)
    {
        var player = await Visitor.ArriveAsync(server);
        using var line = await player.ConnectAsync("socket.io/");
        List<double> delays = [];
        var answered = new TaskCompletionSource();
        _ = Visitor.ListenAsync(line, packet =>
        {
            if (packet.Kind == PacketKind.Ack)
                answered.TrySetResult();
        });
        for (var total = Stopwatch.StartNew(); total.Elapsed < time;)
        {
            answered = new(TaskCreationOptions.RunContinuationsAsynchronously);
            long start = Stopwatch.GetTimestamp();
            await Visitor.SayAsync(line, $"42{delays.Count}[\"sendBoardStateLite\",\"{{}}\"]");
            await answered.Task;
            delays.Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
            await Task.Delay(Pause);
        }

        delays.Sort();
        return delays[delays.Count * 99 / 100];
    }
}
