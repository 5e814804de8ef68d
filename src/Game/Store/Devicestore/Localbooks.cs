using System.Text;

namespace Game;

/// <param name="order">New for each payment.</param>
public sealed record Localreceipt(string order, string account, string product);

/// <param name="payment">For the period that runs, or ran last.</param>
/// <param name="paidUntil">In seconds since 1970.</param>
public sealed record Localsubscription(Paidpurchase payment, long paidUntil, bool renews);

/// <summary>All that the local store remembers. It is on the disk before anybody hears of a change.</summary>
public sealed record Localbooks(IReadOnlyList<Paidpurchase> pending, IReadOnlyList<Localsubscription> subscriptions)
{
    public const string fileName = "devicestore.json";

    public static Localbooks load()
    {
        var stored = Payload.Parse(Device.Files.Read(fileName));
        return new(stored[nameof(pending)].ListOf(readPurchase) ?? [], stored[nameof(subscriptions)].ListOf(readSubscription) ?? []);
    }

    public bool save() => Device.Files.Write(fileName, Encoding.UTF8.GetBytes(Json.write(this, Storerecords.Default.Localbooks)));

    /// <summary>An account has one entry for each subscription that it has ever had.</summary>
    public Localbooks including(Localsubscription changed)
    {
        var others = subscriptions.Where(old => old.payment with { receipt = changed.payment.receipt } != changed.payment);
        return this with { subscriptions = [.. others, changed] };
    }

    static Paidpurchase? readPurchase(Payload entry) =>
        entry["storeId"].Text is { } storeId && entry["account"].Text is { } account && entry["receipt"].Text is { } receipt
            ? new(storeId, account, receipt, entry["isSubscription"].Flag == true)
            : null;

    static Localsubscription? readSubscription(Payload entry) =>
        readPurchase(entry["payment"]) is { } payment ? new(payment, entry["paidUntil"].Long ?? 0, entry["renews"].Flag == true) : null;
}
