namespace Server.Tests;

/// <summary>
/// What the tables add up to in a new player's first week. Bets are fair, so a purse follows the gifts and the rest is luck:
/// the limits are on the gifts. The test's output has the week day by day, for whoever tunes a table.
/// </summary>
public sealed class FirstWeekTests(ITestOutputHelper output)
{
    const int Days = 7;
    const int WeeksOfEachHabit = 3;
    const int LargestStepOfBets = 4;

    static readonly string[] Gifts =
    [
        Reasons.Level, Reasons.DailyGift, Reasons.WelcomeBack, Reasons.MagicPick, Reasons.Chest, Reasons.DailyVideo, Reasons.LevelExtra,
        Reasons.ShopVideo, Reasons.AdAfterGame, Reasons.AdInGame, Reasons.AdLadder,
    ];

    static long StartCoins => Tables.SignUpGift.Single(item => item.Name == Reward.CoinsName).Quantity;

    [Fact]
    public void Coins_neither_run_dry_nor_stop_mattering()
    {
        var casual = Play(Habit.Casual);
        var watcher = Play(Habit.Watcher);
        var unlucky = Play(Habit.Unlucky);
        var bold = Play(Habit.Bold);
        var reckless = Play(Habit.Reckless);
        var loyal = Play(Habit.Loyal);

        // Only who stakes everything runs dry, and a newcomer has checked before each game that even they can pay.
        Assert.All([casual, watcher, unlucky, loyal], week => Assert.Equal(0, week.TimesBroke));
        Assert.True(reckless.TimesBroke > 0);

        // The free gifts pay for a few small games a day, but not for a second purse, and less than the games do.
        Assert.InRange(casual.GiftCoins, Days * Habit.Casual.Games * Tables.Bets[0], StartCoins);
        Assert.All([casual, watcher, bold, loyal], week => Assert.True(week.GiftCoins < week.PrizeCoins));
        Assert.InRange(watcher.GiftCoins, 2 * casual.GiftCoins, 5 * StartCoins);
        Assert.InRange(watcher.AdCoinsAGame, Tables.Bets[0], Tables.Bets[1]);

        // Higher bets come one after the other, and the league within the week.
        Assert.All(Tables.Bets.Zip(Tables.Bets.Skip(1)), step => Assert.True(step.Second <= LargestStepOfBets * step.First));
        Assert.True(watcher.Evenings[^1].HighestBet > casual.Evenings[0].HighestBet);
        Assert.All([casual, watcher, loyal], week => Assert.True(week.Evenings[^1].HighestBet < Tables.Bets[^2]));
        Assert.InRange(casual.Evenings[^1].Level, Tables.FirstLeagueLevel, 2 * Tables.FirstLeagueLevel);

        Assert.All([casual, watcher, unlucky], ExpectSomethingButNotEverythingInReach);
        Assert.InRange(loyal.Evenings[^1].Points, Tables.CashPackages[1].Points, Tables.CashPackages[^2].Points);
    }

    static void ExpectSomethingButNotEverythingInReach(Week week)
    {
        var last = week.Evenings[^1];
        Reward[][] shelves =
        [
            [.. Catalogue.AllDice.Select(die => die.Price).Where(price => price.Name == Reward.CoinsName)],
            [.. Catalogue.AllDice.Select(die => die.Price).Where(price => price.Name == Reward.DiamondsName)],
            [.. Tables.ClubItems.Select(item => Reward.Diamonds(item.Gems))],
            [.. Tables.ClubGifts.Select(gift => gift.Price).Where(price => price.Name == Reward.DiamondsName)],
        ];
        foreach (var shelf in shelves)
        {
            long purse = shelf[0].Name == Reward.CoinsName ? last.Coins : last.Gems;
            long[] prices = [.. shelf.Select(price => price.Quantity).Where(price => price > 0)];
            Assert.InRange(purse, prices.Min(), prices.Sum() / 2);
        }
    }

    static Week PlayOne(Habit habit, int seed)
    {
        using var player = new Newcomer(habit, seed);
        Evening[] evenings = [.. Enumerable.Range(0, Days).Select(_ => player.PlayEvening())];
        long adCoins = player.CoinsFrom(Reasons.AdAfterGame, Reasons.AdInGame);
        return new(
            evenings, player.CoinsFrom(Gifts), player.CoinsFrom(Reasons.Prize), adCoins / (Days * habit.Games), player.TimesBroke);
    }

    static long Middle<T>(IEnumerable<T> weeks, Func<T, long> figure) => weeks.Select(figure).Order().ElementAt(WeeksOfEachHabit / 2);

    static Evening MiddleOf(Evening[] evenings) => new(
        Middle(evenings, evening => evening.Coins),
        Middle(evenings, evening => evening.Gems),
        Middle(evenings, evening => evening.Points),
        Middle(evenings, evening => evening.Level),
        Middle(evenings, evening => evening.HighestBet));

    /// <summary>Each figure is the middle one of a few weeks, so that one run of luck decides nothing.</summary>
    Week Play(Habit habit)
    {
        Week[] weeks = [.. Enumerable.Range(1, WeeksOfEachHabit).Select(seed => PlayOne(habit, seed))];
        var middle = new Week(
            [.. Enumerable.Range(0, Days).Select(day => MiddleOf([.. weeks.Select(week => week.Evenings[day])]))],
            Middle(weeks, week => week.GiftCoins),
            Middle(weeks, week => week.PrizeCoins),
            Middle(weeks, week => week.AdCoinsAGame),
            Middle(weeks, week => week.TimesBroke));
        output.WriteLine($"{habit.Name}: gifts {middle.GiftCoins}, prizes {middle.PrizeCoins}, broke {middle.TimesBroke} times");
        Array.ForEach(middle.Evenings, evening => output.WriteLine($"  {evening}"));
        return middle;
    }

    sealed record Week(Evening[] Evenings, long GiftCoins, long PrizeCoins, long AdCoinsAGame, long TimesBroke);
}
