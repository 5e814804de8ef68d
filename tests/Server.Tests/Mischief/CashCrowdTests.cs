/*
 * Lets two players do 1,500 random deeds in one world and compares the books after each. Act draws
 * a deed, runs it and lets the world settle; CheckBooks then holds the player's frozen sums,
 * points and withdrawals against the ledger. The seed feeds one Random that Act shares with
 * Mischief, so their draws from it follow from the seed.
 */
namespace Server.Tests;

/// <summary>People join, buy, spend, withdraw and leave in any order, among restarts and requests that make no sense.</summary>
public sealed class CashCrowdTests : WorldTests
{
    const int Deeds = 1500;

    static readonly string[] Events =
    [
        "joinNuzoProgram", "leaveNuzoProgram", "nuzoPointDashboard", "submitUserAccount", "withDrawalPackages",
        "purchaseWithDrawPackage", "verifyEmail", "emailVerification", "withDrawHistory",
    ];

    readonly List<ScriptedPlayer> _people = [];
    /// <summary>
    /// Filled by CheckBooks. The test ends by asking for all three statuses, so a run in which no
    /// withdrawal was ever approved or rejected fails too.
    /// </summary>
    readonly HashSet<string?> _statuses = [];
    Random _chance = null!;
    Mischief _mischief = null!;

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    public void Whatever_is_sent_nothing_stays_frozen_after_leaving_and_each_withdrawal_costs_its_points_once(int seed)
    {
        _chance = new(seed);
        _mischief = new(World, _chance, _people);
        _people.AddRange([World.Join(), World.Join()]);

        for (int deed = 0; deed < Deeds; deed++)
            Act(_mischief.Any(_people), $"{deed}");

        Assert.Equal(["approved", "pending", "rejected"], _statuses.Order());
    }

    void Act(ScriptedPlayer person, string number)
    {
        if (!person.IsSignedIn)
            person.Connect();
        // The bounds add up, and the first that fits wins: 57 to 84 is a purchase, so 28 in 100
        // deeds, and 85 to 99 is an arbitrary event. The arms only choose; amounts inside them are
        // drawn when the deed runs.
        Action deed = _chance.Next(100) switch
        {
            < 1 => World.Restart,
            < 8 => () => World.Pass(_chance.Next(100)),
            < 11 => () => World.Server.Answer(
                StoreTests.Receipt(World, person.Token, person.Id, _mischief.Any(StoreCatalogue.Bundles).Id, number)),
            < 14 => () => World.Server.Wallets.Book(person.Account, Reasons.Dice, take: [Reward.Coins(_chance.Next(40_000))]),
            < 18 => () => World.Set(person.Account, Reward.Points(_chance.Next(2_000))),
            < 20 => () => person.Emit("leaveNuzoProgram"),
            < 30 => () => person.Emit("joinNuzoProgram"),
            < 35 => () => person.Emit("submitUserAccount", $$"""{"onlyCountry":true,"countryId":{{_chance.Next(8)}}}"""),
            < 42 => () => person.Emit("submitUserAccount", CashTests.Form(_mischief.Any(["Terrace Bank", "Grumpy Bank (always refuses)"]))),
            < 47 => () => person.Emit("verifyEmail"),
            < 57 => () => person.Emit("emailVerification", CashTests.MailedCode(person)),
            < 85 => () => person.Emit("purchaseWithDrawPackage", $$"""{"id":"{{_mischief.Any(Tables.CashPackages).Id}}"}"""),
            _ => () => person.Emit(_mischief.Any(Events), _mischief.Request(person)),
        };
        deed();
        World.Settle();
        // Asked again, because the deed itself may have ended the sign-in.
        if (person.IsSignedIn)
            CheckBooks(person);
    }

    void CheckBooks(ScriptedPlayer person)
    {
        var account = person.Account;
        var ledger = World.Server.Ledger;
        var programme = World.Server.Feature<CashProgramme>();
        bool isLoyal = programme.IsLoyal(account);
        // Outside the programme both bounds are 0, so nothing at all may be frozen. Inside it, no
        // more may be frozen than the ledger's sum for purchases.
        foreach (string kind in new[] { Reward.CoinsName, Reward.DiamondsName })
            Assert.InRange(programme.Frozen(account, kind), 0, isLoyal ? ledger.Sum(account, kind, Reasons.Purchase) : 0);
        // However often a person joins and leaves, the welcome may count only once.
        Assert.InRange(ledger.Sum(account, Reward.PointsName, Reasons.ProgrammeWelcome), 0, Tables.WelcomePoints);
        Assert.Equal(ledger.Sum(account, Reward.PointsName), account.Points);

        person.Emit("withDrawHistory");
        var history = person.Last("withDrawHistorySent")["withDrawHistory"].Items;
        // Rejected withdrawals must cost nothing. With 500 points approved and 300 rejected, kept
        // is 500, and the ledger's sum for withdrawals must be -500.
        long kept = history.Where(row => row["status"].Text != "rejected").Sum(row => row["nuzoPoints"].Long ?? 0);
        Assert.Equal(-kept, ledger.Sum(account, Reward.PointsName, Reasons.Withdrawal));
        // Only the first row of the history may still be pending.
        Assert.DoesNotContain(history.Skip(1), row => row["status"].Text == "pending");
        _statuses.UnionWith(history.Select(row => row["status"].Text));
    }
}
