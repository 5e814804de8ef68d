using Ground;
using Server;

/// <summary>One account that does its worst, in all ways at once, until it is ended.</summary>
static class Trouble
{
    const int RequestsAtOnce = 200;
    const int DocumentsAtOnce = 300;
    const int ArrivalsAtOnce = 20;
    const int BandsOfSlowestTaken = 15;

    static readonly string LongText = string.Concat(Enumerable.Repeat("harmless ", 1600));

    static readonly string[] Documents =
        ["/docs/globalRank.json", "/docs/inAppRank.json", "/docs/ramadanRank.json", "/docs/shop.json", "/avatars/animal-fox.jpg", "/club/gifts/gift-palace"];

    static string AnyDocument => Documents[Random.Shared.Next(Documents.Length)];

    public static async Task MakeAsync(Uri server)
    {
        var account = await Visitor.ArriveAsync(server);
        using var names = new GameServer(new(), _ => { });
        var tasks = new[]
        {
            Again(1, () => FloodAsync(account, "socket.io/", names.Main)),
            Again(1, () => FloodAsync(account, "club/socket.io/", names.Club)),
            Again(1, () => FloodAsync(account, "chat", names.Chat)),
            Again(ArrivalsAtOnce, () => HangUpAtOnceAsync(account)),
            PullAsync(server),
            Again(RequestsAtOnce, () => Visitor.GetOnceAsync(server, AnyDocument)),
            Again(RequestsAtOnce, () => Visitor.PostAsync(server, "/signin/create", $$"""{"kind":"FB","name":"{{LongText}}"}""")),
        };
        await Task.WhenAll(tasks);
    }

    /// <summary>Documents without a pause, over connections that stay open.</summary>
    public static Task PullAsync(Uri server) => Again(DocumentsAtOnce, () => Visitor.GetAsync(server, AnyDocument));

    /// <summary>Whatever ends a deed, the next begins.</summary>
    static Task Again(int times, Func<Task> deed) => Task.WhenAll(Enumerable.Range(0, times).Select(async _ =>
    {
        while (true)
        {
            try
            {
                await deed();
            }
            catch (Exception)
            {
                await Task.Delay(1);
            }
        }
    }));

    /// <summary>Every event that the line knows, without a pause, small and large by turns.</summary>
    static async Task FloodAsync(Visitor account, string path, EventLine events)
    {
        using var line = await account.ConnectAsync(path);
        var listening = Visitor.ListenAsync(line);
        string picture = Convert.ToBase64String(TestPictures.Slow(BandsOfSlowestTaken));
        string[] requests = ["{}", $$"""{"name":"{{LongText}}","clubId":"48102","message":"{{LongText}}"}""", $$"""{"image":"{{picture}}"}"""];
        for (int number = 0; !listening.IsCompleted; number++)
        {
            foreach (string name in events.Names.Where(name => !name.StartsWith("delete", StringComparison.Ordinal)))
            {
                string request = requests[number % requests.Length];
                await Visitor.SayAsync(line, path == "chat" ? $$"""{"eventName":"{{name}}",{{request[1..]}}""" : $"42[\"{name}\",{request}]");
            }
        }
    }

    static async Task HangUpAtOnceAsync(Visitor account)
    {
        using var line = await account.ConnectAsync("chat");
    }
}
