/*
 * Handles a client's requests about dice: buying one, choosing one for play, and earning one by
 * watching ads. Both ways of gaining a die end in Wallets.Book, after a look at OwnedDice so that
 * an owned die isn't given again. Ad counts are kept per account in the diceAds rows; CountAd
 * raises them, and Entry turns them into the JSON that SendProgress and CountAd send.
 */
using System.Text.Json.Nodes;
using System.Text.Json.Serialization;
using Wire;

namespace Server;

/// <summary>Dice are bought at the catalogue's price, unlocked by ads, and chosen for games.</summary>
public sealed partial class DiceShop
{
    const string AssetType = "Dice";

    readonly GameServer _server;
    readonly AccountRows<Progress> _progress;

    public DiceShop(GameServer server)
    {
        _server = server;
        _progress = new(server, "diceAds", DiceRecords.Default.Progress);
        server.Main.OnClaim("purchaseDice", Sell);
        server.Main.On("selectDice", Select);
        server.Main.On("dicesAdsDetail", (session, _) => SendProgress(session));
        server.Main.OnClaim("watchAdsForAsset", CountAd);
    }

    /// <summary>The client has changed its copy already, so the profile follows a refusal too.</summary>
    void Sell(Session session, Payload request)
    {
        var account = session.Account;
        // An unknown id and an owned die both skip the booking, so nobody pays twice for one die.
        if (Catalogue.DieOf(request["diceId"].Text) is { } die && !account.OwnedDice.Contains(die.Id))
            _server.Wallets.Book(account, Reasons.Dice, give: [Reward.Dice(die.Id)], take: [die.Price]);
        _server.Profiles.SendOwn(account);
    }

    void Select(Session session, Payload request)
    {
        var account = session.Account;
        // The id comes from the client, so it is kept only if the account owns that die.
        if (request["diceId"].Text is { } id && account.OwnedDice.Contains(id))
        {
            account.Dice = id;
            _server.Accounts.Save(account);
        }

        _server.Profiles.SendOwn(account);
    }

    void SendProgress(Session session)
    {
        var progress = _progress.Of(session.Account);
        session.Answer("dicesAdsDetailSent", () => new JsonObject
        {
            ["userWatchAdHistory"] = Json.List(Catalogue.AllDice.Where(die => die.Ads > 0), die =>
            {
                var entry = Entry(die, progress);
                entry["showAdButton"] = !session.Account.OwnedDice.Contains(die.Id);
                return entry;
            }),
        });
    }

    void CountAd(Session session, Payload report)
    {
        var account = session.Account;
        // Dice with Ads at 0 can't be unlocked this way and get no answer, nor do unknown ids and
        // other asset types.
        if (report["assetType"].Text != AssetType || Catalogue.DieOf(report["assetId"].Text) is not { Ads: > 0 } die)
            return;

        if (!account.OwnedDice.Contains(die.Id))
        {
            var progress = _progress.Of(account);
            int watched = progress.Watched.GetValueOrDefault(die.Id) + 1;
            progress.Watched[die.Id] = watched;
            _progress.Put(account, progress);
            // With Ads at 3, two reports only raise the count and the third books the die. A count
            // already past the goal pays too.
            if (watched >= die.Ads)
                _server.Wallets.Book(account, Reasons.Dice, give: [Reward.Dice(die.Id)]);
        }

        session.Send("watchAdsForAssetSent", Entry(die, _progress.Of(account)));
    }

    /// <summary>
    /// A die without a count reads as 0, and the count is capped: 7 watched of 5 required is shown
    /// as 5.
    /// </summary>
    static JsonObject Entry(Die die, Progress progress) => new()
    {
        ["assetId"] = die.Id,
        ["assetType"] = AssetType,
        ["quantity"] = 1,
        ["adsCount"] = Math.Min(progress.Watched.GetValueOrDefault(die.Id), die.Ads),
        ["requiredAdsCount"] = die.Ads,
    };

    sealed class Progress
    {
        /// <summary>Ads by dice id.</summary>
        public Dictionary<string, int> Watched { get; set; } = [];
    }

    [JsonSerializable(typeof(Progress))]
    sealed partial class DiceRecords : JsonSerializerContext;
}
