namespace Game.Tests;

/// <summary>The line stands, and one single answer never comes. The player sees the truth all the same, and reads of no failure.</summary>
[Trait("Server", "any")]
public sealed class OneLostAnswerTests
{
    static readonly Dictionary<string, Request> Requests = new()
    {
        ["videoRewardSent"] = new(game => game.Kill(), game => game.Launch(), "Free Rewards. 6"),
        ["userGlobalRanksSent"] = new(
            game => game.Earn(coins: 30_000).Kill(), game => game.GoHome().TapEach("Rankings", "Billionaire"), "My place: 100+, 30K"),
        ["vipBoardsSent"] = new(game => game.AsMember(), game => game.TapEach("VIP rooms"), "Take a seat in room"),
        ["isFriendBuddySent"] = new(game => game.SitDown(players: 4), game => game.TapSeat(1), "Add game buddy"),
        ["profileUpdated"] = new(
            game => game.OpenOwnProfile(), game => game.TapEach("Change flag", "Egypt", "Confirm"), "Change flag: Egypt"),
        ["dicesAdsDetailSent"] = new(_ => { }, game => game.TapEach("Dice", "Melon"), "0/3"),
        ["watchAdsForAssetSent"] = new(game => game.TapEach("Dice", "Melon"), game => game.TapForAd("Watch"), "1/3"),
        ["magicPicChosen"] = new(game => game.PickCard(), game => game.TapEach("Collect"), "Magic pick 3 H"),
        ["profileSent"] = new(ReachLadder, game => game.TapForAd("Coins"), "24.6K"),
        ["verifyEmailSent"] = new(
            game => game.OpenDashboard().JoinProgramme().OpenPackages().TapSmallestPackage().SubmitAccount().TapSmallestPackage(),
            game => game.TapEach("Get code", "OK"),
            "Enter the verification code"),
    };

    public static TheoryData<string> Answers => [.. Requests.Keys];

    [AvaloniaTheory]
    [MemberData(nameof(Answers))]
    public void What_the_server_has_done_is_seen_though_its_answer_is_lost(string answer)
    {
        var (prepare, ask, truth) = Requests[answer];
        using var game = Testgame.AtHome();
        prepare(game);
        game.World.Wire.Drop(answer, times: 1);
        ask(game);

        bool isBlamed = false;
        game.PassUntil(() => (isBlamed |= game.Sees("The server has not answered")) || game.Sees(truth), atMost: 12);
        Assert.False(isBlamed);
    }

    [AvaloniaFact]
    public void What_a_rung_pays_is_seen_soon_also_on_a_server_that_acknowledges_nothing()
    {
        using var game = new Testgame { HasPlainServer = true };
        ReachLadder(game);
        game.World.Wire.SwallowAcks();
        game.TapForAd("Coins");

        game.PassUntil(() => game.Sees("24.6K"), atMost: 5);
    }

    static void ReachLadder(Testgame game)
    {
        game.Kill();
        game.GoHomeWithAds().ReachLadder().Pass(2);
    }

    /// <param name="Truth">What the player can read in the end.</param>
    sealed record Request(Action<Testgame> Prepare, Action<Testgame> Ask, string Truth);
}
