using System.Text.Json.Serialization;

namespace Server;

/// <summary>An account's part in the cash programme. Of what was typed into the form it holds only hints and a salted hash.</summary>
sealed class CashRecord
{
    public const int NoCountry = -1;

    /// <summary>Stored under its first name.</summary>
    [JsonPropertyName("IsMember")]
    public bool IsLoyal { get; set; }

    public bool HasJoined { get; set; }

    public int CountryId { get; set; } = NoCountry;

    /// <summary>One of the play banks; none while no account is on file.</summary>
    public string? Bank { get; set; }

    public string? AccountHint { get; set; }

    public string? EmailHint { get; set; }

    public string? EmailHash { get; set; }

    public string? EmailSalt { get; set; }

    public bool IsVerified { get; set; }

    public int WrongCodes { get; set; }

    public DateTimeOffset BlockedUntil { get; set; }

    public decimal TotalPaid { get; set; }

    /// <summary>The latest first. Only that one can be pending.</summary>
    public List<Withdrawal> Withdrawals { get; set; } = [];

    [JsonIgnore]
    public PayoutCountry? Country => Tables.PayoutCountries.FirstOrDefault(country => country.Id == CountryId);

    [JsonIgnore]
    public Withdrawal? Open => Withdrawals is [{ Status: Withdrawal.Pending } latest, ..] ? latest : null;

    /// <summary>Whose money amounts are written in, also before a country is chosen.</summary>
    [JsonIgnore]
    public PayoutCountry Money => Country ?? Tables.PayoutCountries[0];
}

/// <param name="Request">What the client called its request, to know it when it comes again.</param>
sealed record Withdrawal(string? Request, DateTimeOffset At, int Points, decimal Cash, string Bank, string AccountHint)
{
    public const string Pending = "pending";
    public const string Approved = "approved";
    public const string Rejected = "rejected";

    public string Status { get; set; } = Pending;

    public string? Reason { get; set; }
}

[JsonSerializable(typeof(CashRecord))]
sealed partial class CashRecords : JsonSerializerContext;
