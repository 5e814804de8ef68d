using System.Text.Json.Nodes;
using Wire;

namespace Server;

/// <summary>A device id opens its guest account. A social id in the request opens nothing: there is no proof to check it by.</summary>
public sealed class SignIn
{
    /// <summary>A request may bring the player's picture, as percent-encoded base64.</summary>
    const int LargestRequest = 2 * 1024 * 1024;

    /// <summary>A request has seven at most. Megabytes of tiny values would take many times their size in memory.</summary>
    const int MostValues = 200;

    readonly GameServer _server;

    /// <summary>Enough for a school class behind one router.</summary>
    readonly Allowance _newAccounts = new(times: 40, seconds: 3600);

    public SignIn(GameServer server)
    {
        _server = server;
        server.Web.Post("/users/createToken", LargestRequest, ReadDeviceId, CreateToken);
        server.Main.SignedIn += NoteFirstConnection;
    }

    /// <summary>The body has no form keys: it is one JSON text, percent-encoded as a whole.</summary>
    static string? ReadDeviceId(string body)
    {
        string json = Uri.UnescapeDataString(body);
        return json.AsSpan().CountAny(",[{") > MostValues ? null : Payload.Parse(json)["deviceId"].Text;
    }

    WebAnswer CreateToken(WebCall call, string? deviceId)
    {
        if (string.IsNullOrWhiteSpace(deviceId))
            return WebAnswer.Failure(400, "The request names no device.");
        if (!Secrets.IsSoundDeviceId(deviceId))
            return WebAnswer.Failure(400, "The device id must be a long random text.");
        if (_server.Accounts.OfDevice(deviceId) is null && !_newAccounts.TryUse(call.Caller, _server.Now))
            return WebAnswer.Failure(429, "Too many new accounts from this address. Try again later.");

        var account = _server.Accounts.OfDevice(deviceId) ?? _server.Accounts.AddGuest(deviceId, GiveGift);
        string token = _server.Tokens.Issue(account);
        var answer = new JsonObject { ["username"] = account.Username, ["id"] = account.Id, ["accessToken"] = token };
        if (!account.HasConnected)
            answer["rewards"] = Reward.List(Tables.SignUpGift);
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
