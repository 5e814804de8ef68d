using System.Net;
using System.Text;
using Engine;
using Server;
using Storage;

namespace Start;

/// <summary>
/// The one server of all players on this machine. The first game to start runs it and the others join; when that game ends,
/// whichever comes next takes over, and running boards go on from the database. The server alone goes first: friends on other
/// machines reach only that.
/// </summary>
/// <param name="player">Of the player here, who may one day join this server elsewhere.</param>
sealed class HouseServer(string data, ServerFolders player) : IAsyncDisposable
{
    const string AddressFile = "address";
    const string ClaimFile = "claimed";

    /// <summary>There while friends on other machines can reach the server.</summary>
    const string OpenFile = "open-to-friends";

    const int AnyPort = 0;
    const int LooksBeforeComplaint = 40;

    static readonly TimeSpan LookAgain = TimeSpan.FromMilliseconds(250);

    /// <summary>Seldom, as it goes on for the whole game.</summary>
    static readonly TimeSpan LookForClaim = TimeSpan.FromSeconds(1);

    /// <summary>How long the server alone waits for the house. A claim that is older was left behind by a crash.</summary>
    static readonly TimeSpan LongestClaim = TimeSpan.FromSeconds(10);

    readonly CancellationTokenSource _closing = new();
    volatile string _address = "";
    Task _keeping = Task.CompletedTask;

    /// <summary>Where the server is now. Empty until it has started.</summary>
    public string Address => _address;

    /// <summary>The server alone has ended. This one goes on in its place, where no other machine reaches it.</summary>
    public Action? FriendsLost { get; set; }

    /// <summary>It holds the server's key, so nobody else may look into it, however it was copied here.</summary>
    public static DataFolder FolderIn(string data, string complaint = DataFolder.CannotSave)
    {
        var folder = new DataFolder(Path.Combine(data, "server"), complaint);
        folder.KeepPrivate();
        return folder;
    }

    /// <summary>For the server alone: a game that runs the house gives it back. Null if it is not to be had.</summary>
    /// <param name="tellWait">Called if it can't be had at once.</param>
    public static async Task<Stream?> ClaimAsync(DataFolder folder, Action tellWait)
    {
        folder.Write(ClaimFile, []);
        try
        {
            for (var waited = TimeSpan.Zero; waited < LongestClaim; waited += LookAgain)
            {
                if (TakeOver(folder) is { } ownership)
                    return ownership;
                if (waited == TimeSpan.Zero)
                    tellWait();
                await Task.Delay(LookAgain);
            }

            return null;
        }
        finally
        {
            folder.Delete(ClaimFile);
        }
    }

    /// <returns>The server's public key.</returns>
    public static async Task<string> AnnounceAsync(DataFolder folder, LocalHost host)
    {
        string key = await host.AskAsync(server => server.Feature<Recognition>().PublicKey);
        ServerFolders.NoteKey(folder, key);
        folder.Write(AddressFile, Encoding.UTF8.GetBytes(host.Address.ToString()));
        return key;
    }

    public static void NoteOpen(DataFolder folder) => folder.Write(OpenFile, []);

    public void Start() => _keeping = Task.Run(KeepHouseAsync);

    public async ValueTask DisposeAsync()
    {
        await _closing.CancelAsync();
        await _keeping;
        _closing.Dispose();
    }

    /// <summary>Null while another program runs the server. The last one's address is removed: its port may be anybody's by now.</summary>
    static Stream? TakeOver(DataFolder folder)
    {
        var ownership = FolderLock.Take(folder);
        if (ownership is not null)
        {
            folder.Delete(AddressFile);
            folder.Delete(OpenFile);
        }

        return ownership;
    }

    static bool IsClaimed(DataFolder folder) =>
        new FileInfo(folder.PathOf(ClaimFile)) is { Exists: true } claim && DateTime.UtcNow - claim.LastWriteTimeUtc < LongestClaim;

    /// <summary>Of a disk that refuses to save the server itself tells all its players.</summary>
    static void TellPlayer(DiskTrouble trouble)
    {
        if (trouble == DiskTrouble.Unreadable)
            Log.Trouble("The file with the accounts was broken and has been put aside: the game starts afresh.");
        else if (trouble == DiskTrouble.MendedInPart)
            Log.Trouble("The file with the accounts was broken. What could be read was saved; the rest is as it was yesterday.");
    }

    async Task KeepHouseAsync()
    {
        try
        {
            var folder = FolderIn(data);
            while (true)
                await RunUntilClaimedAsync(folder);
        }
        catch (OperationCanceledException) when (_closing.IsCancellationRequested)
        {
            // The game ends, and its server has ended with it.
        }
        catch (Exception fault)
        {
            Log.Line(fault is ServerStartException ? fault.Message : fault.ToString());
            Log.Trouble("The game's own server could not start. Close the game and try again.");
        }
    }

    async Task RunUntilClaimedAsync(DataFolder folder)
    {
        await using var ownership = await FollowUntilFreeAsync(folder);
        var settings = new ServerSettings { DataFolder = folder.Root, Log = Log.Line, OnDiskTrouble = TellPlayer };
        await using var host = await StartAsync(settings.WithEnvironment(Environment.GetEnvironmentVariable));
        Enter(await AnnounceAsync(folder, host), host.Address.ToString());
        while (!IsClaimed(folder))
            await Task.Delay(LookForClaim, _closing.Token);
    }

    async Task<Stream> FollowUntilFreeAsync(DataFolder folder)
    {
        for (int looks = 1; ; looks++)
        {
            bool hadFriends = looks > 1 && folder.Has(OpenFile);
            if (!IsClaimed(folder) && TakeOver(folder) is { } ownership)
            {
                if (hadFriends)
                    FriendsLost?.Invoke();
                return ownership;
            }

            await Task.Delay(LookAgain, _closing.Token);
            if (Encoding.UTF8.GetString(folder.Read(AddressFile) ?? []) is var announced && announced != _address && Web.IsHttp(announced))
                Enter(ServerFolders.KeyIn(folder), announced);
            if (looks == LooksBeforeComplaint && _address == "")
                Log.Trouble("The game in the other window can't be reached. Close it to play here.");
        }
    }

    /// <summary>Before the game can tell the server anything, the player's folder notes which it is.</summary>
    void Enter(string? key, string address)
    {
        if (key is not null)
            player.NoteOwn(key);
        _address = address;
    }

    /// <summary>On the port of the server before if that can be had: the pictures on the screen have it in their addresses.</summary>
    async Task<LocalHost> StartAsync(ServerSettings settings)
    {
        try
        {
            return await LocalHost.StartAsync(settings, IPAddress.Loopback, _address == "" ? AnyPort : new Uri(_address).Port);
        }
        catch (ServerStartException)
        {
            return await LocalHost.StartAsync(settings, IPAddress.Loopback, AnyPort);
        }
    }
}
