/*
 * Plays each ad offer once undisturbed and once with a given trouble on the wire, and demands the
 * same gain from both. Offers says how to reach an offer and which request claims it; GainOfAd
 * walks that path, disturbs the claim, recovers, and lets GainOf read the result from the server.
 * A second test skips and fails the ad instead and expects no claim at all. The troubles and the
 * steps around an ad are shared with the rest of the class.
 */
using Server;

namespace Game.Tests;

// The same for the ads round a game and in the store. What they pay may be chance, so a run on a sound wire says what is due.
public sealed partial class PaidOnceTests
{
    const string AfterGame = "collectVideoRewardAfterGameEnd";
    const string Join = "joinPublicBoard";

    /// <summary>
    /// Each row holds the request that claims the reward, the key that starts the ad and the way to
    /// that key. Props for the coming game have no claim of their own: they travel with the request
    /// to join a board, so most of those rows also need the Start or Collect key afterwards.
    /// </summary>
    static readonly Dictionary<AdName, Offer> Offers = new()
    {
        [AdName.GameendvariantA] = new(AfterGame, "Claim", game => ToOffer(game, "variantA")),
        [AdName.GameendvariantB] = new(AfterGame, "Spin", game => ToOffer(game, "variantB")),
        [AdName.GameendvariantC] = new(AfterGame, "Stop", game => ToOffer(game, "variantC")),
        [AdName.GameendvariantD] = new(AfterGame, "Spin", game => ToOffer(game, "variantD")),
        [AdName.DoubleGameReward] = new(AfterGame, "Extra reward", game => ToOffer(game, "none")),
        [AdName.BonusGems] = new(AfterGame, "Bonus gems", game => ToOffer(game, "none")),
        [AdName.BonusCoins] = new(AfterGame, "Bonus coins", game => ToOffer(game, "none")),
        [AdName.BonusNP] = new(AfterGame, "Bonus points", ToResultOfLoyalPlayer),
        [AdName.Gametolobbyrewards] = new("collectVideoRewardGameToLobby", "Coins", game => game.GoHomeWithAds().ReachLadder().Pass(2)),
        [AdName.FreeUndo] = new(Join, "Free undo", game => game.GoHomeWithAds().SetUp(), Then: "Start"),
        [AdName.FreeSix] = new(Join, "Free six", game => game.GoHomeWithAds().SetUp(), Then: "Start"),
        [AdName.GametypevariantA] = new(Join, "Get both", game => ToStartOffer(game, Remoteads.bothProps)),
        [AdName.GametypevariantB] = new(Join, "Free Six", game => ToStartOffer(game, Remoteads.eachProp), Then: "Start"),
        [AdName.GametypevariantC] = new(Join, "Open", game => ToStartOffer(game, Remoteads.mystery), Then: "Collect"),
        [AdName.ShopReward] = new("collectVideoRewardInShop", "Free", game => game.GoHome().OpenShop(Shopsection.coins)),
        [AdName.Watchadfordiceunlock] = new("watchAdsForAsset", Watch, game => game.GoHome().TapEach("Dice", "Melon")),
    };

    /// <summary>A restart forgets what was earned for the coming game, and the membership that this test only pretends.</summary>
    public static IEnumerable<TheoryDataRow<AdName, Trouble>> OfferCases =>
        from offer in Offers
        from trouble in Enum.GetValues<Trouble>()
        where trouble != Trouble.None && (offer.Value.Claim, trouble) != (Join, Trouble.KilledOffline)
        where (offer.Key, trouble) != (AdName.BonusNP, Trouble.KilledOffline)
        select new TheoryDataRow<AdName, Trouble>(offer.Key, trouble);

    public static IEnumerable<TheoryDataRow<AdName>> OfferPurposes => Offers.Keys.Select(purpose => new TheoryDataRow<AdName>(purpose));

    /// <summary>
    /// Taking away the purposes that have a row, and the double chest, must leave AppOpen alone. A
    /// new purpose without a row fails here instead of going untested.
    /// </summary>
    [Fact]
    public void Every_purpose_that_is_ever_asked_for_has_its_row() =>
        Assert.Equal([AdName.AppOpen], Enum.GetValues<AdName>().Except([.. Gifts.Keys, .. Offers.Keys, AdName.DoubleChestBox]));

    [AvaloniaTheory]
    [MemberData(nameof(OfferCases))]
    public void An_offer_pays_on_a_bad_wire_what_it_pays_on_a_sound_one(AdName purpose, Trouble trouble)
    {
        // The undisturbed run is made once for a purpose and kept in Due, so the cases with other
        // troubles are measured against the same gain.
        if (!Due.ContainsKey(purpose))
            Due[purpose] = GainOfAd(purpose, Trouble.None);

        // Without this, an offer that paid nothing in either run would pass as equal.
        Assert.NotEmpty(Due[purpose]);
        Assert.Equal(Due[purpose], GainOfAd(purpose, trouble));
    }

    [AvaloniaTheory]
    [MemberData(nameof(OfferPurposes))]
    public void An_ad_that_is_skipped_or_fails_pays_nothing_and_leaves_the_offer_open(AdName purpose)
    {
        var offer = Offers[purpose];
        using var game = new Testgame();
        offer.Reach(game);
        game.World.Wire.Double(null);

        game.TapForAd(offer.AdKey, Adoutcome.skipped);
        Assert.True(game.Sees("Ad Skipped"));
        game.World.Wire.Cut();
        // The skipped ad has already stopped the meter, so its key now reads Claim. The other
        // offers keep the key they had.
        string key = purpose == AdName.GameendvariantC ? "Claim" : offer.AdKey;
        game.PassUntil(() => game.CanTap(key));
        game.TapForAd(key, Adoutcome.failed);
        game.Pass(3);

        Assert.True(game.CanTap(key));
        Assert.Empty(game.World.Wire.Received(offer.Claim));
        // Props and the mystery reward live in the client until a board is joined, so a wrongly
        // given one would show here and not in the ledger.
        Assert.False(State.userHaveFreeSix || State.userHaveFreeUndo || State.mysteryReward is not null);
        game.AssertPurseIsLedger();
    }

    static Dictionary<AdName, List<string>> Due { get; } = [];

    static List<string> GainOfAd(AdName purpose, Trouble trouble)
    {
        var offer = Offers[purpose];
        using var game = new Testgame();
        offer.Reach(game);
        // The trouble is handed in as an action, so that it strikes as the ad ends, when the claim
        // is about to go out.
        EndAd(game, offer.AdKey, Adoutcome.paid, () => Disturb(game, offer.Claim, trouble));
        // Several rows share a key name, such as Spin for variants B and D. This makes sure that
        // the row reached the ad it stands for.
        Assert.Equal(purpose, GoogleAdMobController.adMobController.currentAd);
        // Props reach the server only with this key; without it there would be nothing to disturb
        // or to count.
        if (offer.Then is { } key)
            game.TapWhenThere(key);
        game.Pass(.5);
        Recover(game, trouble);

        // A request that died with its line is not repeated unasked: the player presses Start again.
        if (offer.Claim == Join && !Scenemanager.onBoard)
            StartAgain(game);
        // Rewards may still be waiting on the board to be claimed by hand. They are taken before
        // the gain is read.
        if (Scenemanager.onBoard && game.Sees("Your rewards"))
            game.TapEach("Claim");
        game.Pass(3);
        game.AssertPurseIsLedger();
        return GainOf(game);
    }

    /// <summary>
    /// Presses Start in the set-up, and once more if the head start offer comes up in between. It
    /// returns only when the player is on a board, since the props are read from the seat there.
    /// </summary>
    static void StartAgain(Testgame game)
    {
        game.SetUp().TapEach("Start");
        if (game.Sees("A head start"))
        {
            // Until then only the keys that start an ad have such a name.
            game.PassUntil(() => game.Names().Contains("Start"));
            game.Tap("Start");
        }

        game.PassUntil(() => Scenemanager.onBoard);
    }

    /// <summary>
    /// Gathers the gain from three places on the server: ledger rows for the four ad reasons,
    /// written like "250 coins"; the extras the player brought to the board, if there are any; and
    /// the ads counted towards dice. Two runs are equal only if all of these agree in content and
    /// order.
    /// </summary>
    static List<string> GainOf(Testgame game)
    {
        string[] reasons = [Reasons.AdAfterGame, Reasons.AdLadder, Reasons.Mystery, Reasons.ShopVideo];
        List<string> gain = [.. reasons.SelectMany(game.Paid).Select(item => $"{item.quantity} {item.name}")];
        if (game.World.Server.Boards.StakeOf(game.Account)?.PlayerOf(game.Account)?.Extras is { } extras && extras != new Extras())
            gain.Add($"{extras}");

        // The dice counts are asked for afresh, and the last answer is read, as earlier ones may
        // date from before the ad.
        State.send("dicesAdsDetail");
        game.Pass(.5);
        var dice = game.World.Wire.Sent("dicesAdsDetailSent")[^1]["userWatchAdHistory"].Items;
        gain.AddRange(dice.Where(entry => entry["adsCount"].Int > 0).Select(entry => entry.Json));
        return gain;
    }

    static void ToOffer(Testgame game, string variant) => game.GoHomeWithAds(end: variant).SitDown().Finish().Pass(2);

    /// <summary>
    /// With this variant on, Start opens the offer first, and the wait gives it time to appear.
    /// </summary>
    static void ToStartOffer(Testgame game, string variant)
    {
        game.GoHomeWithAds(start: variant).SetUp().Tap("Start");
        game.Pass(2.5);
    }

    /// <summary>
    /// Points need the consent of both sides: the server must let the account earn them, and the
    /// rules and the profile must tell the client so. All three are set before the client goes
    /// home, so that the edits catch these messages on their way.
    /// </summary>
    static void ToResultOfLoyalPlayer(Testgame game)
    {
        game.World.Server.Feature<AdRewards>().EarnsPoints = _ => true;
        game.World.Wire.Edit("rulesSent", rules => rules["cashWithDraw"] = true);
        game.World.Wire.Edit("profileSent", profile => profile["stats"]!["withDraw"] = true);
        ToOffer(game, "none");
    }

    /// <param name="Then">The key that brings what was earned to the server.</param>
    sealed record Offer(string Claim, string AdKey, Action<Testgame> Reach, string? Then = null);
}
