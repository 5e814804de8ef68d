using System.Net;
using System.Text;
using Engine;
using Server;
using Storage;

namespace Start;

/// <summary>
/// The one server of all players on this machine. The first game to start runs it and the others join; when that game ends,
/// whichever comes next takes over, and running boards go on from the database.
/// </summary>
sealed class HouseServer(string data) : IAsyncDisposable
{
    const string AddressFile = "address";
    const int AnyPort = 0;
    const int LooksBeforeComplaint = 40;

    static readonly TimeSpan LookAgain = TimeSpan.FromMilliseconds(250);

    volatile string _address = "";
    Stream? _lock;
    LocalHost? _host;

    /// <summary>Where the server is now. Empty until it has started.</summary>
    public string Address => _address;

    public static DataFolder FolderIn(string data) => new(Path.Combine(data, "server"));

    /// <summary>Null while another program runs the server. The last one's address is removed: its port may be anybody's by now.</summary>
    public static Stream? TakeOver(DataFolder folder)
    {
        var ownership = FolderLock.Take(folder);
        if (ownership is not null)
            folder.Delete(AddressFile);
        return ownership;
    }

    public static void Announce(DataFolder folder, string address) => folder.Write(AddressFile, Encoding.UTF8.GetBytes(address));

    public async Task RunAsync()
    {
        try
        {
            var folder = FolderIn(data);
            await FollowUntilFreeAsync(folder);
            var settings = new ServerSettings { DataFolder = folder.Root, Log = Log.Line, OnDiskTrouble = TellPlayer };
            _host = await StartAsync(settings.WithEnvironment(Environment.GetEnvironmentVariable));
            _address = _host.Address.ToString();
            Announce(folder, _address);
        }
        catch (Exception fault)
        {
            Log.Line(fault is ServerStartException ? fault.Message : fault.ToString());
            Log.Trouble("The game's own server could not start. Close the game and try again.");
        }
    }

    public async ValueTask DisposeAsync()
    {
        if (_host is not null)
            await _host.DisposeAsync();
        _lock?.Dispose();
    }

    /// <summary>Of a disk that refuses to save the server itself tells all its players.</summary>
    static void TellPlayer(DiskTrouble trouble)
    {
        if (trouble == DiskTrouble.Unreadable)
            Log.Trouble("The file with the accounts was broken and has been put aside: the game starts afresh.");
        else if (trouble == DiskTrouble.MendedInPart)
            Log.Trouble("The file with the accounts was broken. What could be read was saved; the rest is as it was yesterday.");
    }

    async Task FollowUntilFreeAsync(DataFolder folder)
    {
        for (int looks = 1; (_lock = TakeOver(folder)) is null; looks++)
        {
            await Task.Delay(LookAgain);
            if (Encoding.UTF8.GetString(folder.Read(AddressFile) ?? []) is var announced && Web.IsHttp(announced))
                _address = announced;
            if (looks == LooksBeforeComplaint && _address == "")
                Log.Trouble("The game in the other window can't be reached. Close it to play here.");
        }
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
