using Wire;

namespace Server;

/// <summary>What the device's store says of one payment: who paid for what, under which order number.</summary>
sealed record Receipt(string Order, string AccountId, string StoreId)
{
    const int LongestOrder = 64;

    public static Receipt? Read(string? text)
    {
        var receipt = Payload.Parse(text);
        return receipt["order"].OnlyText is { Length: > 0 and <= LongestOrder } order
            && receipt["account"].OnlyText is { } account
            && receipt["product"].OnlyText is { } storeId
            ? new(order, account, storeId)
            : null;
    }
}
