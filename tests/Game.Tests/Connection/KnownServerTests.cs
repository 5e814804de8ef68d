/*
 * Checks how the client ties a data folder, with the account's token in it, to the key of a server
 * and not to its address. Internet stands in for the network and sends each question to whichever
 * server a test has put at an address. Keep stores a token in a folder, and Visit plays one start
 * of the game: it opens the folder, asks who the server is and tries to send something. A test
 * then reads IsStranger and BelongsElsewhere, looks at which folder opens next, and checks in Told
 * whether anything was given away.
 */
using System.Net;
using System.Text.Json.Nodes;
using Answer = Server.WebAnswer;
using Call = Server.WebCall;

namespace Game.Tests;

/// <summary>A server that has once shown its key is known by that, whoever stands at which address.</summary>
public sealed class KnownServerTests : IDisposable
{
    const string Known = "http://203.0.113.1:4580";
    const string Other = "https://game.example";

    /// <summary>
    /// Each test has a folder of its own on the disk, which Dispose deletes with all that is in it.
    /// </summary>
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
    [InlineData("is there")]
    [InlineData("is there, but the note of the key is damaged")]
    [InlineData("was deleted on another computer")]
    [InlineData("was removed here, on a computer that others use too")]
    public void A_server_is_known_wherever_it_stands_whatever_has_become_of_the_account(string account)
    {
        var player = _world.Join();
        var home = Keep(Known, player.Token);
        _internet[Known] = ServerAt(Known);
        // The first visit lets the client learn the server's key, on which all later recognition
        // rests.
        Visit(Known);
        // The case is chosen by a word in its own name, so a change to the InlineData texts must
        // keep "deleted", "removed" and "damaged".
        if (account.Contains("deleted"))
            player.Emit("deleteAccount");
        if (account.Contains("removed"))
            Keep(Known, "no token, but a text as long");
        // Overwrites the noted key with a single byte, which can't be a key.
        if (account.Contains("damaged"))
            home.Write("server-key", [0x5A]);
        Assert.False(Visit(Known).IsStranger);

        // Forgets what the visits before have told, so that the check below speaks of the new
        // address alone.
        _internet.Told.Clear();
        // A second known server, so that the right folder has to be picked and is not simply the
        // only one.
        Keep("http://203.0.113.9:4580", "the token of another server");
        _internet[Other] = ServerAt(Other);
        // The server is recognised, but the game has been started with the wrong folder. It holds
        // back its request until the next start, which opens the right one.
        Assert.True(Visit(Other).BelongsElsewhere);
        Assert.Empty(_internet.Told);

        // The game starts again, and is at home.
        Assert.Equal(home.Root, _folders.Open(new(Other)).Root);
        Assert.False(Visit(Other).BelongsElsewhere);
        Assert.NotEmpty(_internet.Told);
    }

    /// <summary>By such an address it could not say before that it is the same server.</summary>
    [Fact]
    public void Who_has_an_account_at_an_address_keeps_that_when_the_server_is_known_from_another()
    {
        Keep(Known, "the first token");
        _internet[Known] = ServerAt(Known);
        Visit(Known);
        // A server that can't answer the question is used like any unknown one, so an account can
        // come to be at this address.
        _internet[Other] = _ => Answer.NotFound;
        Visit(Other);
        var second = Keep(Other, "the second token");

        _internet[Other] = ServerAt(Other);
        // Now the same key is proved at both addresses. The account that already exists at this
        // one wins over the move to the older folder.
        Assert.False(Visit(Other).BelongsElsewhere);
        Assert.Equal(second.Root, _folders.Open(new(Other)).Root);
    }

    [Theory]
    [InlineData(" (copy)")]
    [InlineData(" - Copy")]
    [InlineData("~")]
    [InlineData("-old")]
    [InlineData("-2")]
    public void A_copy_that_somebody_has_made_of_a_folder_is_never_opened(string mark)
    {
        var home = Keep(Known, _world.Join().Token);
        _internet[Known] = ServerAt(Known);
        Visit(Known);
        // The copy lies beside the real folder and holds the same key and token, so its name alone
        // gives it away.
        string copy = Directory.CreateDirectory(home.Root + mark).FullName;
        foreach (string file in Directory.GetFiles(home.Root))
            File.Copy(file, Path.Combine(copy, Path.GetFileName(file)));
        Assert.Equal(home.Root, _folders.Open(new(Known)).Root);

        _internet[Other] = ServerAt(Other);
        Visit(Other);
        Assert.Equal(home.Root, _folders.Open(new(Other)).Root);
        // The move to another address must not hand the old address to the copy either.
        Assert.NotEqual(copy, _folders.Open(new(Known)).Root);
    }

    [Fact]
    public void Each_of_twenty_fresh_servers_at_one_address_finds_its_folder_again()
    {
        ServerWorld[] worlds = [.. Enumerable.Range(0, 20).Select(_ => new ServerWorld())];
        foreach (var world in worlds)
        {
            _internet[Known] = ServerAt(Known, world);
            // From the second server on, the address belongs to a key that this server can't
            // prove. NoteAbsence frees the address, so that the next Open gives a new folder.
            if (Visit(Known).IsStranger)
                ServerFolders.NoteAbsence(_folders.Open(new(Known)));
            // Marks the folder with the number of its server, for the second round to read.
            Keep(Known, world.Join().Token).Write("world", [(byte)Array.IndexOf(worlds, world)]);
            Visit(Known);
        }

        // The second round goes back to each server in turn. The visit finds the folder by the
        // key, and the Open after it must give the one with the right mark.
        for (byte number = 0; number < worlds.Length; number++)
        {
            _internet[Known] = ServerAt(Known, worlds[number]);
            Visit(Known);
            Assert.Equal(number, _folders.Open(new(Known)).Read("world")?[0]);
            worlds[number].Dispose();
        }
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void The_own_server_of_a_computer_may_move_to_another_and_its_host_keeps_the_account(bool hasPlayedHereSince)
    {
        Keep(_folders.Own, "the account");
        // Ties the computer's own folder to the key of this server, as if it had run here.
        _folders.NoteOwn(_world.Server.Feature<Server.Recognition>().PublicKey);
        // Another server has since run on this computer. The folder of the first must still be
        // found by its key.
        if (hasPlayedHereSince)
            _folders.NoteOwn("the key of another");

        _internet[Other] = ServerAt(Other);
        Assert.True(Visit(Other).BelongsElsewhere);

        // Writes another account for the own server after the move. The account that went along
        // must not be touched by it, as the last line checks.
        Keep(_folders.Own, "the account at another");
        Assert.False(Visit(Other).BelongsElsewhere);
        using var loop = NewLoop();
        Assert.Equal("the account", GameLoop.AddForRun(new Preferences(_folders.Open(new(Other)))).GetSecret(Preferences.Token));
    }

    [Theory]
    [InlineData("passes the question on")]
    [InlineData("passes it on with another address")]
    [InlineData("repeats an earlier answer")]
    [InlineData("guesses")]
    [InlineData("knows nothing of this")]
    public void Another_server_gets_neither_the_token_nor_the_folder(string trick)
    {
        // Where the real server believes it stands when an impostor passes a question on to it.
        const string Hidden = "http://203.0.113.3:4580";
        var home = Keep(Known, _world.Join().Token);
        _internet[Known] = ServerAt(Known);
        Assert.False(Visit(Known).IsStranger);
        // Takes the last true answer now, before the impostor's own answers replace it in
        // LastAnswer.
        var (real, earlier) = (ServerAt(Hidden), _internet.LastAnswer);
        string key = _world.Server.Feature<Server.Recognition>().PublicKey;
        // "passes it on with another address" rewrites the body so that the real server finds its
        // own address there; the client, who asked about a different one, must not accept what it
        // signs. "guesses" offers the right public key with a made-up signature.
        Func<Call, Answer> impostor = call => trick switch
        {
            "passes the question on" => real(call),
            "passes it on with another address" => real(call with { Body = call.Body.Replace(Known, Hidden).Replace(Other + ":443", Hidden) }),
            "repeats an earlier answer" => earlier,
            "guesses" => Answer.Json(new JsonObject { ["key"] = key, ["signature"] = Convert.ToBase64String(new byte[64]) }),
            _ => Answer.NotFound,
        };

        // Where the player has never been it is as good as any, and begins with an empty folder.
        _internet[Other] = impostor;
        // Neither flag may be set: nothing is known of this address, and the claim to be the known
        // server has not been proved.
        Assert.False(Visit(Other) is { BelongsElsewhere: true } or { IsStranger: true });
        Assert.NotEqual(home.Root, _folders.Open(new(Other)).Root);

        // Where the known server has been it is told nothing.
        _internet.Told.Clear();
        _internet[Known] = impostor;
        // Here a key is expected, so whoever can't prove it is a stranger, and the request with
        // the secret is not sent.
        Assert.True(Visit(Known).IsStranger);
        Assert.Empty(_internet.Told);

        // A player who wants to play there gets a folder for it, and the known server keeps the old one.
        ServerFolders.NoteAbsence(home);
        Assert.NotEqual(home.Root, _folders.Open(new(Known)).Root);
        // The real server is back while the address leads to the new folder. One visit finds the
        // old folder by the key, and the next Open gives it.
        _internet[Known] = ServerAt(Known);
        Assert.True(Visit(Known).BelongsElsewhere);
        Assert.Equal(home.Root, _folders.Open(new(Known)).Root);
    }

    /// <summary>Any answer of a server that it doesn't know would offer it a new account.</summary>
    [Fact]
    public void An_earlier_version_of_the_game_waits_with_its_account() =>
        Assert.Equal(503, ServerAt(Known)(new("POST", new($"{Known}/recognise"), $$"""{"address":"{{Known}}","number":"7","codes":[]}""")).Status);

    [AvaloniaFact]
    public void The_player_reads_that_another_server_answers_and_plays_on_as_soon_as_the_own_one_does()
    {
        using var game = new Testgame { AsksWhoServerIs = true }.GoHome();
        string id = game.Account.Id;
        // Time for the client to ask the server and note its key before somebody else takes the
        // address.
        game.Pass(10);

        // It takes the address while the window is open, and is still there at the next start.
        game.World.Wire.Answer("/recognise", 404);
        // Clears the record of the wire, so that the counts below begin with the cut.
        game.World.Wire.Forget();
        game.World.Wire.Cut();
        // One main line is counted from here on. The second call asks for the same number, so the
        // new start may not open a further one.
        ExpectSilence(lines: 1);
        game.Kill();
        game.Launch();
        ExpectSilence(lines: 1);

        game.World.Wire.Mend();
        game.ExpectUsableHome(within: 10);
        Assert.False(game.Sees("Another server answers at"));
        // The account has survived both the silence and the restart.
        Assert.Equal(id, game.Account.Id);

        void ExpectSilence(int lines)
        {
            game.PassUntil(() => game.Sees("Another server answers at 127.0.0.1:5080."));
            // Waits on after the message, since a client that tries again would do so in this
            // time.
            game.Pass(20);
            Assert.Equal(lines, game.World.Wire.MainLinks.Count);
            Assert.Equal(0, game.World.Wire.RequestsFor(Line.TokenPath));
        }
    }

    /// <summary>
    /// The server takes this address for its own, wherever Internet has put it. A test can thus let
    /// the two differ. Without a world it is the shared one that answers.
    /// </summary>
    Func<Call, Answer> ServerAt(string address, ServerWorld? world = null) =>
        call => (world ?? _world).Server.Answer(call with { OwnAddresses = [new(address)] });

    /// <summary>The folder of the server at this address, with a secret that opens an account there.</summary>
    DataFolder Keep(string address, string secret) => Keep(_folders.Open(new(address)), secret);

    /// <summary>
    /// Preferences need a running loop, so one is made for the moment of writing and disposed of
    /// before the folder is returned.
    /// </summary>
    DataFolder Keep(DataFolder folder, string secret)
    {
        using var loop = NewLoop();
        var preferences = GameLoop.AddForRun(new Preferences(folder));
        preferences.SetSecret(Preferences.Token, secret);
        preferences.SetText("secret that nobody can read any more", "CfDJ8");
        return folder;
    }

    /// <summary>Starts the game with this address, and has it say something there.</summary>
    KnownServer Visit(string address)
    {
        // All is built anew, as at a start of the game: what one visit knows of another has gone
        // through the files in the folders.
        using var loop = NewLoop();
        var web = new Web(loop, _internet, null);
        var server = new KnownServer(loop.Time, _folders, _folders.Open(new(address)), new(address));
        // The server is introduced before the request is sent; it is this meeting that makes the
        // client ask who is there first.
        web.Meet(server);
        web.SendAsync(new($"{address}/users/createToken") { Body = "a secret" }).Wait();
        return server;
    }

    GameLoop NewLoop() => new(new GameThread(), _world.Time) { KeepsWorkOnItsThread = true };

    /// <summary>Who answers at which address.</summary>
    sealed class Internet : HttpMessageHandler
    {
        /// <summary>
        /// Kept by host and port, without the scheme. A default port is left out, so the key for an
        /// https address is its bare host name.
        /// </summary>
        readonly Dictionary<string, Func<Call, Answer>> _servers = [];

        /// <summary>What any server has heard but the question who it is.</summary>
        public List<string> Told { get; } = [];

        /// <summary>
        /// Holds the newest answer to the question who a server is, for the test that plays an
        /// earlier one again.
        /// </summary>
        public Answer LastAnswer { get; private set; } = Answer.NotFound;

        public Func<Call, Answer> this[string address]
        {
            // Replaces who stands at the address; nothing else changes, as when another server
            // takes over a place.
            set => _servers[new Uri(address).Authority] = value;
        }

        protected override Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken stop)
        {
            // A request without a body is read as an empty text.
            using var reader = new StreamReader(request.Content?.ReadAsStream(stop) ?? Stream.Null);
            var call = new Call(request.Method.Method, request.RequestUri!, reader.ReadToEnd());
            // The question alone reaches the server's code, and an address where no test has put
            // one makes the lookup throw. All other requests end in Told and get an empty answer,
            // so their bodies can be checked for leaks.
            if (call.Address.AbsolutePath == "/recognise")
                LastAnswer = _servers[call.Address.Authority](call);
            else
                Told.Add(call.Body);
            var answer = call.Address.AbsolutePath == "/recognise" ? LastAnswer : Answer.Text("");
            return Task.FromResult(new HttpResponseMessage((HttpStatusCode)answer.Status) { Content = new ByteArrayContent(answer.Body) });
        }
    }
}
