using Wire;

namespace Server;

/// <summary>The pictures that players and clubs have uploaded, one for each owner, served as base64 text.</summary>
public sealed class Pictures
{
    /// <summary>In bytes, for an event that carries a picture.</summary>
    public const int LargestEvent = 1024 * 1024;

    const string Folder = "/pictures/";

    readonly GameServer _server;
    readonly Database _database;
    readonly Allowance _uploads;

    readonly PictureQueue _waiting = new();

    /// <summary>One at a time: it may take seconds, and there is other work beside the loop.</summary>
    bool _isLooking;

    public Pictures(GameServer server)
    {
        _server = server;
        _uploads = new(server.Time, times: 6, seconds: 60);
        _database = server.Database;
        _database.Upgrade("pictures", "CREATE TABLE pictures (owner TEXT PRIMARY KEY, text TEXT NOT NULL)");
        server.Accounts.DeleteAlong("pictures", "owner");
        server.Web.Get(Folder + "*", Serve);
    }

    /// <summary>Clients keep pictures by their address, so each picture has another. An old address shows the owner's newest.</summary>
    public static string PathOf(string owner, byte[] jpeg) => $"{Folder}{owner}.{Fingerprint.Of(jpeg)}.txt";

    /// <summary>Looks at an upload beside the loop, and then goes on if its account is still there.</summary>
    /// <param name="caller">The uploader's <see cref="Addresses.Caller"/>.</param>
    public void Check(Account uploader, string? caller, Payload base64, Action<PictureCheck> goOn)
    {
        var tooMany = new PictureCheck(null, Allowance.TooManyTries);
        if (!_uploads.TryUse(uploader.Id))
        {
            goOn(tooMany);
            return;
        }

        byte[] file = base64.File;
        var release = _server.Hold();
        var last = _waiting.Add(new(caller is null ? [uploader.Id] : [uploader.Id, caller], file, PictureCheck.CostOf(file), check =>
        {
            release();
            if (_server.Accounts.Find(uploader.Id) == uploader)
                goOn(check);
        }));
        if (last is not null)
            _server.Post(() => last.GoOn(tooMany));
        LookAtNext();
    }

    /// <param name="owner">An id of the server's own making.</param>
    /// <param name="jpeg">From a <see cref="PictureCheck"/>.</param>
    public string Store(string owner, byte[] jpeg)
    {
        _database.Execute("INSERT OR REPLACE INTO pictures VALUES (?1, ?2)", owner, Convert.ToBase64String(jpeg));
        return PathOf(owner, jpeg);
    }

    public void Remove(string owner) => _database.Execute("DELETE FROM pictures WHERE owner = ?1", owner);

    void LookAtNext()
    {
        if (_isLooking || _waiting.Take() is not { } upload)
            return;

        _isLooking = true;
        _server.Beside(() => PictureCheck.Of(upload.File), check =>
        {
            _isLooking = false;
            LookAtNext();
            upload.GoOn(check.GetAwaiter().GetResult());
        });
    }

    WebAnswer Serve(WebCall call) =>
        _database.Query("SELECT text FROM pictures WHERE owner = ?1", row => row.GetString(0), call.File.Split('.')[0]) is [var text]
            ? WebAnswer.Text(text)
            : WebAnswer.NotFound;
}
