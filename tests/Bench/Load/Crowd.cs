using System.Net.WebSockets;

/// <summary>A thousand players, each with a main and a chat line. The last hundred ask and ask, and never read what they get.</summary>
static class Crowd
{
    const int Size = 1000;
    const int FirstWhoNeverReads = 900;
    const int ArrivalsAtOnce = 20;

    static readonly string[] Requests = ["loadLobby", "sendRules", "sendLeague", "sendReferrals", "sendVipBoards"];

    public static async Task GatherAsync(Uri server)
    {
        await Parallel.ForAsync(0, Size, new ParallelOptions { MaxDegreeOfParallelism = ArrivalsAtOnce }, async (number, _) =>
        {
            var player = await Visitor.ArriveAsync(server);
            foreach (string path in new[] { "chat", "socket.io/" })
                Begin(await player.ConnectAsync(path), reads: number < FirstWhoNeverReads);
        });
    }

    static void Begin(WebSocket line, bool reads)
    {
        if (reads)
            _ = Visitor.ListenAsync(line);
        _ = AskAsync(line, reads ? 1 : int.MaxValue);
    }

    /// <summary>A server that takes all at once would otherwise keep those who come next from coming.</summary>
    static async Task AskAsync(WebSocket line, int rounds)
    {
        for (int round = 0; round < rounds; round++)
        {
            await Task.Yield();
            foreach (string name in Requests)
                await Visitor.SayAsync(line, $"42[\"{name}\",\"{{}}\"]");
        }
    }
}
