using System.Text.Json.Nodes;
using Wire;

namespace Server;

/// <summary>A device id opens its guest account, and a proof of the sign-in service its person's. A bare social id opens nothing.</summary>
public sealed class SignIn
{
    /// <summary>A request may bring the player's picture, as percent-encoded base64.</summary>
    const int LargestRequest = 2 * 1024 * 1024;

    /// <summary>A request has eight at most. Megabytes of tiny values would take many times their size in memory.</summary>
    const int MostValues = 200;

    readonly GameServer _server;

    /// <summary>Enough for a school class behind one router.</summary>
    readonly Allowance _newAccounts;

    public SignIn(GameServer server)
    {
        _server = server;
        _newAccounts = new(server.Time, times: 40, seconds: 3600);
        server.Web.Post("/users/createToken", LargestRequest, Read, CreateToken);
        server.Main.SignedIn += NoteFirstConnection;
    }

    static WebAnswer TooManyAccounts => WebAnswer.Failure(429, "Too many new accounts from this address. Try again later.");

    /// <summary>The body has no form keys: it is one JSON text, percent-encoded as a whole.</summary>
    static Payload Read(string body)
    {
        string json = Uri.UnescapeDataString(body);
        return json.AsSpan().CountAny(",[{") > MostValues ? default : Payload.Parse(json);
    }

    WebAnswer CreateToken(WebCall call, Payload request)
    {
        string? deviceId = request["deviceId"].Text;
        if (string.IsNullOrWhiteSpace(deviceId))
            return WebAnswer.Failure(400, "The request names no device.");
        if (!Secrets.IsSoundDeviceId(deviceId))
            return WebAnswer.Failure(400, "The device id must be a long random text.");
        if (SocialSignIn.ProofIn(key => request[key].OnlyText) is { } proof)
            return OpenByProof(call, deviceId, proof, request);
        return GuestOf(call, deviceId) is { } guest ? Admit(guest, ReferrerIn(request, deviceId)) : TooManyAccounts;
    }

    WebAnswer OpenByProof(WebCall call, string deviceId, string proof, Payload request)
    {
        var service = _server.Feature<SignInService>();
        if (service.Check(proof) is not { } person)
            return WebAnswer.Failure(401, "The sign-in service does not know this proof.");
        string referrerId = ReferrerIn(request, deviceId);
        if (service.AccountOf(person) is { } known)
            return Admit(known, referrerId);
        if (GuestOf(call, deviceId) is not { } guest)
            return TooManyAccounts;

        bool hasLinkingGift = _server.Feature<SocialSignIn>().Link(person, guest);
        _server.Feature<ProfileEdits>().TakeSocialPicture(guest, call.Caller, request["image"], () => _server.Profiles.SendOwn(guest));
        return Admit(guest, referrerId, hasLinkingGift);
    }

    /// <summary>Or a player could link and log out, or delete the account, and invite themselves, again and again.</summary>
    string ReferrerIn(Payload request, string deviceId) =>
        _server.Feature<SocialSignIn>().HasLinked(deviceId) || _server.Feature<Referrals>().HasCounted(deviceId)
            ? "" : request["referralId"].Text ?? "";

    /// <summary>Null if the device has none and its address has made too many.</summary>
    Account? GuestOf(WebCall call, string deviceId) =>
        _server.Accounts.OfDevice(deviceId)
        ?? (_newAccounts.TryUse(call.Caller) ? _server.Accounts.AddGuest(deviceId, GiveGift) : null);

    WebAnswer Admit(Account account, string referrerId, bool hasLinkingGift = false)
    {
        string token = _server.Tokens.Issue(account);
        var answer = new JsonObject { ["username"] = account.Username, ["id"] = account.Id, ["accessToken"] = token };
        if (hasLinkingGift || !account.HasConnected)
            answer["rewards"] = Reward.List(Tables.SignUpGift);
        if (!account.HasConnected)
            _server.Feature<Referrals>().Welcome(account, referrerId, answer);
        return WebAnswer.Json(answer);
    }

    void GiveGift(Account account) => _server.Wallets.Book(account, Reasons.SignUp, give: Tables.SignUpGift);

    void NoteFirstConnection(Session session)
    {
        if (session.Account.HasConnected)
            return;
        session.Account.HasConnected = true;
        _server.Accounts.Save(session.Account);
    }
}
