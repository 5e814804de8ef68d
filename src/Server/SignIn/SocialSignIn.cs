namespace Server;

/// <summary>
/// Which account a proven identity opens. Its first sign-in takes over the guest of that device with all they have earned.
/// From then on the device id opens that account no more.
/// </summary>
public sealed class SocialSignIn
{
    const string GiftKey = "signIn";

    readonly GameServer _server;
    readonly SignInService _service;

    public SocialSignIn(GameServer server)
    {
        _server = server;
        _service = server.Feature<SignInService>();
        server.Main.Admits = Admits;
    }

    /// <summary>The keys under which a token request or a handshake carries a proof.</summary>
    internal static string? ProofIn(Func<string, string?> valueOf) =>
        valueOf("fbToken") is { Length: > 0 } proof ? proof : valueOf("appleToken") is { Length: > 0 } other ? other : null;

    /// <summary>A guest gets the gift that the login page shows on this way in; a new account has had it as its sign-up gift.</summary>
    internal void Link(Identity person, Account account, bool wasGuest)
    {
        string name = account.Name;
        _server.Wallets.Book(account, Reasons.SignIn, give: wasGuest ? Tables.SignUpGift : [], once: GiftKey, alsoWrite: () =>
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
        });
    }

    /// <summary>A client may keep its token and show the proof in the handshake. Rejected, it asks for the token that fits.</summary>
    bool Admits(Account account, Uri address)
    {
        if (ProofIn(address.Parameter) is not { } proof || _service.Check(proof) is not { } person)
            return true;
        if (account.Identity is null && _service.AccountOf(person) is null)
            Link(person, account, wasGuest: true);
        return account.Identity == person;
    }
}
