using System.Text.Json.Serialization;
using Wire;

namespace Server;

/// <summary>
/// Tells a claim that comes again from another that reads alike, as the two ads of a double do. A client asks for the acknowledgement
/// of a claim under the same number on every line. The number can only hold a payment back; it never earns one.
/// </summary>
sealed partial class Receipts(GameServer server)
{
    const int Remembered = 200;

    readonly AccountRows<List<int>> _rows = new(server, "receipts", ReceiptRecords.Default.ListInt32);

    /// <summary>Notes the number. An ordinary acknowledgement's number says nothing beyond its own line.</summary>
    public bool IsFirst(Account account, int? number)
    {
        if (number is not (>= Packets.FirstClaimId and var claim))
            return true;

        var seen = _rows.Of(account);
        if (seen.Contains(claim))
            return false;

        _rows.Put(account, [.. seen.TakeLast(Remembered - 1), claim]);
        return true;
    }

    [JsonSerializable(typeof(List<int>))]
    sealed partial class ReceiptRecords : JsonSerializerContext;
}
