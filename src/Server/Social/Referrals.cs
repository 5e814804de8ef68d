using System.Text.Json.Nodes;

namespace Server;

/// <summary>Every lobby asks about referrals and waits for the answer. There are none.</summary>
public sealed class Referrals
{
    public Referrals(GameServer server) => server.Main.On("sendReferrals", (session, _) => session.Send("referralsSent", None()));

    static JsonObject None() => new()
    {
        ["referrals"] = new JsonArray(),
        ["referralEarnings"] = new JsonArray(),
        ["minDiamonds"] = 0,
        ["maxDiamonds"] = 0,
        ["claimedReferralCount"] = 0,
        ["minRefGames"] = "",
        ["referralCount"] = 0,
    };
}
