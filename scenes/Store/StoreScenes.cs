/*
 * Brings a test game to the shop, its payments, the dice page and the special offers for drawing.
 * Shop scenes go home and open a section; those about paying either stop at the payment with
 * TapEach or carry it through with Buy. Offers run through Offer, which allows a popup, queues it
 * and waits, while Promoted first turns on the server rule for it. Country, theme and rules are
 * set before the game goes home, because it takes them in on the way.
 */
namespace Scenes;

static class StoreScenes
{
    [Scene("store-coins")]
    static void Coins(Testgame game) => game.GoHome().OpenShop(Shopsection.coins);

    [Scene("store-gems-member")]
    static void GemsOfMember(Testgame game)
    {
        game.GoHome().AsMember();
        // Set after signing in, so it is not overwritten there, and before the shop opens, so the
        // section is built with it.
        State.firstInAppPurchaseStatus = true;
        game.OpenShop(Shopsection.gems);
    }

    [Scene("store-boosters")]
    static void Boosters(Testgame game) => game.GoHome().OpenShop(Shopsection.boosters);

    [Scene("store-video")]
    static void Video(Testgame game) => game.GoHome().OpenShop(Shopsection.video);

    [Scene("store-closed")]
    static void Closed(Testgame game)
    {
        // Closed before going home. The shop is then reached by its tab and not by OpenShop, as
        // there is no section to ask for.
        game.World.Server.Feature<Server.Store>().IsOpen = false;
        game.GoHome().TapEach("Shop");
    }

    [Scene("store-vip")]
    static void Vip(Testgame game) => game.GoHome().OpenShop(Shopsection.vip);

    [Scene("store-vip-long-prices")]
    static void VipInRupees(Testgame game)
    {
        // Set before Vip, which goes home and opens the shop in one go. The other scenes with long
        // prices keep the same order.
        game.StoreCountry = "PK";
        Vip(game);
    }

    [Scene("store-coins-long-prices")]
    static void CoinsInRupees(Testgame game)
    {
        game.StoreCountry = "PK";
        Coins(game);
    }

    [Scene("store-offer-long-prices")]
    static void OfferInRupees(Testgame game)
    {
        game.StoreCountry = "PK";
        OneTime(game);
    }

    [Scene("store-vip-member")]
    static void VipOfMember(Testgame game) => game.GoHome().AsMember().OpenShop(Shopsection.vip).TapEach("DOUBLE ON EVERY PURCHASE");

    [Scene("store-vip-questions")]
    static void Questions(Testgame game) => game.GoHome().OpenShop(Shopsection.vip).TapEach("FAQ");

    [Scene("store-vip-payment")]
    static void Trial(Testgame game) => game.GoHome().OpenShop(Shopsection.vip).TapEach("Try it free");

    /// <summary>
    /// Buy goes through the payment that Trial stops at, so this shows what follows it.
    /// Subscription then starts from here and must first put away the welcome with OK.
    /// </summary>
    [Scene("store-vip-welcome")]
    static void Welcome(Testgame game) => game.GoHome().OpenShop(Shopsection.vip).Buy("Try it free").Pass(2);

    [Scene("store-vip-subscription")]
    static void Subscription(Testgame game)
    {
        Welcome(game);
        game.TapEach("OK", "How To Cancel Subscription ?");
    }

    /// <summary>
    /// The button is found by its price, so this works only while the store shows dollars and the
    /// price stands in the section.
    /// </summary>
    [Scene("store-payment")]
    static void Payment(Testgame game) => game.GoHome().OpenShop(Shopsection.coins).TapEach("$6.99");

    [Scene("store-result")]
    static void Result(Testgame game) => game.GoHome().OpenShop(Shopsection.coins).Buy("$6.99").Pass(1.5);

    [Scene("store-result-package")]
    static void ResultOfPackage(Testgame game) => game.GoHome().OpenShop(Shopsection.video).Buy("$4.99").Pass(2);

    [Scene("store-first-purchase")]
    static void FirstPurchase(Testgame game)
    {
        Result(game);
        // Waits for OK to be offered, since the result is still playing when Result ends.
        game.TapWhenOffered("OK");
        game.Pass(1);
    }

    [Scene("store-on-board")]
    static void OnBoard(Testgame game)
    {
        game.GoHome().StartBoard();
        // Opens the offer the way a game in progress does when gems are short, without spending
        // any first.
        Shopdoor.offerMissing(Shopsection.gems, Popuppoint.bottom);
        game.Pass(.5);
    }

    [Scene("store-dice")]
    static void Dice(Testgame game)
    {
        game.GoHome();
        // Added to the client's list alone, after home and before the tab opens, so the page shows
        // owned dice without a purchase. OwnedEid has the server give them instead.
        State.playerPurchasedDices.AddRange(["dice-wood", "dice-pitch", "dice-ruby", "dice-cake"]);
        game.TapEach("Dice");
    }

    [Scene("store-dice-preview")]
    static void Preview(Testgame game)
    {
        game.GoHome().TapEach("Dice", "Melon");
        game.TapForAd("Watch");
        game.Pass(3.5);
    }

    [Scene("store-dice-six")]
    static void Six(Testgame game)
    {
        game.GoHome().TapEach("Dice", "Ruby");
        game.Pass(.8);
    }

    [Scene("store-dice-question")]
    static void Question(Testgame game) => game.GoHome().TapEach("Dice", "Wood", "Purchase");

    [Scene("store-dice-selected")]
    static void Selected(Testgame game)
    {
        Question(game);
        // Question ends at the purchase question. Buy answers it, and Select can be tapped only
        // after that.
        game.TapEach("Buy", "Select");
    }

    [Scene("store-offer-one-time")]
    static void OneTime(Testgame game) => Promoted(game, "oneTimeOffer", Popup.onetimeoffer);

    [Scene("store-offer-special")]
    static void Special(Testgame game) => Promoted(game, "specialOffer", Popup.specialofferpromotion);

    [Scene("store-offer-on-board")]
    static void SpecialOnBoard(Testgame game)
    {
        game.GoHome().StartBoard();
        Shopdoor.showSpecialOffer();
        game.Pass(1);
    }

    [Scene("store-offer-ramadan")]
    static void Ramadan(Testgame game)
    {
        // The theme belongs to the server and is set before Offer goes home, so the game starts
        // under it.
        game.World.Server.Deployment.Theme = "ramadan";
        Offer(game, Popup.ramadanpanel);
    }

    [Scene("store-offer-eid")]
    static void Eid(Testgame game)
    {
        game.World.Server.Deployment.Theme = "eid";
        // Two visits end before Offer goes home, so the popup is queued in a third one. The theme
        // is set ahead of them and holds for all three.
        game.GoHome().Kill();
        game.GoHome().Kill();
        Offer(game, Popup.eidpanel);
    }

    [Scene("store-offer-eid-owned")]
    static void OwnedEid(Testgame game)
    {
        // The dice come from the server some time after home is reached; asked for sooner, the
        // list could be empty and Single would throw. It also throws if two dice are called Eid.
        game.GoHome().PassUntil(() => State.dicePopulated);
        game.Own(Server.Reward.Dice(State.dicesFromServer.Single(dice => dice.name == "Eid").id));
        Eid(game);
    }

    static void Promoted(Testgame game, string rule, Popup popup)
    {
        // Turns on one rule and leaves the rest of the message as it is. The edit must stand
        // before Offer goes home, and the message must hold a promotionPanel, or the index fails
        // on null.
        game.World.Wire.Edit("rulesSent", rules => rules["promotionPanel"]![rule] = true);
        Offer(game, popup);
    }

    static void Offer(Testgame game, Popup popup)
    {
        // Allowed before it is queued, so the popup is not held back when its turn comes.
        game.GoHome().AllowedPopups.Add(popup);
        State.queuePopup(popup);
        game.Pass(2);
    }
}
