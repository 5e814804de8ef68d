using System.Text.Json.Nodes;
using System.Web;

namespace Server;

/// <param name="Cents">What it has cost in money. A free trial has cost nothing.</param>
public sealed record Purchase(DateTimeOffset At, int Cents);

/// <summary>Books each receipt once, for the account that it names, and keeps what was spent.</summary>
public sealed class Purchases
{
    /// <summary>The list of their cents.</summary>
    internal const string SpendersName = "spenders";

    const string FirstPurchaseKey = "firstPurchase";

    /// <summary>Clients take exactly this text for a yes.</summary>
    static readonly WebAnswer Duplicate = WebAnswer.Text("Duplicate request") with { Status = 409 };

    readonly GameServer _server;
    readonly Store _store;
    readonly RankList _spenders;

    /// <summary>A client brings what goes beyond it again later.</summary>
    readonly Allowance _bookings;

    public Purchases(GameServer server)
    {
        _server = server;
        _bookings = new(server.Time, times: 100, seconds: 86_400);
        _store = server.Feature<Store>();
        _spenders = new(server, SpendersName, Period.Month, _ => []);
        server.Database.Upgrade("purchases",
            """
            CREATE TABLE purchases (
                account TEXT NOT NULL, number TEXT NOT NULL, at INTEGER NOT NULL, bundle TEXT NOT NULL, cents INTEGER NOT NULL,
                PRIMARY KEY (account, number))
            """,
            "CREATE INDEX purchases_of_bundle ON purchases (account, bundle)");
        server.Accounts.DeleteAlong("purchases");
        server.Web.Post("/purchases", call => Answer(call, StoreCatalogue.Bundles));
        server.Web.Post("/localStore/memberships", call => Answer(call, [StoreCatalogue.Membership]));
        server.Profiles.WritingOwn += (session, profile, _) => profile["hasPurchased"] = HasPurchased(session.Account);
    }

    /// <summary>A receipt has been booked for good.</summary>
    public event Action<Account, Purchase>? Booked;

    /// <summary>A membership doesn't count: it brings no bonus.</summary>
    public bool HasPurchased(Account account) => _server.Ledger.HasBooked(account, FirstPurchaseKey);

    /// <summary>Who has spent most money this month, the most first.</summary>
    public IReadOnlyList<(string AccountId, long Cents)> Spenders() =>
        [.. _spenders.BestPeople(_spenders.Current, Tables.RankListLength).Select(spender => (spender.AccountId, spender.Amount))];

    WebAnswer Answer(WebCall call, IReadOnlyList<Bundle> onOffer)
    {
        if (_server.Tokens.Owner(call.Bearer) is not { } account)
            return WebAnswer.Failure(401, "Please sign in again.");

        var form = HttpUtility.ParseQueryString(call.Body);
        var bundle = onOffer.FirstOrDefault(offered => offered.Id == form["asset"]);
        if (bundle is null || Receipt.Read(form["purchaseReceipt"]) is not { } receipt || receipt.StoreId != bundle.StoreId)
            return WebAnswer.Failure(400, "The receipt is not for this product.");
        if (receipt.AccountId != account.Id)
            return WebAnswer.Failure(403, "The receipt belongs to another account.");
        if (IsBooked(account, receipt))
        {
            RestoreMembership(account, receipt);
            return Duplicate;
        }

        if (!_store.IsOpen)
            return WebAnswer.Failure(403, "The store is closed.");
        if (!_server.Wallets.HasRoomFor(account, GoodsOf(bundle, account)))
            return WebAnswer.Failure(403, "The purse has no room for this.");
        if (!_bookings.TryUse(account.Id))
            return WebAnswer.Failure(429, Allowance.TooManyTries);
        Book(account, bundle, receipt);
        return WebAnswer.Json(new JsonObject());
    }

    bool IsBooked(Account account, Receipt receipt) =>
        _server.Database.Number("SELECT 1 FROM purchases WHERE account = ?1 AND number = ?2", account.Id, receipt.Order) == 1;

    /// <summary>The one place at which money becomes goods: goods, bonus and receipt are written together or not at all.</summary>
    void Book(Account account, Bundle bundle, Receipt receipt)
    {
        bool isMembership = bundle == StoreCatalogue.Membership;
        bool isTrial = isMembership && !HasSubscribed(account);
        var goods = GoodsOf(bundle, account);
        var purchase = new Purchase(_server.Now, isTrial ? 0 : bundle.Cents);
        _server.Wallets.Book(account, Reasons.Purchase, give: goods, alsoWrite: () =>
        {
            _server.Database.Execute(
                "INSERT INTO purchases VALUES (?1, ?2, ?3, ?4, ?5)",
                account.Id, receipt.Order, purchase.At.ToUnixTimeSeconds(), bundle.Id, purchase.Cents);
            if (purchase.Cents > 0)
                _spenders.Add(account, purchase.Cents);
            if (!isMembership)
                _server.Wallets.Book(account, Reasons.FirstPurchase, give: Tables.FirstPurchaseBonus, once: FirstPurchaseKey);
            // No screen chooses a board: who buys one plays on it.
            if (goods.FirstOrDefault(item => item.Name == Reward.BoardSkinName) is { Id: { } skin })
                account.BoardSkin = skin;
        });
        _server.Tell(Booked, listener => listener(account, purchase));
    }

    /// <summary>Members get a single product twice. Who has paid at midnight gets what was on offer until then.</summary>
    Reward[] GoodsOf(Bundle bundle, Account buyer)
    {
        if (bundle != StoreCatalogue.Membership && bundle.Items.Length == 1 && buyer.IsMember(_server.Now))
            return [bundle.Items[0].Times(Tables.MembersGetTimes)];

        var season = _server.Feature<SeasonEvent>();
        return bundle.Goods(hasEventBoard: season.LaysBoardAt(_server.Now) || season.LaysBoardAt(_server.Now.AddDays(-1)));
    }

    bool HasSubscribed(Account account) => _server.Database.Number(
        "SELECT EXISTS (SELECT 1 FROM purchases WHERE account = ?1 AND bundle = ?2)", account.Id, StoreCatalogue.Membership.Id) == 1;

    /// <summary>The receipt of a week that still runs brings back what is left of it, and never more.</summary>
    void RestoreMembership(Account account, Receipt receipt)
    {
        long paidAt = _server.Database.Number(
            "SELECT max(at) FROM purchases WHERE account = ?1 AND number = ?2 AND bundle = ?3",
            account.Id, receipt.Order, StoreCatalogue.Membership.Id);
        var left = DateTimeOffset.FromUnixTimeSeconds(paidAt) + StoreCatalogue.Week - _server.Now;
        if (left > TimeSpan.Zero && !account.IsMember(_server.Now))
            _server.Wallets.Book(account, Reasons.Purchase, give: [Reward.Membership(left)]);
    }
}
