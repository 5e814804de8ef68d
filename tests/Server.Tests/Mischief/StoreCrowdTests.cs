/*
 * Lets three players post receipts, send store events and post nonsense, and keeps its own record
 * of what should have been booked. Post predicts each answer and adds accepted orders to _booked.
 * After each deed CheckBooks compares every player's account and ledger with that record.
 * CheckDice runs at the end and looks for a payment or enough watched ads behind each die. The
 * test method must set _chance, _mischief and _people before the first call of Act.
 */
namespace Server.Tests;

/// <summary>Receipts come again, from the wrong people and at a closed store, among dice, videos and requests that make no sense.</summary>
public sealed class StoreCrowdTests : WorldTests
{
    const int Deeds = 1200;

    static readonly string[] Events = ["purchaseDice", "selectDice", "dicesAdsDetail", "watchAdsForAsset", "collectVideoRewardInShop"];
    static readonly Bundle[] OnSale = [.. StoreCatalogue.Bundles, StoreCatalogue.Membership];

    readonly List<Order> _orders = [];
    /// <summary>
    /// Order is a record and so compares by value. The running number keeps two orders of the same
    /// bundle by the same payer apart.
    /// </summary>
    readonly HashSet<Order> _booked = [];
    readonly List<ScriptedPlayer> _people = [];
    Random _chance = null!;
    Mischief _mischief = null!;

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    public void Whatever_is_posted_each_payment_is_booked_once_for_its_payer_and_no_dice_is_had_for_nothing(int seed)
    {
        _chance = new(seed);
        // Mischief gets the list while it is still empty and sees the players added on the next
        // line, because both hold the same list.
        _mischief = new(World, _chance, _people);
        _people.AddRange([World.Join(), World.Join(), World.Join()]);

        for (int deed = 0; deed < Deeds; deed++)
            Act(_mischief.Any(_people));

        // Some orders must be booked and some left over, or the run would have shown only one of
        // the two outcomes.
        Assert.True(_booked.Count > 0 && _booked.Count < _orders.Count);
        _people.ForEach(CheckDice);
        // Comes after CheckDice, which still needs the accounts. Once they are deleted, no spender
        // may be left.
        _people.ForEach(person => World.Server.Accounts.Delete(person.Account));
        Assert.Empty(World.Server.Feature<Purchases>().Spenders());
    }

    void Act(ScriptedPlayer person)
    {
        if (!person.IsSignedIn)
            person.Connect();
        // Until there is an order, the numbers 15 to 44 fail the guard and fall through to
        // PostNonsense.
        Action deed = _chance.Next(100) switch
        {
            < 1 => World.Restart,
            < 4 => () => World.Server.Feature<Store>().IsOpen = _chance.Next(3) > 0,
            < 7 => () => World.Server.Calendar.Advance(TimeSpan.FromHours(_chance.Next(100))),
            < 15 => () => _orders.Add(new($"{_orders.Count}", person, _mischief.Any(OnSale))),
            < 45 when _orders.Count > 0 => () => Post(_mischief.Any(_orders), person),
            < 50 => () => PostNonsense(person),
            < 60 => () => person.Emit(_mischief.Any(Events), _mischief.Request(person)),
            _ => () => Ask(person),
        };
        deed();
        World.Settle();
        // Checks everybody, not just the one who acted, so that a payment booked for the wrong
        // person shows at once.
        _people.ForEach(CheckBooks);
    }

    void Post(Order order, ScriptedPlayer sender)
    {
        var answer = World.Server.Answer(StoreTests.Receipt(World, sender.Token, order.Payer.Id, order.Bundle.Id, order.Number));
        // Add must stand last: it runs only for the payer at an open store, so a refused receipt
        // can still be booked later. For an order that is already booked it returns false, and the
        // answer must then not be 200.
        bool isDue = sender == order.Payer && World.Server.Feature<Store>().IsOpen && _booked.Add(order);
        Assert.Equal(isDue, answer.Status == 200);
    }

    /// <summary>
    /// Takes only the body from the random call. The path and the token are real, so the request
    /// gets as far as reading the body.
    /// </summary>
    void PostNonsense(ScriptedPlayer sender) =>
        World.Server.Answer(new("POST", new(World.Address, "/purchases"), _mischief.Call().Body, $"Bearer {sender.Token}"));

    void Ask(ScriptedPlayer person)
    {
        string dice = _mischief.Any(Catalogue.AllDice).Id;
        string kind = _mischief.Any([Reward.CoinsName, Reward.DiamondsName, Reward.PointsName]);
        // The die stands under both diceId and assetId, so that whichever event is drawn finds it
        // under the key it reads.
        person.Emit(_mischief.Any(Events), $$"""{"diceId":"{{dice}}","assetId":"{{dice}}","assetType":"Dice","name":"{{kind}}"}""");
    }

    void CheckBooks(ScriptedPlayer person)
    {
        var account = person.Account;
        var own = _booked.Where(order => order.Payer == person).Select(order => order.Bundle).ToList();
        // One membership is free, however many were bought: two at 500 cents each would count as
        // 1000 - 500 = 500 spent.
        int freeTrial = own.Contains(StoreCatalogue.Membership) ? StoreCatalogue.Membership.Cents : 0;
        bool hasBonus = own.Exists(bundle => bundle != StoreCatalogue.Membership);
        var ledger = World.Server.Ledger;
        Assert.Equal(own.Sum(bundle => bundle.Cents) - freeTrial, World.CentsSpentBy(account));
        // The bonus is expected once, after the first bundle that is not a membership, and must
        // not grow with further ones.
        Assert.Equal(hasBonus ? Tables.FirstPurchaseBonus[0].Quantity : 0, ledger.Sum(account, Reward.CoinsName, Reasons.FirstPurchase));
        Assert.Equal(ledger.Sum(account, Reward.CoinsName), account.Coins);
        Assert.True(account is { Coins: >= 0, Diamonds: >= 0, Points: 0 } && account.OwnedDice.Contains(account.Dice));
    }

    void CheckDice(ScriptedPlayer person)
    {
        var rows = World.Server.Ledger.RowsOf(person.Account).Where(row => row.Reason == Reasons.Dice).Select(row => row.Change).ToList();
        foreach (var (index, change) in rows.Index().Where(row => row.Item.Name == Reward.DiceName))
        {
            var die = Catalogue.DieOf(change.Id)!;
            int ads = person.Wire.Received("watchAdsForAsset").Count(report => report["assetId"].Text == die.Id);
            // A bought die has its price, as a negative amount, in the row just before it. Failing
            // that, the player must have reported at least as many ads for it as it asks. At index
            // 0 there is no row before, so only ads can explain the die.
            Assert.True(rows.ElementAtOrDefault(index - 1) == die.Price.Times(-1) || (die.Ads > 0 && ads >= die.Ads), die.Name);
            Assert.Single(rows, change);
        }
    }

    sealed record Order(string Number, ScriptedPlayer Payer, Bundle Bundle);
}
