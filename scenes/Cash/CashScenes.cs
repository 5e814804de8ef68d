/*
 * Follows a player through the cash programme: invitation, joining, packages, account, address,
 * code, withdrawal and leaving. Joined is the common start for a member, while scenes about
 * leaving use JoinAsPayingPlayer. Address, Letter and Code form a chain in which each runs the one
 * before, so a changed step moves the later ones too. Server settings are made before GoHome, so
 * that the client meets them on arrival.
 */
using Server;

namespace Scenes;

static class CashScenes
{
    /// <summary>
    /// One entry for each status, with the fields that vary: a reason that is null, filled or
    /// empty, and an account number in the last one alone.
    /// </summary>
    const string History = """
        {"withDrawHistory":[
          {"status":"pending","amount":"$1","nuzoPoints":1000,"date":"2026-03-14","reason":null},
          {"status":"rejected","amount":"$0.50","nuzoPoints":500,"date":"2026-03-12",
           "reason":"The bank has turned it down. Please choose another bank."},
          {"status":"approved","amount":"$3","nuzoPoints":2500,"date":"2026-03-08","reason":"","accountNumber":"•••87"}]}
        """;

    /// <summary>
    /// Time given to a banner after joining or submitting, so that it does not cover the picture.
    /// </summary>
    const double BannerSeconds = 3;

    [Scene("cash-invitation")]
    static void Invitation(Testgame game)
    {
        // The popup is allowed before it is queued; GivenBack keeps the same order before it buys.
        game.GoHome().AllowedPopups.Add(Popup.cashwithdraw);
        State.queuePopup(Popup.cashwithdraw);
        game.Await("Have a look");
    }

    [Scene("cash-soon")]
    static void Soon(Testgame game)
    {
        game.World.Server.Feature<CashProgramme>().IsOpen = false;
        game.GoHome().TapEach("Rewards", "NuzoCash");
    }

    [Scene("cash-stranger")]
    static void Stranger(Testgame game) => game.GoHome().OpenDashboard();

    [Scene("cash-terms")]
    static void Terms(Testgame game) => game.GoHome().OpenDashboard().TapEach("Free Join");

    /// <summary>
    /// Leaves and joins again at once, since it is the return that leads to the frozen state.
    /// </summary>
    [Scene("cash-frozen")]
    static void Frozen(Testgame game) =>
        game.GoHome().JoinAsPayingPlayer().OpenDashboard().TapEach("Leave the programme", "Leave", "Free Join", "Accept");

    [Scene("cash-loyal")]
    static void Loyal(Testgame game)
    {
        game.World.Server.Deployment.Notice = "Double points on Friday";
        Joined(game);
    }

    [Scene("cash-earn")]
    static void Earn(Testgame game) => Joined(game).TapEach("How to earn");

    [Scene("cash-faq")]
    static void Faq(Testgame game) => game.GoHome().OpenDashboard().TapEach("FAQ");

    [Scene("cash-country")]
    static void Country(Testgame game) => Joined(game).TapEach("Withdraw", "United States");

    [Scene("cash-packages")]
    static void Packages(Testgame game) => Joined(game).OpenPackages().Pass(BannerSeconds);

    [Scene("cash-form")]
    static void Form(Testgame game) => Joined(game).TapEach("Bank account", "Select Your Bank");

    /// <summary>
    /// The smallest package is tapped twice: the first tap leads to the account form, and after
    /// that is submitted the second goes on to the address.
    /// </summary>
    [Scene("cash-address")]
    static void Address(Testgame game) =>
        Joined(game).OpenPackages().TapSmallestPackage().SubmitAccount().TapSmallestPackage().Pass(BannerSeconds);

    [Scene("cash-letter")]
    static void Letter(Testgame game)
    {
        Address(game);
        game.TapEach("Get code");
    }

    [Scene("cash-code")]
    static void Code(Testgame game)
    {
        Letter(game);
        game.TapEach("OK");
        game.Type("Verification code", "4827");
    }

    /// <summary>
    /// Stops one tap short of Success, which shares the preparation and adds Buy.
    /// </summary>
    [Scene("cash-confirm")]
    static void Confirm(Testgame game) => game.GoHome().PrepareWithdrawal();

    [Scene("cash-success")]
    static void Success(Testgame game) => game.GoHome().PrepareWithdrawal().TapEach("Buy");

    [Scene("cash-history")]
    static void Withdrawals(Testgame game)
    {
        Joined(game).TapEach("Withdrawal history");
        // The prepared list is delivered after the page is open, so it is what the page shows
        // whatever the server holds for this player.
        game.Hear("withDrawHistorySent", History).Pass(.3);
    }

    [Scene("cash-leave")]
    static void Leave(Testgame game) => game.GoHome().JoinAsPayingPlayer().OpenDashboard().TapEach("Leave the programme");

    [Scene("cash-leave-and-buy")]
    static void LeaveAndBuy(Testgame game)
    {
        game.GoHome().JoinAsPayingPlayer().Pass(BannerSeconds);
        // A member asks for coins here, which brings up the offer to leave and buy that GivenBack
        // then accepts.
        game.AskFor(Shopsection.coins);
    }

    [Scene("cash-given-back")]
    static void GivenBack(Testgame game)
    {
        LeaveAndBuy(game);
        game.AllowedPopups.Add(Popup.gemsandcoinsaddbackack);
        game.Buy("Leave and buy").Await("All yours again");
    }

    static Testgame Joined(Testgame game)
    {
        game.GoHome().OpenDashboard().JoinProgramme().Pass(BannerSeconds);
        return game;
    }
}
