/*
 * Issues and checks the code behind CashRecord.IsVerified. SendCode keeps a fresh code in _open
 * and shows it on the dashboard; CheckCode has TryCode compare the typed text with it and change
 * the record. Open codes live only in memory, while the count of wrong tries, the block and the
 * verified mark go into the stored record. PayoutAccounts calls Forget when the address changes.
 */
using System.Security.Cryptography;
using Wire;

namespace Server;

/// <summary>The code that proves an e-mail address. No mail leaves the machine: the letter opens as a notice on the dashboard.</summary>
public sealed class EmailCodes
{
    public const int MostWrongCodes = 5;

    const int CodeLength = 4;
    /// <summary>
    /// Names the length of BlockTime in words, so the two must change together.
    /// </summary>
    const string Blocked = "Too many wrong codes. Please try again in ten minutes.";

    static readonly TimeSpan BlockTime = TimeSpan.FromMinutes(10);
    static readonly TimeSpan CodeLife = TimeSpan.FromMinutes(15);

    readonly GameServer _server;
    readonly AccountRows<CashRecord> _records;
    readonly Allowance _letters;

    /// <summary>By account. Codes are never written down.</summary>
    readonly Dictionary<string, (string Code, DateTimeOffset End)> _open = [];

    public EmailCodes(GameServer server)
    {
        _server = server;
        _letters = new(server.Time, times: 5, seconds: 600);
        _records = server.Feature<CashProgramme>().Records;
        server.Main.On("verifyEmail", (session, _) => SendCode(session));
        server.Main.On("emailVerification", CheckCode);
    }

    internal void Forget(Account account) => _open.Remove(account.Id);

    void SendCode(Session session)
    {
        if (FaultOfAsking(session.Account) is { } fault)
        {
            session.Send("verifyEmailBlocked", new() { ["message"] = fault });
            return;
        }

        ForgetExpired();
        // Kept as text, since a number would lose leading zeros, as in "0042". Storing it replaces
        // an earlier code, so only the latest one counts.
        string code = RandomNumberGenerator.GetString("0123456789", CodeLength);
        _open[session.Account.Id] = (code, _server.Now + CodeLife);
        session.Send("verifyEmailSent");
        CashDashboard.Notify(session, "You have mail", "No real mail is sent, so here is your verification code:", code);
    }

    /// <summary>
    /// The cases are tried in order, so a request that is refused for its record or a block never
    /// reaches TryUse.
    /// </summary>
    string? FaultOfAsking(Account account) => _records.Of(account) switch
    {
        { IsLoyal: false } or { Bank: null } => "Please connect an account first.",
        var record when record.BlockedUntil > _server.Now => Blocked,
        _ => _letters.TryUse(account.Id) ? null : Allowance.TooManyTries,
    };

    void CheckCode(Session session, Payload request)
    {
        var record = _records.Of(session.Account);
        string? fault = record.IsVerified ? null : TryCode(session.Account, record, request["code"].Text?.Trim());
        // Put after a failure too, because TryCode has changed the count or the block.
        _records.Put(session.Account, record);
        if (fault is null)
            session.Send("emailVerificationSent");
        else
            session.Send("emailVerificationErr", new() { ["message"] = fault });
    }

    /// <summary>Changes the record, and says why the code doesn't do. A new code doesn't take back the wrong ones.</summary>
    string? TryCode(Account account, CashRecord record, string? typed)
    {
        if (record.BlockedUntil > _server.Now)
            return Blocked;
        ForgetExpired();
        if (!record.IsLoyal || !_open.TryGetValue(account.Id, out var open))
            return "This code is no longer valid. Please ask for a new one.";

        record.IsVerified = typed == open.Code;
        // With a limit of 5, four wrong tries leave the code open. The fifth drops it, sets the
        // count back to 0 and starts the block. Missing text counts as a wrong try.
        if (!record.IsVerified && ++record.WrongCodes < MostWrongCodes)
            return "That is not the code.";

        Forget(account);
        record.WrongCodes = 0;
        if (record.IsVerified)
            return null;
        record.BlockedUntil = _server.Now + BlockTime;
        return Blocked;
    }

    void ForgetExpired()
    {
        // Removing entries does not break this loop: Dictionary allows it during enumeration in
        // modern .NET.
        foreach (var (accountId, open) in _open)
        {
            if (open.End <= _server.Now)
                _open.Remove(accountId);
        }
    }
}
