/*
 * Fills in the part of a CashRecord that a withdrawal depends on: country, bank, account hint and
 * e-mail. Submit sends a loyal member's form either to TakeCountry or to TakeAccount, and
 * updateProfile brings an e-mail alone. Both ways of giving an e-mail end in TakeEmail, which
 * stores the record and decides whether an earlier verification still holds.
 */
using Wire;

namespace Server;

/// <summary>The country, the payout account and the e-mail address. Nothing that is typed is logged or kept as it was typed.</summary>
public sealed class PayoutAccounts
{
    const string Hidden = "•••";
    const int DigitsInHint = 2;

    readonly CashProgramme _programme;
    readonly EmailCodes _codes;

    public PayoutAccounts(GameServer server)
    {
        _programme = server.Feature<CashProgramme>();
        _codes = server.Feature<EmailCodes>();
        server.Main.On("submitUserAccount", Submit);
        server.Main.On("updateProfile", TakeEmailAlone);
    }

    static void Refuse(Session session, string message) => session.Send("submitUserAccountErr", new() { ["message"] = message });

    void Submit(Session session, Payload form)
    {
        var record = _programme.Records.Of(session.Account);
        if (!record.IsLoyal)
            Refuse(session, "You must join the NuzoCash Withdrawal Program first");
        else if (form["onlyCountry"].Flag == true)
            TakeCountry(session, record, form["countryId"].Int);
        else if (PayoutForm.IsFilledIn(form))
            TakeAccount(session, record, form);
        else
            Refuse(session, "Please check your entries.");
    }

    /// <summary>The first choice is final. A later one is answered with it.</summary>
    void TakeCountry(Session session, CashRecord record, int? id)
    {
        // A country already on record wins over the id sent, and the answer carries the stored
        // one. A missing or unknown id is refused only while there is none.
        if ((record.Country ?? Tables.PayoutCountries.FirstOrDefault(offered => offered.Id == id)) is not { } country)
        {
            Refuse(session, "Withdrawals are not offered in this country.");
            return;
        }

        record.CountryId = country.Id;
        _programme.Records.Put(session.Account, record);
        session.Send("countryAdded", new() { ["countryId"] = country.Id });
    }

    void TakeAccount(Session session, CashRecord record, Payload form)
    {
        record.Bank = form.NeedText("bank");
        // Keeps the last two characters, so "12345678" becomes "•••78". A shorter text would throw
        // here, so the form must have passed IsFilledIn.
        record.AccountHint = Hidden + form.NeedText("accountNumber")[^DigitsInHint..];
        // Also stores the bank and the account hint set above, as TakeEmail puts the whole record.
        TakeEmail(session.Account, record, form.NeedText("email"));
        session.Send("userAccountSubmitted", new() { ["bankName"] = record.Bank, ["email"] = record.EmailHint });
    }

    /// <summary>From somebody who waits for the programme to open.</summary>
    void TakeEmailAlone(Session session, Payload request)
    {
        if (request["email"].OnlyText is not { } email || !PayoutFields.IsEmail(email))
            return;

        var record = _programme.Records.Of(session.Account);
        TakeEmail(session.Account, record, email);
        session.Send("profileUpdated", new() { ["email"] = record.EmailHint });
    }

    void TakeEmail(Account account, CashRecord record, string email)
    {
        // The salt is made once and then kept, because a new one would make the same address look
        // changed.
        record.EmailSalt ??= Secrets.NewId();
        // Upper case makes a change of letter case alone count as the same address.
        string hash = Secrets.Hash(record.EmailSalt + email.ToUpperInvariant());
        if (hash != record.EmailHash)
        {
            record.IsVerified = false;
            // A code sent for the old address must not verify the new one.
            _codes.Forget(account);
        }

        record.EmailHash = hash;
        // Shows the first character and the one after the @, so the address must have passed the
        // e-mail check.
        record.EmailHint = $"{email[0]}{Hidden}@{email[email.IndexOf('@') + 1]}{Hidden}";
        _programme.Records.Put(account, record);
    }
}
