using System.Text.Json.Nodes;
using Wire;

namespace Server;

/// <summary>
/// Pays the ads round a game. A client only says which row it means: each row can be had so often for each game, and a claim may come
/// long after its ad.
/// </summary>
public sealed class AdRewards
{
    /// <summary>One for the reward, one to double it.</summary>
    const int AdsWithDouble = 2;

    /// <summary>A client that is started anew during a game has forgotten its wait, and offers the card at once.</summary>
    const int SpareCards = 2;

    readonly GameServer _server;
    readonly AccountRows<AdRecord> _records;

    public AdRewards(GameServer server)
    {
        _server = server;
        _records = new(server, "ads", AdRecords.Default.AdRecord);
        server.Rules.Writing += WriteRules;
        server.Boards.Started += OpenCards;
        server.Boards.Settled += (_, player, place) => OpenResult(player, hasPlace: place is not null);
        server.Boards.Left += (_, player) => Change(player, record => record.InLobby = Twice(Tables.RecoveryOffers));
        server.Main.On("sendABTestingReward", (session, _) => SendMachines(session));
        OnAd("collectVideoRewardAfterGameEnd", Reasons.AdAfterGame, TakeAfterGame);
        OnAd("collectRewardedInterstitialAdReward", Reasons.AdInGame, (_, record, claim) => TakeCard(record, claim));
        OnAd("collectVideoRewardGameToLobby", Reasons.AdLadder, (_, record, claim) => TakeRung(record, claim));
    }

    /// <summary>Strikes the claim off the record and returns its pay; nothing if the record has no room for it.</summary>
    delegate IReadOnlyList<Reward> Taking(Account account, AdRecord record, Payload claim);

    /// <summary>Whether the account is in the cash programme. Nobody else is paid points.</summary>
    public Func<Account, bool> EarnsPoints { get; set; } = _ => false;

    static IEnumerable<Reward> MachinePrizes => [.. Tables.WheelPrizes, .. Tables.MeterPrizes, .. Tables.ReelPrizes];

    bool IsOn => _server.Feature<AdSchedule>().IsOn;

    static Reward Named(Payload row) => new(row["name"].Text ?? "", row["quantity"].Long ?? 0);

    static List<Reward> OfferListFor(bool isLoyal) => isLoyal ? [.. Tables.OfferList, Tables.PointsForOffer] : [.. Tables.OfferList];

    static List<Reward> Twice(IEnumerable<Reward> rows) => [.. rows.SelectMany(row => Enumerable.Repeat(row, AdsWithDouble))];

    static IEnumerable<JsonObject> OfferRows(string userType, string placement, IEnumerable<Reward> rewards) => rewards.Select(reward =>
    {
        var row = reward.ToJson();
        row["userType"] = userType;
        row["placement"] = placement;
        row["isActive"] = true;
        return row;
    });

    static IReadOnlyList<Reward> TakeOffer(AdRecord record, List<Reward> prize)
    {
        if (record.OfferAdsLeft == 0 || record.OfferWon?.SequenceEqual(prize) == false)
            return [];

        record.OfferAdsLeft--;
        record.OfferWon = prize;
        return prize;
    }

    /// <summary>The next rung of the named kind, if that is the one that was named.</summary>
    static IReadOnlyList<Reward> TakeRung(AdRecord record, Payload claim)
    {
        var rung = Named(claim);
        bool IsNext(List<Reward> climbed) => Tables.Ladder.Except(climbed).FirstOrDefault(next => next.Name == rung.Name) == rung;
        if (IsNext(record.Climbed))
            record.Climbed.Add(rung);
        else if (record.ClimbedBefore.Count > 0 && IsNext(record.ClimbedBefore))
            record.ClimbedBefore.Add(rung);
        else
            return [];
        return [rung];
    }

    void OnAd(string name, string reason, Taking take) => _server.Main.OnClaim(name, (session, claim) =>
    {
        var account = session.Account;
        var record = _records.Of(account);
        string today = _server.Calendar.Today.Key;
        record.AdsOfDay = record.Day == today ? record.AdsOfDay + 1 : 1;
        record.Day = today;
        if (record.AdsOfDay <= Tables.MostAdsADay && take(account, record, claim) is { Count: > 0 } pay)
            _server.Wallets.Book(account, reason, give: pay, alsoWrite: () => _records.Put(account, record));
    });

    IReadOnlyList<Reward> TakeAfterGame(Account account, AdRecord record, Payload claim)
    {
        if (claim.IsList)
        {
            var list = OfferListFor(EarnsPoints(account));
            return claim.Items.Count > 0 ? TakeOffer(record, list) : [];
        }

        var row = Named(claim);
        if (row.Name == Reward.PointsName && !EarnsPoints(account))
            return [];
        if (claim["sendProfile"].Flag == true)
            return record.InLobby.Remove(row) ? [row] : [];
        if (record.OnResult.Remove(row))
            return [row];
        return MachinePrizes.Contains(row) ? TakeOffer(record, [row]) : [];
    }

    /// <summary>The waits are counted from the start of the game, so that claims which a dead line has held up all fit in.</summary>
    IReadOnlyList<Reward> TakeCard(AdRecord record, Payload claim)
    {
        if (Named(claim) != Tables.CardReward || record.NextCard is not { } next || next > (record.GameEnd ?? _server.Now))
            return [];

        record.NextCard = next.AddSeconds(Tables.SecondsBetweenCardAds);
        return [Tables.CardReward];
    }

    void OpenCards(Board board) => _server.ForEach(board.Players, player => Change(player, record =>
    {
        record.NextCard = _server.Now.AddSeconds(-SpareCards * Tables.SecondsBetweenCardAds);
        record.GameEnd = null;
    }));

    /// <summary>Who leaves sees no result.</summary>
    void OpenResult(Player player, bool hasPlace) => Change(player, record =>
    {
        record.GameEnd = _server.Now;
        record.InLobby = Twice(Tables.RecoveryOffers);
        if (!hasPlace)
            return;

        record.OnResult = [.. Twice(Tables.ResultBonuses), .. Tables.ExtraRewards];
        record.OfferAdsLeft = AdsWithDouble;
        record.OfferWon = null;
    });

    void Change(Player player, Action<AdRecord> change)
    {
        if (player.IsPerson && _server.Accounts.Find(player.Account.Id) is { } account)
            Change(account, change);
    }

    void Change(Account account, Action<AdRecord> change)
    {
        var record = _records.Of(account);
        change(record);
        _records.Put(account, record);
    }

    /// <summary>A client that reads the rules has signed in anew, and offers the ladder from its first rungs again.</summary>
    void WriteRules(Session session, JsonObject rules)
    {
        rules["isABTestingEnabled"] = IsOn;
        rules["multipleVideoRewardAfterGameEndNuzoPoint"] = Json.List(
        [
            .. OfferRows("nonLoyal", "gameEnded", OfferListFor(isLoyal: false)),
            .. OfferRows("loyal", "gameEnded", OfferListFor(isLoyal: true)),
            .. OfferRows("nonLoyal", "lobby", Tables.RecoveryOffers),
            .. OfferRows("loyal", "lobby", Tables.RecoveryOffers),
        ]);
        if (!IsOn)
            return;

        var card = Tables.CardReward.ToJson();
        card["time"] = Tables.SecondsBetweenCardAds;
        rules.Section("rewardedInterstitialAdRewards")["game"] = Json.List([card]);
        rules["multipleVideoRewardAfterGameEnd"] = Reward.List(Tables.ResultBonuses);
        rules["videoRewardAfterGameEnd"] = Reward.List(Tables.ExtraRewards);
        rules["videoRewardGameToLobby"] = Reward.List(Tables.Ladder);
        if (_records.Of(session.Account).Climbed is not [])
            Change(session.Account, record => (record.ClimbedBefore, record.Climbed) = (record.Climbed, []));
    }

    static void SendMachines(Session session) => session.Send("abTestingRewardSent", new()
    {
        ["abTestingAfterGameEnd"] = new JsonObject
        {
            ["varientA"] = Reward.List(Tables.WheelPrizes),
            ["varientB"] = Reward.List(Tables.MeterPrizes),
            ["varientC"] = Reward.List(Tables.ReelPrizes),
        },
    });
}
