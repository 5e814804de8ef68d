using System.Text.Json.Nodes;
using Wire;

namespace Server;

/// <summary>A device id opens its guest account. A social id in the request opens nothing: there is no proof to check it by.</summary>
public sealed class SignIn
{
    public static readonly IReadOnlyList<Reward> Gift = [Reward.Coins(25_000), Reward.Diamonds(50)];

    /// <summary>Lets a new player into the members' rooms.</summary>
    public static readonly TimeSpan TrialMembership = TimeSpan.FromDays(30);

    readonly GameServer _server;

    public SignIn(GameServer server)
    {
        _server = server;
        server.Web.Post("/users/createToken", CreateToken);
        server.Main.SignedIn += NoteFirstConnection;
    }

    WebAnswer CreateToken(WebCall call)
    {
        // The body has no form keys: it is one JSON text, percent-encoded as a whole.
        string? deviceId = Payload.Parse(Uri.UnescapeDataString(call.Body))["deviceId"].Text;
        if (string.IsNullOrWhiteSpace(deviceId))
            return WebAnswer.Failure(400, "The request names no device.");

        var account = _server.Accounts.OfDevice(deviceId) ?? _server.Accounts.AddGuest(deviceId, GiveGift);
        string token = _server.Tokens.Issue(account);
        var answer = new JsonObject { ["username"] = account.Username, ["id"] = account.Id, ["accessToken"] = token };
        if (!account.HasConnected)
            answer["rewards"] = Reward.List(Gift);
        return WebAnswer.Json(answer);
    }

    void GiveGift(Account account)
    {
        foreach (var reward in Gift)
            account.Credit(reward, _server.Now);
        account.MembershipEnd = _server.Now + TrialMembership;
    }

    void NoteFirstConnection(Session session)
    {
        if (session.Account.HasConnected)
            return;
        session.Account.HasConnected = true;
        _server.Accounts.Save(session.Account);
    }
}
