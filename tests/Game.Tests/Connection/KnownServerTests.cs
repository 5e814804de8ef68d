using System.Net;
using Answer = Server.WebAnswer;
using Call = Server.WebCall;

namespace Game.Tests;

/// <summary>A server is told a player's secrets only where it proves that it knows them, whoever stands at which address.</summary>
public sealed class KnownServerTests : IDisposable
{
    const string Known = "http://203.0.113.1:4580";
    const string Other = "https://game.example";
    const string Device = "5f0c9d2e7a1b4c3d5f0c9d2e7a1b4c3d";

    readonly DirectoryInfo _folder = Directory.CreateTempSubdirectory("zozi-");
    readonly ServerWorld _world = new();
    readonly Internet _internet = new();
    readonly ServerFolders _folders;

    public KnownServerTests()
    {
        Log.Output = TextWriter.Null;
        _folders = new(Path.Combine(_folder.FullName, "player-1"));
    }

    public void Dispose()
    {
        _world.Dispose();
        _folder.Delete(recursive: true);
    }

    [Theory]
    [InlineData("token")]
    [InlineData("device of a guest")]
    [InlineData("device whose guest has signed in")]
    [InlineData("sign-in key")]
    public void A_server_that_has_moved_finds_its_player_by_whatever_is_left_of_the_account(string secret)
    {
        string token = _world.Join(Device).Token;
        var person = new ServicePerson(_world, "Layla");
        if (secret != "device of a guest")
            person.SignIn(Device);
        var home = Keep(Known, secret switch
        {
            "token" => token,
            "sign-in key" => person.Key.ToLowerInvariant().Replace('-', ' '),
            _ => Device,
        });
        Keep("http://203.0.113.9:4580", "the token of another server");
        _internet[Other] = ServerAt(Other);

        Assert.True(Visit(Other).BelongsElsewhere);
        Assert.Empty(_internet.Told);

        // The game starts again, and is at home.
        Assert.Equal(home.Root, _folders.Open(new(Other)).Root);
        Assert.False(Visit(Other).BelongsElsewhere);
        Assert.NotEmpty(_internet.Told);
    }

    [Theory]
    [InlineData("passes the question on")]
    [InlineData("passes it on with another address")]
    [InlineData("repeats an earlier answer")]
    [InlineData("guesses")]
    [InlineData("knows nothing of this")]
    public void Another_server_gets_neither_the_token_nor_the_folder(string trick)
    {
        const string Hidden = "http://203.0.113.3:4580";
        var home = Keep(Known, _world.Join().Token);
        _internet[Known] = ServerAt(Known);
        Assert.False(Visit(Known).IsStranger);
        var (real, earlier) = (ServerAt(Hidden), _internet.LastAnswer);
        Func<Call, Answer> impostor = call => trick switch
        {
            "passes the question on" => real(call),
            "passes it on with another address" => real(call with { Body = call.Body.Replace(Known, Hidden).Replace(Other + ":443", Hidden) }),
            "repeats an earlier answer" => earlier,
            "guesses" => Answer.Json($$"""{"code":"{{new string('0', 64)}}"}"""),
            _ => Answer.NotFound,
        };

        // Where the player has never been it is as good as any, and begins with an empty folder.
        _internet[Other] = impostor;
        Assert.False(Visit(Other) is { BelongsElsewhere: true } or { IsStranger: true });
        Assert.NotEqual(home.Root, _folders.Open(new(Other)).Root);

        // Where the known server has been it is told nothing.
        _internet.Told.Clear();
        _internet[Known] = impostor;
        Assert.True(Visit(Known).IsStranger);
        Assert.Empty(_internet.Told);

        // A player who wants to play there gets a folder for it, and the known server keeps the old one.
        ServerFolders.NoteAbsence(home);
        Assert.NotEqual(home.Root, _folders.Open(new(Known)).Root);
        _internet[Known] = ServerAt(Known);
        Assert.True(Visit(Known).BelongsElsewhere);
        Assert.Equal(home.Root, _folders.Open(new(Known)).Root);
    }

    [AvaloniaFact]
    public void The_player_reads_that_another_server_answers_and_plays_on_as_soon_as_the_own_one_does()
    {
        using var game = new Testgame { AsksWhoServerIs = true }.GoHome();
        string id = game.Account.Id;
        game.Pass(10);

        // It takes the address while the window is open, and is still there at the next start.
        game.World.Wire.Answer("/recognise", 404);
        game.World.Wire.Forget();
        game.World.Wire.Cut();
        ExpectSilence(lines: 1);
        game.Kill();
        game.Launch();
        ExpectSilence(lines: 1);

        game.World.Wire.Mend();
        game.ExpectUsableHome(within: 10);
        Assert.False(game.Sees("Another server answers at"));
        Assert.Equal(id, game.Account.Id);

        void ExpectSilence(int lines)
        {
            game.PassUntil(() => game.Sees("Another server answers at 127.0.0.1:5080."));
            game.Pass(20);
            Assert.Equal(lines, game.World.Wire.MainLinks.Count);
            Assert.Equal(0, game.World.Wire.RequestsFor(Line.TokenPath));
        }
    }

    Func<Call, Answer> ServerAt(string address) => call => _world.Server.Answer(call with { OwnAddresses = [new(address)] });

    /// <summary>The folder of the server at this address, with a secret that opens an account there.</summary>
    DataFolder Keep(string address, string secret)
    {
        var folder = _folders.Open(new(address));
        using var loop = NewLoop();
        GameLoop.AddForRun(new Preferences(folder)).SetSecret("secret", secret);
        return folder;
    }

    /// <summary>Starts the game with this address, and has it say something there.</summary>
    KnownServer Visit(string address)
    {
        using var loop = NewLoop();
        var web = new Web(loop, _internet, null);
        var server = new KnownServer(loop.Time, _folders, _folders.Open(new(address)), new(address));
        web.Meet(server);
        web.SendAsync(new($"{address}/users/createToken") { Body = "a secret" }).Wait();
        return server;
    }

    GameLoop NewLoop() => new(new GameThread(), _world.Time) { KeepsWorkOnItsThread = true };

    /// <summary>Who answers at which address.</summary>
    sealed class Internet : HttpMessageHandler
    {
        readonly Dictionary<string, Func<Call, Answer>> _servers = [];

        /// <summary>What any server has heard but the question who it is.</summary>
        public List<string> Told { get; } = [];

        public Answer LastAnswer { get; private set; } = Answer.NotFound;

        public Func<Call, Answer> this[string address]
        {
            set => _servers[new Uri(address).Authority] = value;
        }

        protected override Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken stop)
        {
            using var reader = new StreamReader(request.Content?.ReadAsStream(stop) ?? Stream.Null);
            var call = new Call(request.Method.Method, request.RequestUri!, reader.ReadToEnd());
            if (call.Address.AbsolutePath == "/recognise")
                LastAnswer = _servers[call.Address.Authority](call);
            else
                Told.Add(call.Body);
            var answer = call.Address.AbsolutePath == "/recognise" ? LastAnswer : Answer.Text("");
            return Task.FromResult(new HttpResponseMessage((HttpStatusCode)answer.Status) { Content = new ByteArrayContent(answer.Body) });
        }
    }
}
