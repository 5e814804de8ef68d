using Rules;

namespace Game.Tests;

/// <summary>Whole games of the real client on a wire that does its worst. ZOZI_LONG_RUN=1 plays a thousand of them.</summary>
public class BadWireTests
{
    static readonly (int players, bool isTeam)[] Tables = [(2, false), (3, false), (4, false), (4, true)];

    public static TheoryData<int> Seeds => [.. Enumerable.Range(1, Environment.GetEnvironmentVariable("ZOZI_LONG_RUN") == "1" ? 1000 : 12)];

    [AvaloniaTheory]
    [MemberData(nameof(Seeds))]
    public void The_game_ends_both_ends_agree_at_each_turn_and_no_coin_is_lost(int seed)
    {
        using var game = new Testgame(seed) { HasRemoteServer = true }.GoHome();
        game.ResidentsTalk = true;
        var (players, isTeam) = Tables[seed % Tables.Length];
        var storm = new Storm(game, seed, hasCompany: seed / Tables.Length % 2 == 1);

        storm.Start((Mode)(seed % 3), players, isTeam);
        storm.PlayToTheEnd();
        storm.GoHome();

        storm.CheckThatTheClientTookPart();
        storm.CheckAccounts();
    }
}
