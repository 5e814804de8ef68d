using System.Text.Json;
using System.Text.Json.Serialization.Metadata;

namespace Server;

/// <summary>
/// One record for each account, which a feature keeps for itself and which goes with the account.
/// It is read anew each time, so a transaction that fails leaves nothing behind in memory.
/// </summary>
public sealed class AccountRows<T>(GameServer server, string feature, JsonTypeInfo<T> shape) where T : class, new()
{
    const string Select = "SELECT record FROM features WHERE account = ?1 AND feature = ?2";

    readonly JsonTypeInfo<T> _sound = DamagedRecord.WithoutGaps(shape);

    /// <summary>A new record for an account that has none yet.</summary>
    public T Of(Account account) =>
        server.Database.Query(Select, row => row.GetString(0), account.Id, feature) is [var record]
            ? DamagedRecord.ReadWhole(record, _sound) ?? ReadInPart(record)
            : new();

    public void Put(Account account, T record) => server.Database.Execute(
        "INSERT OR REPLACE INTO features VALUES (?1, ?2, ?3)", account.Id, feature, JsonSerializer.Serialize(record, shape));

    T ReadInPart(string record) => DamagedRecord.ReadWhole(DamagedRecord.SoundPartOf(record, _sound, []).ToJsonString(), _sound) ?? new();
}
