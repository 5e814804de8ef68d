using System.Text.Json.Nodes;
using Wire;

namespace Server;

/// <summary>What a player brings to one game. The mystery reward is paid when that game starts.</summary>
public sealed record Extras(bool FreeUndo = false, bool FreeSix = false, Reward? Mystery = null)
{
    /// <summary>Nothing proves that a box was opened, but its ad takes this long, and a game without a bet can be begun faster.</summary>
    static readonly TimeSpan BetweenMysteries = TimeSpan.FromSeconds(5);

    public static Extras Read(Payload request)
    {
        var largest = Tables.LargestMysteries.FirstOrDefault(reward => reward.Name == request["mysteryRewardName"].Text);
        int claimed = request["mysteryRewardQuantity"].Int ?? 0;
        var mystery = largest is not null && claimed > 0 ? largest with { Quantity = Math.Min(claimed, largest.Quantity) } : null;
        return new(request["freeUndo"].Flag == true, request["freeSix"].Flag == true, mystery);
    }

    /// <summary>What was paid, if anything.</summary>
    internal Reward? PayMystery(GameServer server, Account account)
    {
        if (Mystery is null || server.Now < account.NextMystery)
            return null;

        long dailyLimit = Tables.MostMysteriesADay * Tables.LargestMysteries.First(largest => largest.Name == Mystery.Name).Quantity;
        if (server.Ledger.Sum(account, Mystery.Name, Reasons.Mystery, server.Calendar.Today) + Mystery.Quantity > dailyLimit)
            return null;

        account.NextMystery = server.Now + BetweenMysteries;
        server.Wallets.Book(account, Reasons.Mystery, give: [Mystery]);
        return Mystery;
    }

    internal JsonObject ToJson() => new()
    {
        ["freeUndo"] = FreeUndo,
        ["freeSix"] = FreeSix,
        ["mysteryRewardName"] = Mystery?.Name,
        ["mysteryRewardQuantity"] = Mystery?.Quantity,
    };
}
