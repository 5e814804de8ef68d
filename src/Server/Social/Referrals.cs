using System.Text.Json.Nodes;
using System.Text.Json.Serialization;

namespace Server;

/// <summary>Invite and earn. A new account that names a player is that player's referral, and pays once it has finished a game.</summary>
public sealed partial class Referrals
{
    /// <summary>Those whose reward waits, then the newest.</summary>
    const int MostListed = 100;

    static readonly string[] Kinds = [Reward.DiamondsName, Reward.PointsName];

    readonly GameServer _server;
    readonly AccountRows<Tally> _tallies;

    /// <summary>Who will be told at their next sign-in that a reward is ready.</summary>
    readonly HashSet<string> _uninformed = [];

    internal Referrals(GameServer server)
    {
        _server = server;
        _tallies = new(server, "referrals", ReferralRecords.Default.Tally);
        server.Database.Upgrade("referrals",
            "CREATE TABLE referrals (account TEXT PRIMARY KEY, referrer TEXT NOT NULL, stage INTEGER NOT NULL)",
            "CREATE INDEX referrals_of_referrer ON referrals (referrer)",
            "DROP INDEX referrals_of_referrer",
            "CREATE INDEX referrals_by_stage ON referrals (referrer, stage)");
        server.Accounts.DeleteAlong("referrals", "account", "referrer");
        server.Main.On("sendReferrals", (session, _) => session.Answer("referralsSent", () => Overview(session.Account)));
        server.Main.OnAsked("collectReferralReward", (session, _) => new() { ["rewards"] = Reward.List(Collect(session.Account)) });
        server.Feature<Arrivals>().Arrived += session => _uninformed.Add(session.Account.Id);
        server.Main.SignedIn += TellOfRewards;
        server.Accounts.Deleting += KeepRewardOf;
        server.Boards.Settled += OnSettled;
    }

    /// <summary>The numbers lie in the table.</summary>
    enum Stage
    {
        SignedUp = 0,
        Earned = 1,
        Collected = 2,
    }

    /// <summary>Who gets points beside the gems, and whose friends do.</summary>
    public Func<Account, bool> EarnsPoints { get; set; } = _ => false;

    /// <summary>For an account that has never connected. Each of its tokens names the gift, which is paid once.</summary>
    internal void Welcome(Account account, string referrerId, JsonObject tokenAnswer)
    {
        if (_server.Accounts.Find(referrerId) is { IsResident: false, HasConnected: true } referrer && referrer != account)
        {
            _server.Wallets.Book(account, Reasons.Referred, GiftOf(referrer), once: "referred", alsoWrite: () =>
                _server.Database.Execute("INSERT INTO referrals VALUES (?1, ?2, ?3)", account.Id, referrer.Id, (int)Stage.SignedUp));
        }

        if (ReferrerOf(account) is not null)
            WriteGift(tokenAnswer, Paid(account, Reasons.Referred).Where(item => item.Quantity > 0), "You joined through a friend's invitation.");
    }

    /// <summary>An account of this device has been somebody's referral, and was deleted.</summary>
    internal bool HasCounted(string deviceId) =>
        _server.Database.Number("SELECT 1 FROM referrals WHERE account = ?1", Secrets.Hash(deviceId)) == 1;

    /// <summary>What the invitation promises. The friend's points wait until the friend joins the cash programme too.</summary>
    List<Reward> GiftOf(Account referrer)
    {
        List<Reward> gift = [Reward.Diamonds(Tables.FewestReferralGems)];
        if (EarnsPoints(referrer))
            gift.Add(Reward.Points(Tables.ReferralPoints));
        return gift;
    }

    IEnumerable<Reward> Paid(Account account, string reason) =>
        Kinds.Select(kind => new Reward(kind, _server.Ledger.Sum(account, kind, reason)));

    static JsonObject WriteGift(JsonObject message, IEnumerable<Reward> gift, string reason)
    {
        message["referralRewards"] = Reward.List(gift);
        message["referralHeading"] = "A gift for you";
        message["referralMessage"] = reason;
        message["referralSubHeading"] = "Invite your own friends and earn more.";
        return message;
    }

    Account? ReferrerOf(Account account) => _server.Database.Query(
        "SELECT referrer FROM referrals WHERE account = ?1 AND stage = ?2", row => row.GetString(0), account.Id, (int)Stage.SignedUp)
        is [var id] ? _server.Accounts.Find(id) : null;

    /// <summary>Those who have played, the oldest first.</summary>
    List<(string Id, Stage Stage)> PlayersInvitedBy(Account referrer) => _server.Database.Query(
        """
        SELECT account, stage FROM (
            SELECT rowid AS number, account, stage FROM referrals WHERE referrer = ?1 AND stage IN (?2, ?3) ORDER BY stage, rowid DESC LIMIT ?4)
        ORDER BY number
        """,
        row => (row.GetString(0), (Stage)row.GetInt32(1)), referrer.Id, (int)Stage.Earned, (int)Stage.Collected, MostListed);

    int Count(Account referrer, Stage lowest, Stage highest) => (int)_server.Database.Number(
        "SELECT count(*) FROM referrals WHERE referrer = ?1 AND stage BETWEEN ?2 AND ?3", referrer.Id, (int)lowest, (int)highest);

    int OpenRewardsOf(Account referrer) => Count(referrer, Stage.Earned, Stage.Earned);

    void OnSettled(Board board, Player player, int? place)
    {
        if (place is null || ReferrerOf(player.Account) is not { } referrer)
            return;

        _server.Wallets.Book(player.Account, Reasons.Referred, Tables.ReferredFirstGame, alsoWrite: () =>
            _server.Database.Execute("UPDATE referrals SET stage = ?2 WHERE account = ?1", player.Account.Id, (int)Stage.Earned));
        _server.Feature<SystemMessages>().Send(referrer, "A friend you invited has played. Your reward is ready.", player.Account.Name);
        _server.Database.AfterCommit(() =>
        {
            var reminder = WriteGift([], Tables.ReferredFirstGame, "You have finished your first game.");
            _server.Main.Send(player.Account.Id, "referralRewardReminderSent", reminder);
            _uninformed.Add(referrer.Id);
            if (_server.Main.SessionOf(referrer.Id) is { } session)
                TellOfRewards(session);
        });
    }

    /// <summary>
    /// What the friend has earned for the referrer stays and still counts. In place of the account stands its device: whoever deletes
    /// an account and comes by the same link again is no newcomer.
    /// </summary>
    void KeepRewardOf(Account friend)
    {
        string device = _server.Accounts.DeviceHashOf(friend);
        _server.Database.Execute(
            "UPDATE referrals SET account = ?2 WHERE account = ?1 AND stage > ?3",
            friend.Id, device == "" ? Secrets.NewId() : device, (int)Stage.SignedUp);
    }

    void TellOfRewards(Session session)
    {
        if (_uninformed.Remove(session.Account.Id) && OpenRewardsOf(session.Account) > 0)
            session.Send("referralRewardReadyToCollect");
    }

    List<Reward> Collect(Account referrer)
    {
        int open = OpenRewardsOf(referrer);
        int before = _tallies.Of(referrer).Collected;
        if (open == 0)
            return [];

        List<Reward> rewards = [Reward.Diamonds(Enumerable.Range(before, open).Sum(Tables.ReferralGems))];
        if (EarnsPoints(referrer))
            rewards.Add(Reward.Points(open * Tables.ReferralPoints));
        _server.Wallets.Book(referrer, Reasons.Referral, rewards, alsoWrite: () =>
        {
            _tallies.Put(referrer, new() { Collected = before + open });
            _server.Database.Execute(
                "UPDATE referrals SET stage = ?3 WHERE referrer = ?1 AND stage = ?2", referrer.Id, (int)Stage.Earned, (int)Stage.Collected);
        });
        return rewards;
    }

    /// <summary>A client offers to collect for each entry, so one who has not played yet is only counted.</summary>
    JsonObject Overview(Account referrer) => new()
    {
        ["referrals"] = _server.List(PlayersInvitedBy(referrer), one => new JsonObject
        {
            ["user"] = _server.Accounts.Find(one.Id) is { } friend
                ? new JsonObject { ["_id"] = friend.Id, ["username"] = friend.Name }
                : new JsonObject { ["_id"] = "", ["username"] = "A friend" },
            ["hasRewardCollected"] = one.Stage == Stage.Collected,
        }),
        ["referralEarnings"] = Reward.List(Paid(referrer, Reasons.Referral)),
        ["minDiamonds"] = Tables.FewestReferralGems,
        ["maxDiamonds"] = Tables.MostReferralGems,
        ["minNP"] = Tables.ReferralPoints,
        ["maxNP"] = Tables.ReferralPoints,
        ["locValue"] = _server.Feature<CashProgramme>().WorthOf(referrer, Tables.ReferralPoints),
        ["claimedReferralCount"] = _tallies.Of(referrer).Collected,
        ["minRefGames"] = "The reward is yours after your friend's first game.",
        ["referralCount"] = Count(referrer, Stage.SignedUp, Stage.Collected),
    };

    /// <summary>It outlasts the accounts of those who were invited.</summary>
    sealed class Tally
    {
        public int Collected { get; set; }
    }

    [JsonSerializable(typeof(Tally))]
    sealed partial class ReferralRecords : JsonSerializerContext;
}
