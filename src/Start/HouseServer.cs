using System.Net;
using System.Text;
using Engine;
using Server;

namespace Start;

/// <summary>
/// The one server of all players on this machine. The first game to start runs it and the others join; when that game ends,
/// the next takes over at the same address, and running boards go on from the database.
/// </summary>
sealed class HouseServer(string data) : IAsyncDisposable
{
    const string AddressFile = "address";

    static readonly TimeSpan LookAgain = TimeSpan.FromMilliseconds(250);

    readonly TaskCompletionSource<string> _address = new();
    Stream? _lock;
    LocalHost? _host;

    public Task<string> Address => _address.Task;

    public static DataFolder FolderIn(string data) => new(Path.Combine(data, "server"));

    public static void Announce(DataFolder folder, string address) => folder.Write(AddressFile, Encoding.UTF8.GetBytes(address));

    public async Task RunAsync()
    {
        var folder = FolderIn(data);
        while ((_lock = FolderLock.Take(folder)) is null)
        {
            await Task.Delay(LookAgain);
            if (!Address.IsCompleted && folder.Read(AddressFile) is { } announced)
                _address.TrySetResult(Encoding.UTF8.GetString(announced));
        }

        try
        {
            folder.Delete(AddressFile);
            var settings = new ServerSettings { DataFolder = folder.Root, Log = Log.Line, DiskTrouble = Log.Trouble };
            _host = await LocalHost.StartAsync(settings, IPAddress.Loopback, Address.IsCompleted ? new Uri(Address.Result).Port : 0);
            _address.TrySetResult(_host.Address.ToString());
            Announce(folder, Address.Result);
        }
        catch (ServerStartException fault)
        {
            Log.Line(fault.Message);
            Log.Trouble("The game's own server could not start. Close the game and try again.");
        }
    }

    public async ValueTask DisposeAsync()
    {
        if (_host is not null)
            await _host.DisposeAsync();
        _lock?.Dispose();
    }
}
