/*
 * Ranks the givers of a club for two weeks on the shared ranking panel and adds the prizes.
 * Opening closes the gifts panel and sends the request through the base class, which calls prepare
 * with the answer before each drawing. There the prize table is read from the same answer, and the
 * list gets a function that turns a place into a control made by setReward.
 */
using Avalonia.Controls;

namespace Game;

/// <summary>What a place of the week earns.</summary>
public sealed record Giftstarsreward(int rewardsQuantity, string assetType)
{
    public static Giftstarsreward read(Payload prize) => new(prize["rewards"].Int ?? 0, prize["assetType"].Text ?? "");
}

/// <summary>The givers of this week and the last, with the prizes of the first three on the podium.</summary>
public sealed class Weeklygiftstars : Clubranking<Weeklygiftstars>
{
    protected override string title => "Weekly gift stars";

    protected override string rules => "Each week the three biggest givers in this room win a prize, if they have 2,000 points or more.";

    protected override string rulesEvent => "open_weeklygift_rules";

    protected override Clubperiod[] periods { get; } =
    [
        new("This week", "clubGiftWeekly", "weekly_gift_last24hrs"),
        new("Last week", "clubGiftsLastWeek", "weekly_gift_lastweek"),
    ];

    public void openWeeklyGiftStarsPanel()
    {
        connection.CallFireBase("weekly_gift_listbutton");
        Clubgiftsuimanager.instance.closeGiftsPanel();
        open("sendClubGiftsRank", "clubGiftsSent");
        view.headline.Picture = Art.Picture("gift");
        view.headline.say("Prizes for the first three");
    }

    /// <summary>Both weeks have the one table of prizes.</summary>
    protected override void prepare(Payload answer)
    {
        var prizes = answer["weeklyRewards"].ListOf(Giftstarsreward.read) ?? [];
        view.list.hasRowsForWinners = true;
        // Place 1 takes prizes[0]. A place beyond the table gives null, for which setReward
        // returns an empty panel instead of an amount.
        view.list.prizeOf = place => setReward(prizes.ElementAtOrDefault(place - 1));
    }

    static Control setReward(Giftstarsreward? prize) => prize is null ? new Panel() : new Amount
    {
        Picture = Art.Picture(prize.assetType switch { "diamonds" => "gem", "coins" => "coin", _ => "gift" }),
        Text = $"{prize.rewardsQuantity}",
    };
}
