namespace Game;

/// <summary>Who a sign-in service says the player is, with the proof that the game server checks. None of it is logged.</summary>
public sealed record Credential(bool isFacebook, string id, string name, string dpUrl, string proof)
{
    /// <summary>The picture at <c>dpUrl</c> as base64 text; empty if it has not come.</summary>
    public string imageString { get; init; } = "";

    public List<string> facebookfriendsList { get; init; } = [];

    public override string ToString() => nameof(Credential);
}

// The two ways in besides the guest's.
public sealed partial class Socketconnection
{
    const string noSocialId = "no id";

    /// <summary>Of the sign-in that has just been made. A remembered player has only the token.</summary>
    public Credential? credential { get; set; }

    /// <summary>False for a guest, also for one whom another server has linked by ways of its own: the device id opens those.</summary>
    public Func<bool> needsProof { get; set; } = () => false;

    /// <summary>Gets a new proof when the token is gone or rejected; null while the service can't be reached.</summary>
    public Func<Task<Credential?>> renewCredential { get; set; } = () => Task.FromResult<Credential?>(null);

    public bool fbLogin => getfacebookLoginStatus() == "yes";

    public bool isSocialLogin => fbLogin || getappleLoginStatus() == "yes";

    /// <summary>The player is signed in without a tap.</summary>
    public bool isRemembered => isSocialLogin || getGuestLoginState() == "yes";

    /// <summary>The id at the sign-in service.</summary>
    public string socialId => fbLogin ? getFacebookSpecificToken() : stored.GetText("appleUserID");

    public string getfacebookLoginStatus() => stored.GetText("facebooklogin", "no");

    public string getappleLoginStatus() => stored.GetText("applelogin", "no");

    public string getFacebookSpecificToken() => stored.GetText("facebookspecificid");

    /// <summary>One kind at a time: the others are cleared.</summary>
    public void rememberLogin(bool isFacebook, string id)
    {
        forgetLogins();
        stored.SetText(isFacebook ? "facebooklogin" : "applelogin", "yes");
        stored.SetText(isFacebook ? "facebookspecificid" : "appleUserID", id);
    }

    public void forgetLogins()
    {
        setGuestLoginState("no");
        stored.SetText("facebooklogin", "no");
        stored.SetText("facebookspecificid", noSocialId);
        stored.SetText("applelogin", "no");
        stored.Delete("appleUserID");
    }

    /// <summary>The server has the last word on what kind of account this is.</summary>
    public void takeLoginKind(Payload profile)
    {
        if (profile.Has("FB") || profile.Has("apple"))
        {
            rememberLogin(profile.Has("FB"), profile["FB"]["id"].Text ?? profile["apple"]["id"].Text ?? socialId);
            return;
        }

        forgetLogins();
        setGuestLoginState("yes");
    }

    (string, string)[] handshake()
    {
        (string, string)[] guest =
        [
            ("namesLastHandled", "yes"), ("followsSeat", "yes"), ("showsBriskly", "yes"), ("takesTurnBack", "yes"),
            ("accessToken", getToken()), ("deviceOS", deviceOS), ("deviceId", deviceId), ("version", version),
        ];
        return credential switch
        {
            { isFacebook: false } apple => [.. guest, ("appleToken", apple.proof)],
            { id: not "", name: not "", dpUrl: not "" } person =>
            [
                .. guest, ("fbDpUrl", person.dpUrl), ("fbName", person.name), ("fbId", person.id), ("imageSource", "facebook"),
                ("fbToken", person.proof),
            ],
            _ => guest,
        };
    }
}
