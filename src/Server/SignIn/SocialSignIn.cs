namespace Server;

/// <summary>
/// Which account a proven identity opens. Its first sign-in takes over the guest of that device with all they have earned.
/// From then on the device id opens that account no more.
/// </summary>
public sealed class SocialSignIn
{
    readonly GameServer _server;
    readonly SignInService _service;

    public SocialSignIn(GameServer server)
    {
        _server = server;
        _service = server.Feature<SignInService>();
        server.Database.Upgrade("linkedDevices",
            "CREATE TABLE linked_devices (device_hash TEXT NOT NULL, kind TEXT NOT NULL, PRIMARY KEY (device_hash, kind))");
        server.Main.Admits = Admits;
    }

    /// <summary>The keys under which a token request or a handshake carries a proof.</summary>
    internal static string? ProofIn(Func<string, string?> valueOf) =>
        valueOf("fbToken") is { Length: > 0 } proof ? proof : valueOf("appleToken") is { Length: > 0 } other ? other : null;

    /// <summary>Linking frees the device for a new guest, who is then no newcomer.</summary>
    internal bool HasLinked(string deviceId) =>
        _server.Database.Number("SELECT COUNT(*) FROM linked_devices WHERE device_hash = ?1", Secrets.Hash(deviceId)) > 0;

    /// <summary>
    /// A guest gets the gift that the login page shows on this way in, once for each device and way.
    /// A new account has just had it as its sign-up gift.
    /// </summary>
    /// <returns>Whether it was paid.</returns>
    internal bool Link(Identity person, Account account)
    {
        string name = account.Name;
        string device = _server.Accounts.DeviceHashOf(account);
        bool hasGift = account.HasConnected && _server.Database.Number(
            "SELECT COUNT(*) FROM linked_devices WHERE device_hash = ?1 AND kind = ?2", device, person.Kind) == 0;
        _server.Wallets.Book(account, Reasons.SignIn, give: hasGift ? Tables.SignUpGift : [], alsoWrite: () =>
        {
            _server.Database.OnRollback(() =>
            {
                account.Identity = null;
                account.Name = name;
            });
            account.Identity = person;
            account.Name = name == account.Username ? person.Name : name;
            _service.Link(person, account);
            _server.Accounts.ReleaseDevice(account);
            _server.Database.Execute("INSERT OR IGNORE INTO linked_devices VALUES (?1, ?2)", device, person.Kind);
        });
        return hasGift;
    }

    /// <summary>A client may keep its token and show the proof in the handshake. Rejected, it asks for the token that fits.</summary>
    bool Admits(Account account, Uri address)
    {
        if (ProofIn(address.Parameter) is not { } proof || _service.Check(proof) is not { } person)
            return true;
        if (account.Identity is null && _service.AccountOf(person) is null)
            Link(person, account);
        return account.Identity == person;
    }
}
