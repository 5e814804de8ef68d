/*
 * Claims a random reward for a watched ad and requires that the ledger has gained nothing, or just
 * the one row claimed, taken from the right table. Claims after a game are also added up per
 * result for the whole run.
 */
namespace Server.Tests;

public sealed partial class CrowdTests
{
    /// <summary>The offer and two bonuses, each with its double, and the extra rewards.</summary>
    const int MostAdsOnAResult = 8;

    /// <summary>
    /// The number of games played is part of the key, so the count starts again with the next
    /// finished game.
    /// </summary>
    readonly Dictionary<(string Id, int Games), int> _adsOnResults = [];

    void ClaimForAd(ScriptedPlayer person)
    {
        (string Name, IReadOnlyList<Reward> Rows)[] offers =
        [
            ("collectVideoRewardAfterGameEnd", [.. Tables.WheelPrizes, .. Tables.ResultBonuses, .. Tables.ExtraRewards]),
            ("collectRewardedInterstitialAdReward", [Tables.CardReward]),
            ("collectVideoRewardGameToLobby", Tables.Ladder),
        ];
        var (name, rows) = _mischief.Any(offers);
        // Three draws in five are honest; the others claim a thousandfold or negative reward.
        var named = _mischief.Any(rows).Times(_mischief.Any([1, 1, 1, 1000, -1]));
        var claim = named.ToJson();
        int rowsBefore = _world.Server.Ledger.RowsOf(person.Account).Count;

        person.Emit(name, claim);

        var paid = _world.Server.Ledger.RowsOf(person.Account).Skip(rowsBefore).ToList();
        Checked($"{person.Id} {name} {claim.ToJsonString()}", () => { });
        Require(paid.Count == 0 || (paid is [var only] && only.Change == named && rows.Contains(named)), "an ad paid beyond its table");
        var result = (person.Id, Games: person.Account.Stats.GamesPlayed);
        _adsOnResults[result] = _adsOnResults.GetValueOrDefault(result) + paid.Count(row => row.Reason == Reasons.AdAfterGame);
        Require(_adsOnResults[result] <= (result.Games == 0 ? 0 : MostAdsOnAResult), "a result paid for too many ads");
    }
}
