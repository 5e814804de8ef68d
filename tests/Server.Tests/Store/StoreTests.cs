/*
 * Buys and claims things in the shop as a client would and checks the answer's status and what the
 * account then holds. Payments go through Pay, which builds a web call with Receipt and hands it
 * directly to the server, while dice, videos and rules go through the player's socket events.
 * World supplies the server, the clock and the calendar, which tests move on to reach another day
 * or event. Order numbers matter: a repeated one stands for the same payment.
 */
using System.Text.Json.Nodes;

namespace Server.Tests;

public sealed class StoreTests : WorldTests
{
    const long Start = 25_000;
    const long Bonus = 5_000;

    Purchases Purchases => World.Server.Feature<Purchases>();

    /// <summary>The request with which a client reports a payment.</summary>
    internal static WebCall Receipt(ServerWorld world, string token, string payer, string paid, string order, string? asset = null)
    {
        // The receipt tells who paid and for what, and the form names what the client asks for.
        // The two agree unless a caller passes an asset of its own, which is how a mismatch is
        // made.
        var receipt = new JsonObject { ["order"] = order, ["account"] = payer, ["product"] = $"rivu.nuzo.game.{paid}" };
        string path = paid == StoreCatalogue.Membership.Id ? "/localStore/memberships" : "/purchases";
        string form = $"asset={asset ?? paid}&assetType=Shop&purchaseReceipt={Uri.EscapeDataString(receipt.ToJsonString())}";
        return new("POST", new(world.Address, path), form, $"Bearer {token}");
    }

    [Fact]
    public void Each_receipt_pays_once_the_first_brings_the_bonus_and_members_get_single_products_twice()
    {
        var player = World.Join();

        Assert.Equal(200, Pay(player, "coins.10k", "1"));
        // The restart shows that used orders are stored and not only remembered. Order 1 is then
        // refused for another product too, since the number alone counts.
        World.Restart();
        Assert.Equal(409, Pay(player, "coins.10k", "1"));
        Assert.Equal(409, Pay(player, "coins.2m", "1"));
        Assert.Equal(Start + 10_000 + Bonus, player.Account.Coins);

        Pay(player, "vip.week", "2");
        Pay(player, "coins.10k", "3");
        Pay(player, "specialoffer", "4");
        // Order 1 gave 10,000 and the bonus, order 3 gave 20,000 to the member, and orders 2 and 4
        // bring the other 10,000 of the 40,000.
        Assert.Equal((Start + Bonus + 40_000, Catalogue.EventBoard), (player.Account.Coins, player.Account.BoardSkin));
        // The membership adds 0 to what the player has spent, so the sum is 897.
        Assert.Equal([(player.Id, 199 + 0 + 199 + 499)], Purchases.Spenders());
    }

    [Theory]
    [InlineData("token", 401)]
    [InlineData("payer", 403)]
    [InlineData("asset", 400)]
    [InlineData("closed", 403)]
    public void A_receipt_that_does_not_fit_pays_nobody(string wrong, int status)
    {
        var (player, other) = (World.Join(), World.Join());
        World.Server.Feature<Store>().IsOpen = wrong != "closed";
        string token = wrong == "token" ? "stolen" : player.Token;
        // Each case spoils one thing: the token, the account in the receipt, the product asked
        // for, or the store, which is closed above. The rest of the call fits.
        var call = Receipt(World, token, wrong == "payer" ? other.Id : player.Id, "coins.10k", "1", wrong == "asset" ? "coins.2m" : null);

        Assert.Equal(status, World.Server.Answer(call).Status);
        // Neither the caller nor the one named in the receipt gains anything, and no purchase is
        // remembered.
        Assert.Equal((Start, Start, false), (player.Account.Coins, other.Account.Coins, Purchases.HasPurchased(player.Account)));
    }

    [Fact]
    public void What_the_purse_has_no_room_for_is_not_booked_and_waits()
    {
        var player = World.Join();
        long most = Tables.MostInWallet(Reward.CoinsName);
        // This leaves room for 9,999 coins, one too few for the product.
        World.Set(player.Account, Reward.Coins(most - 9_999));

        Assert.Equal(403, Pay(player, "coins.10k", "1"));
        World.Set(player.Account, Reward.Coins(0));
        // The same order number is accepted now, so the refusal can't have used it up.
        Assert.Equal(200, Pay(player, "coins.10k", "1"));
    }

    /// <summary>Clients lay the event's board only for kinds with a map.</summary>
    [Theory]
    [InlineData("miles", true)]
    [InlineData("worldcup", true)]
    [InlineData("goals", false)]
    [InlineData("cash", false)]
    [InlineData(SeasonEvent.Off, false)]
    public void The_events_board_is_on_sale_while_players_see_it(string season, bool isOnSale)
    {
        var player = World.Join();
        player.Emit("sendRules");
        // The shop's time is taken under the calendar's own event, to be compared after the
        // choice.
        string before = player.Last("rulesSent")["s3Urls"]["shop"].NeedText("time");

        World.Server.Feature<SeasonEvent>().Choice = season;
        player.Emit("sendRules");

        // It is March, and the calendar's event is a cup.
        var shop = player.Last("rulesSent")["s3Urls"]["shop"];
        var offer = GetJson(shop.NeedText("url"))["bundles"].Items.Single(bundle => bundle["_id"].Text == "specialoffer");
        Assert.Equal(isOnSale, offer["product"].Items.Any(item => item["name"].Text == Reward.BoardSkinName));
        // The time stays the same as long as the offer does, and changes when the board drops out
        // of it.
        Assert.Equal(isOnSale, before == shop["time"].Text);

        Pay(player, "specialoffer", "1");
        Assert.Equal(isOnSale ? Catalogue.EventBoard : Catalogue.PlainBoard, player.Account.BoardSkin);
        Assert.Equal(isOnSale, player.Account.OwnedBoardSkins.Contains(Catalogue.EventBoard));
    }

    /// <summary>April's event lays the board, and May's doesn't.</summary>
    [Theory]
    [InlineData(61, true)]
    [InlineData(62, false)]
    public void Who_has_paid_at_midnight_gets_what_the_last_month_offered(int daysSinceMarch, bool hasBoard)
    {
        // March and April have 61 days together, so counted from the first of March 61 days lead
        // to the first of May. On that day April's board is still handed over, and a day later it
        // isn't.
        var player = World.Join();
        World.Server.Calendar.Advance(TimeSpan.FromDays(daysSinceMarch));

        Pay(player, "specialoffer", "1");

        Assert.Equal(hasBoard, player.Account.OwnedBoardSkins.Contains(Catalogue.EventBoard));
    }

    [Fact]
    public void Nobody_can_fill_the_books_with_purchases()
    {
        var player = World.Join();

        // All 300 orders differ, so none is refused as a repetition. The first hundred are taken
        // and the others get 429.
        var answers = Enumerable.Range(0, 300).Select(order => Pay(player, "gems.16000", $"{order}")).CountBy(status => status).ToDictionary();

        Assert.Equal((100, 200), (answers[200], answers[429]));
        World.Time.Advance(TimeSpan.FromDays(1));
        // Order 299 was among those held back, and it is still good a day later.
        Assert.Equal(200, Pay(player, "gems.16000", "299"));
    }

    [Fact]
    public void A_dice_costs_the_catalogues_price_once_and_only_an_owned_one_is_selected()
    {
        var player = World.Join();
        // The second dice-wood must cost nothing, and neither of the last two may be gained or
        // selected. The price of 1 sent along is ignored: 25,000 - 5,000 = 20,000.
        foreach (string dice in new[] { "dice-wood", "dice-wood", "dice-sultan", "dice-none" })
        {
            player.Emit("purchaseDice", new JsonObject { ["diceId"] = dice, ["price"] = 1 });
            player.Emit("selectDice", new JsonObject { ["diceId"] = dice });
        }

        var profile = player.Last("profileSent");
        Assert.Equal((20_000, "dice-wood"), (profile["assets"]["coins"].Int, profile["dice"].Text));
        Assert.Equal(["dice-classic", "dice-wood"], profile["assets"]["dices"].Texts);
    }

    /// <summary>Each step: after so many hours the client claims six videos, of which so many are paid.</summary>
    [Theory]
    [InlineData(new[] { 0, 23, 1 }, new[] { 5, 0, 5 })]
    [InlineData(new[] { 0, 44, 4 }, new[] { 5, 5, 5 })]
    [InlineData(new[] { 100, 0, 0 }, new[] { 6, 4, 0 })]
    public void Free_videos_are_paid_by_the_rules_and_as_often_as_a_client_can_offer_them(int[] hours, int[] paid)
    {
        // Five videos are paid at once, none after 23 hours and five again after 24. After 100
        // hours ten have gathered: six claims are paid in the first step, four in the second and
        // none in the third.
        var player = World.Join();
        player.Emit("sendRules");
        foreach (var (wait, count) in hours.Zip(paid))
        {
            World.Server.Calendar.Advance(TimeSpan.FromHours(wait));
            long before = player.Account.Coins;
            // The quantity the client claims has no effect, as the sum below is counted with the
            // table's own.
            for (int video = 0; video < 6; video++)
                player.Emit("collectVideoRewardInShop", """{"name":"coins","quantity":99999,"sendProfile":true}""");
            Assert.Equal(count * Tables.ShopVideoCoins.Quantity, player.Account.Coins - before);
        }
    }

    int Pay(ScriptedPlayer player, string bundle, string order) =>
        World.Server.Answer(Receipt(World, player.Token, player.Id, bundle, order)).Status;
}
