using System.Text.Json.Nodes;
using Microsoft.Extensions.Time.Testing;

namespace Server.Tests;

/// <summary>A server with a long history, whose loop is timed, and one player of that history on all lines.</summary>
public sealed class BusyServer : IDisposable
{
    const int MostTries = 5;
    const double SecondsOfWork = .5;

    readonly Queue<Action> _loop = [];
    readonly FakeTimeProvider _time = new(new DateTimeOffset(2026, 3, 2, 8, 0, 0, TimeSpan.Zero));
    readonly Dictionary<LineKind, FedSocket> _lines = [];
    readonly Queue<FedSocket> _crowd = [];
    ScriptedPlayer _player = null!;
    double _longestStep;

    public BusyServer()
    {
        World = new(_loop.Enqueue, _time, seed: 1);
        LongHistory.WriteCrowd(World);
        LongHistory.FillBoards(World);
        BecomeSomebody();
        BePresent();
    }

    public ServerWorld World { get; }

    /// <inheritdoc cref="LongHistory.TablesWithout"/>
    public IReadOnlyList<string> TablesWithoutHistory { get; private set; } = [];

    /// <summary>The last deed was its deletion.</summary>
    public bool HasLostAccount => World.Server.Accounts.Find(_player.Id) is null;

    public void Dispose() => World.Dispose();

    public EventLine LineOf(LineKind kind) => kind switch
    {
        LineKind.Club => World.Server.Club,
        LineKind.Chat => World.Server.Chat,
        _ => World.Server.Main,
    };

    public void Connect(LineKind line) => _lines[line] = Dial(line, _player.Id, _player.Token);

    /// <summary>So many others come too. They have all residents for buddies.</summary>
    public void Gather(int count)
    {
        foreach (string id in Enumerable.Range(1, count).Select(LongHistory.IdOf))
        {
            World.Server.Database.Execute(
                "INSERT OR IGNORE INTO buddies (account, buddy) SELECT ?1, value FROM json_each(?2)",
                id, Json.List(World.Server.Residents.All, resident => resident.Id).ToJsonString());
            string token = World.Server.Tokens.Issue(World.Server.Accounts.Find(id)!);
            _crowd.Enqueue(Dial(LineKind.Chat, id, token));
            _crowd.Enqueue(Dial(LineKind.Main, id, token));
        }

        Work();
    }

    /// <summary>So many others come into the club that the player visits now.</summary>
    /// <returns>Their ids.</returns>
    public string[] GatherInClub(int count)
    {
        // An earlier deed may have led the player into any other.
        BePresent();
        Send(LineKind.Club, "visitClub", new() { ["clubId"] = LongHistory.AnotherClub });
        string[] visitors = [.. Enumerable.Range(1, count).Select(LongHistory.IdOf)];
        foreach (var (number, id) in visitors.Index())
        {
            var line = Dial(LineKind.Club, id, World.Server.Tokens.Issue(World.Server.Accounts.Find(id)!));

            // As each has done more or less before, no two of them get quite the same.
            line.Say($$"""42{{number}}["visitClub",{"clubId":"{{LongHistory.AnotherClub}}"}]""");
            _crowd.Enqueue(line);
        }

        Work();
        return visitors;
    }

    /// <summary>Those who came too leave: with them there, each deed would take a hundred times as long.</summary>
    public void Disperse()
    {
        while (_crowd.TryDequeue(out var line))
            line.HangUp();
        Work();
    }

    public void Pass(double seconds)
    {
        for (double passed = 0; passed < seconds; passed += SecondsOfWork)
            Work();
    }

    public void HangUp(LineKind line) => _lines[line].HangUp();

    public void Send(LineKind line, string name, JsonObject request)
    {
        if (line == LineKind.Chat)
            request["eventName"] = name;
        _lines[line].Say(line == LineKind.Chat ? request.ToJsonString() : $"42[\"{name}\",{request.ToJsonString()}]");
    }

    public void Ask(string method, string path, string body)
    {
        var step = World.Server.Web.Prepare(new(method, new(World.Address, path), body, $"Bearer {_player.Token}"));
        World.Server.Post(() => step());
    }

    /// <summary>
    /// The milliseconds of the longest step that the deed costs. What seems long is done again: the first time takes longer, as does
    /// one during which the memory was cleaned up. Each time it meets an account whose lists are still whole, and has to read them.
    /// </summary>
    public double LongestStep(Action deed, double bearable)
    {
        double shortest = double.MaxValue;
        for (int tries = 0; tries < MostTries && shortest > bearable; tries++)
        {
            if (tries > 0)
                BeginAnew();
            BePresent();
            _longestStep = 0;
            deed();
            Work();
            shortest = Math.Min(shortest, _longestStep);
        }

        return shortest;
    }

    FedSocket Dial(LineKind line, string id, string token)
    {
        var socket = new FedSocket();
        string path = line switch { LineKind.Club => "club/socket.io/", LineKind.Chat => "chat", _ => "socket.io/" };
        World.Serve(new($"ws://127.0.0.1/{path}?accessToken={token}&userId={id}&namesLastHandled=yes"), socket);
        if (line != LineKind.Chat)
            socket.Say("40");
        return socket;
    }

    void Work()
    {
        _time.Advance(TimeSpan.FromSeconds(SecondsOfWork));
        while (_loop.TryDequeue(out var step))
        {
            var start = ThreadClock.Now;
            step();
            _longestStep = Math.Max(_longestStep, (ThreadClock.Now - start).TotalMilliseconds);
        }
    }

    void BecomeSomebody()
    {
        _player = World.Join($"somebody-{Guid.NewGuid()}");
        Work();
        _player.Cut();
        Work();
        LongHistory.WriteFor(World, _player);
        TablesWithoutHistory = LongHistory.TablesWithout(World, _player);
    }

    void BeginAnew()
    {
        if (!HasLostAccount)
            World.Server.Accounts.Delete(_player.Account);
        BePresent();
        GC.Collect();
    }

    /// <summary>On all lines, at a board and in a club. The deed before may have ended any of that, or the account.</summary>
    void BePresent()
    {
        if (HasLostAccount)
            BecomeSomebody();
        foreach (var line in new[] { LineKind.Main, LineKind.Club, LineKind.Chat }.Where(line => !LineOf(line).IsOnline(_player.Id)))
            Connect(line);
        Work();
        if (World.Server.Boards.Of(_player.Account) is null)
        {
            var board = World.Server.Boards.Open(new(Rules.Mode.Classic, Bet: 0, SeatCount: 4, IsPrivate: true));
            board.Seat(_player.Account);
            board.Start();
        }

        var clubs = World.Server.Feature<ClubRegister>();
        if (clubs.OwnedBy(_player.Account) is null)
            clubs.Save(clubs.Find(LongHistory.AnotherClub)! with { Id = LongHistory.OwnClub, OwnerId = _player.Id });
        if (World.Server.Feature<ClubRooms>().RoomOf(_player.Account) is null)
            Send(LineKind.Club, "visitClub", new() { ["clubId"] = LongHistory.AnotherClub });
        Work();
    }
}
