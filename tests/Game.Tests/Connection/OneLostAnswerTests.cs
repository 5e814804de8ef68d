/*
 * Loses one named answer after the server has done its work, and checks that the player still gets
 * to see the result without a notice of failure. The table Requests holds the cases: a theory
 * takes one by its name, prepares the game, drops the answer, asks, and waits for the text that
 * proves the result. The remaining tests use a server whose acknowledgements are swallowed, so the
 * game has to learn by other means that a claim or purchase went through. ReachLadder serves both
 * kinds.
 */
namespace Game.Tests;

/// <summary>The line stands, and one single answer never comes. The player sees the truth all the same, and reads of no failure.</summary>
[Trait("Server", "any")]
public sealed class OneLostAnswerTests
{
    /// <summary>
    /// An entry gives the answer to lose, the steps before it, the step that asks, and the text to
    /// be seen. For the own place, 30,000 coins are earned first, so the text must end in 30K; a
    /// stale place would not show that.
    /// </summary>
    static readonly Dictionary<string, Request> Requests = new()
    {
        ["the daily videos"] = new("videoRewardSent", game => game.Kill(), game => game.Launch(), "Free Rewards. 6"),
        ["the own place"] = new(
            "userGlobalRanksSent",
            game => game.Earn(coins: 30_000).Kill(),
            game => game.GoHome().TapEach("Rankings", "Billionaire"),
            "My place: 100+, 30K"),
        ["the VIP rooms"] = new("vipBoardsSent", game => game.AsMember(), game => game.TapEach("VIP rooms"), "Take a seat in room"),
        ["a stranger at the table"] = new("isFriendBuddySent", game => game.SitDown(players: 4), game => game.TapSeat(1), "Add game buddy"),
        ["a new flag"] = new(
            "profileUpdated", game => game.OpenOwnProfile(), game => game.TapEach("Change flag", "Egypt", "Confirm"), "Change flag: Egypt"),
        ["what ads unlock"] = new("dicesAdsDetailSent", _ => { }, game => game.TapEach("Dice", "Melon"), "0/3"),
        ["an ad for a dice"] = new("watchAdsForAssetSent", game => game.TapEach("Dice", "Melon"), game => game.TapForAd("Watch"), "1/3"),
        ["the wait for the next pick"] = new("magicPicChosen", game => game.PickCard(), game => game.TapEach("Collect"), "Magic pick 3 H"),
        ["a rung of the ladder"] = new("profileSent", ReachLadder, game => game.TapForAd("Coins"), "24.6K"),
        ["a code by e-mail"] = new(
            "verifyEmailSent",
            game => game.OpenDashboard().JoinProgramme().OpenPackages().TapSmallestPackage().SubmitAccount().TapSmallestPackage(),
            game => game.TapEach("Get code", "OK"),
            "Enter the verification code"),
        ["an address while the programme is closed"] = new(
            "profileUpdated", CloseProgramme, game => game.TapEach("Update"), "Email Updated!"),
    };

    /// <summary>
    /// Only the names go to the test runner, which can list them as separate cases. The records
    /// hold delegates, which it cannot serialise.
    /// </summary>
    public static TheoryData<string> Subjects => [.. Requests.Keys];

    [AvaloniaTheory]
    [MemberData(nameof(Subjects))]
    public void What_the_server_has_done_is_seen_though_its_answer_is_lost(string subject)
    {
        var (answer, prepare, ask, truth) = Requests[subject];
        using var game = Testgame.AtHome();
        prepare(game);
        // Set after the preparation, which may bring an answer of the same name and would use up
        // the single drop. With times: 1 a repeated question is answered.
        game.World.Wire.Drop(answer, times: 1);
        ask(game);

        bool isBlamed = false;
        // The notice may vanish again, so |= keeps it once seen. It also ends the wait at once,
        // and the assertion below then reports the blame instead of a timeout.
        game.PassUntil(() => (isBlamed |= game.Sees("The server has not answered")) || game.Sees(truth), atMost: 12);
        Assert.False(isBlamed);
    }

    [AvaloniaFact]
    public void What_a_rung_pays_is_seen_soon_also_on_a_server_that_acknowledges_nothing()
    {
        using var game = new Testgame { HasPlainServer = true };
        ReachLadder(game);
        // Swallowed only after the ladder is reached, so that the way there runs normally and the
        // claim alone goes unacknowledged.
        game.World.Wire.SwallowAcks();
        game.TapForAd("Coins");

        game.PassUntil(() => game.Sees("24.6K"), atMost: 5);
    }

    [AvaloniaTheory]
    [InlineData("a gift")]
    [InlineData("a dice")]
    [InlineData("a buddy's request")]
    public void What_is_bought_after_a_claim_is_seen_soon_also_on_a_server_that_acknowledges_nothing(string claimed)
    {
        using var game = new Testgame { HasPlainServer = true }.GoHome();
        game.World.Wire.SwallowAcks();
        if (claimed == "a gift")
            game.OpenShop(Shopsection.coins).TapForAd("Free");
        else if (claimed == "a dice")
            game.TapEach("Dice", "Wood, locked", "Purchase", "Buy", "Close", "Home");
        else
            Accept(game);

        game.OpenShop(Shopsection.coins).Buy("50K");

        // Equality alone would also hold if neither side had booked the purchase; more than 50,000
        // can only be reached with it.
        game.PassUntil(() => Wallet.coins == game.Account.Coins && Wallet.coins > 50_000, atMost: 5);
    }

    [AvaloniaFact]
    public void A_balance_that_may_lack_a_gift_is_asked_for_again_on_a_server_that_acknowledges_nothing()
    {
        using var game = new Testgame { HasPlainServer = true }.GoHome();
        game.World.Wire.SwallowAcks();
        game.OpenShop(Shopsection.coins).TapForAd("Free");
        long paid = game.Account.Coins;
        string dices = string.Join(',', game.Account.OwnedDice.Select(id => $"\"{id}\""));

        // A balance 50,000 above the account's, with the dice as the account has them, so that the
        // coins alone are wrong. The game shows it at first, then has to ask again and come back
        // to the paid amount.
        game.Hear("minimalProfileData", $$"""{"coins":{{paid + 50_000}},"dices":[{{dices}}]}""");

        Assert.Equal(paid + 50_000, Wallet.coins);
        game.PassUntil(() => Wallet.coins == paid, atMost: 60);
    }

    static void Accept(Testgame game)
    {
        game.BeAskedBy(game.World.Server.Residents.All[0]);
        game.TapEach("Social", "Friend Requests", "Accept ", "Back", "Home");
    }

    static void ReachLadder(Testgame game)
    {
        // Ends a run that may be going on, so that the start with ads is a fresh one.
        game.Kill();
        game.GoHomeWithAds().ReachLadder().Pass(2);
    }

    static void CloseProgramme(Testgame game)
    {
        // The programme is closed while the game is down, so the next start meets it closed from
        // the outset. The address is typed but not sent, since Update is the step whose answer
        // gets lost.
        game.Kill();
        game.World.Server.Feature<Server.CashProgramme>().IsOpen = false;
        game.GoHome().TapEach("Rewards", "NuzoCash");
        game.Type("Email", Testgame.TypedEmail);
    }

    /// <param name="Truth">What the player can read in the end.</param>
    sealed record Request(string Answer, Action<Testgame> Prepare, Action<Testgame> Ask, string Truth);
}
