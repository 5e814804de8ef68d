using System.Text.Json.Nodes;

namespace Server;

/// <summary>Every lobby asks about videos, referrals and the league, and waits for the answers. This server offers none of them.</summary>
public sealed class ClosedOffers
{
    const int SecondsUntilAskedAgain = 24 * 60 * 60;

    public ClosedOffers(GameServer server)
    {
        server.Main.On("sendVideoReward", (session, _) =>
            session.Send("sendVideoRewardError", new() { ["remainingTime"] = SecondsUntilAskedAgain }));
        server.Main.On("sendReferrals", (session, _) => session.Send("referralsSent", NoReferrals()));
        server.Main.On("sendLeague", (session, _) => session.Send("leagueSent"));
    }

    static JsonObject NoReferrals() => new()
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
