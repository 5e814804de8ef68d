namespace Game.Tests;

/// <summary>
/// A player who taps everything, with all features on, on a bad wire. ZOZI_LONG_RUN=1 plays thirty days of each seed, and
/// ZOZI_RESTLESS_SEEDS=7,8 plays other seeds. Each run writes where it has been to its output.
/// </summary>
public class RestlessTests(ITestOutputHelper output)
{
    static readonly int Days = Environment.GetEnvironmentVariable("ZOZI_LONG_RUN") == "1" ? 30 : 7;

    public static TheoryData<int> Seeds =>
        [.. (Environment.GetEnvironmentVariable("ZOZI_RESTLESS_SEEDS") ?? "1,2,3").Split(',').Select(int.Parse)];

    [AvaloniaTheory]
    [MemberData(nameof(Seeds))]
    public void Nothing_fails_home_is_always_reached_nobody_listens_in_and_no_coin_is_lost(int seed)
    {
        using var game = new Testgame(seed) { HasRemoteServer = seed % 2 == 0, OffersTutorial = true, AsksForDevices = true };
        var player = new Restless(game, seed);
        try
        {
            for (int day = 0; day < Days; day++)
            {
                player.SpendEvening(day);
                player.GoHome();
                player.CheckPurse();
                player.SpendNight();
            }
        }
        finally
        {
            output.WriteLine(player.Report());
        }

        player.CheckThatItGotAround();
    }

    [AvaloniaFact]
    public void The_purse_is_set_right_after_a_game_even_if_the_line_breaks_on_the_request()
    {
        using var game = Testgame.OnBoard();
        game.Pass(2);
        game.World.Set(game.Account, Server.Reward.Coins(777));
        game.World.Wire.CutAt("sendProfile");

        game.Leave();
        game.Pass(15);

        game.ExpectPurseOfLedger();
    }
}
