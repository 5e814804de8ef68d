/*
 * Runs a withdrawal from the offered packages to its decision. Withdraw checks the request,
 * TryBook takes the points and puts a pending entry first in the record, and PlanDecision sets a
 * timer that ends in Decide. The operator's commands reach the same Decide through DecideFor.
 * Timers exist only in _decisions and are dropped when the owner goes, but the pending entry stays
 * in the record, so the next sign-in plans the decision again. Announce then tells an owner who is
 * there and not in a game.
 */
using System.Globalization;
using System.Text.Json.Nodes;
using Wire;

namespace Server;

/// <summary>
/// Points become play money. An account has one open withdrawal at a time. It is decided after a while, or when its owner
/// is next there, unless the operator is quicker.
/// </summary>
public sealed class Withdrawals
{
    public const int SecondsToDecide = 20;

    const int MostKept = 100;
    const string BankRefuses = "The bank has turned it down. Please choose another bank.";

    readonly GameServer _server;
    readonly AccountRows<CashRecord> _records;
    readonly CashDashboard _dashboard;
    /// <summary>
    /// The planned decision of each account, by account id. PlanDecision cancels the old one first,
    /// so an account has one at most.
    /// </summary>
    readonly Dictionary<string, IDisposable> _decisions = [];

    public Withdrawals(GameServer server)
    {
        _server = server;
        _records = server.Feature<CashProgramme>().Records;
        _dashboard = server.Feature<CashDashboard>();
        server.Main.On("withDrawalPackages", (session, _) => session.Answer("withDrawalPackagesSent", () => PackagesFor(session)));
        server.Main.On("purchaseWithDrawPackage", Withdraw);
        server.Main.On("withDrawHistory", (session, _) => SendHistory(session));
        server.Main.SignedIn += session => PlanDecision(session.Account);
        server.Main.Gone += session => CancelDecision(session.Account);
        // A name may have several words here, and they are joined again with spaces. Words that
        // don't fit the pattern give null.
        server.Commands.Add("cash pay NAME", "pays that player's open withdrawal", words =>
            words is ["cash", "pay", .. [_, ..] name] ? DecideFor(string.Join(' ', name), refusal: null) : null);
        // The name is a single word here, since what follows it is the reason, and at least one
        // word of reason is needed.
        server.Commands.Add("cash refuse NAME REASON", "refuses it, and gives the points back", words =>
            words is ["cash", "refuse", var name, .. [_, ..] reason] ? DecideFor(name, string.Join(' ', reason)) : null);
    }

    /// <summary>
    /// The first case that fits gives the answer, so a player is led through the steps in order.
    /// TryBook relies on these checks for a bank that is not null.
    /// </summary>
    static string? FaultOfAsking(CashRecord record) => record switch
    {
        { IsLoyal: false } => "You must join the NuzoCash Withdrawal Program first",
        { Country: null } or { Bank: null } => "Please connect an account first.",
        { IsVerified: false } => "Please verify your email address first.",
        { Open: not null } => "Your last withdrawal is still pending. Please wait until it is decided.",
        _ => null,
    };

    JsonObject PackagesFor(Session session)
    {
        var country = _records.Of(session.Account).Country;
        // Without a country the list is empty and the lambda never runs, which is why it may take
        // the country as not null.
        var packages = Json.List(country is null ? [] : Tables.CashPackages, package => new JsonObject
        {
            ["id"] = package.Id,
            ["nuzoPoints"] = package.Points,
            ["cash"] = country!.Written(country.CashFor(package)),
            ["special"] = package.Bonus > 0 ? 1 : 0,
        });
        var answer = new JsonObject { ["withDrawPackages"] = packages, ["takesRequestIds"] = true };
        return _dashboard.WithEarnings(answer, session.Account);
    }

    void SendHistory(Session session)
    {
        var record = _records.Of(session.Account);
        var rows = Json.List(record.Withdrawals, withdrawal => new JsonObject
        {
            ["status"] = withdrawal.Status,
            ["amount"] = record.Money.Written(withdrawal.Cash),
            ["nuzoPoints"] = withdrawal.Points,
            ["date"] = withdrawal.At.ToString("yyyy-MM-dd", CultureInfo.InvariantCulture),
            ["reason"] = withdrawal.Reason,
            ["accountNumber"] = withdrawal.AccountHint,
        });
        session.Send("withDrawHistorySent", new() { ["withDrawHistory"] = rows });
    }

    /// <summary>A refusal has no event of its own, and comes as a notice.</summary>
    void Withdraw(Session session, Payload request)
    {
        var account = session.Account;
        var record = _records.Of(account);
        string? requestId = RequestIds.IdOf(request);
        // A repeated request is answered like a success with the current points, and books
        // nothing. It has to be recognised before FaultOfAsking, which would refuse it while the
        // first one is pending. Only the withdrawals still kept in the record are searched.
        bool isRepeat = requestId is not null && record.Withdrawals.Exists(earlier => earlier.Request == requestId);
        if (!isRepeat && (FaultOfAsking(record) ?? TryBook(account, record, request["id"].Text, requestId)) is { } fault)
            CashDashboard.Notify(session, "Withdraw", fault);
        else
            session.Send("purchaseWithDrawPackageSent", _dashboard.WithEarnings(new() { ["nuzoPoints"] = account.Points }, account));
    }

    /// <summary>Says why it was not booked.</summary>
    string? TryBook(Account account, CashRecord record, string? packageId, string? requestId)
    {
        if (Tables.CashPackages.FirstOrDefault(offered => offered.Id == packageId) is not { } package)
            return "Something went wrong!";

        // Points, cash, bank and account hint are copied into the entry, so a later change of bank
        // or account leaves it as it was.
        var opened = new Withdrawal(
            requestId, _server.Now, package.Points, record.Money.CashFor(package), record.Bank!, record.AccountHint!);
        // The new entry goes first, as CashRecord.Open looks only there. With 100 kept, 99 earlier
        // ones remain.
        record.Withdrawals = [opened, .. record.Withdrawals.Take(MostKept - 1)];
        var booking = _server.Wallets.Book(
            account, Reasons.Withdrawal, take: [Reward.Points(package.Points)], alsoWrite: () => _records.Put(account, record));
        if (booking != Booking.Done)
            return "Not Enough NuzoPoints!";
        // Comes after the booking, because PlanDecision reads the record anew to find the open
        // withdrawal.
        PlanDecision(account);
        return null;
    }

    void PlanDecision(Account account)
    {
        CancelDecision(account);
        if (_records.Of(account).Open is not { } open)
            return;

        // Counts from the request and not from now: after 5 seconds 15 are left. For an owner who
        // comes back after 60 seconds it is -40, as the time ran out meanwhile.
        double left = SecondsToDecide - (_server.Now - open.At).TotalSeconds;
        // Goes by the bank noted in the withdrawal, not by the one now in the record.
        string? refusal = open.Bank == PayoutForm.RefusingBank ? BankRefuses : null;
        _decisions[account.Id] = _server.After(left, () => Decide(account, refusal));
    }

    void CancelDecision(Account account)
    {
        if (_decisions.Remove(account.Id, out var decision))
            decision.Dispose();
    }

    /// <summary>
    /// Several accounts can answer to a name, so those without an open withdrawal are left out
    /// first. If more than one remains, nothing is decided.
    /// </summary>
    string DecideFor(string name, string? refusal) =>
        _server.Accounts.Called(name).FindAll(account => _records.Of(account).Open is not null) switch
        {
            [] => $"{name}: no open withdrawal",
            [var account] => TypedCommands.Do(() => Decide(account, refusal)),
            _ => $"{name}: open withdrawals of several players",
        };

    /// <summary>
    /// A null refusal means paid. Both the timer and the operator come here, so the planned
    /// decision is cancelled and the record read again; if nothing is open any more, nothing
    /// happens.
    /// </summary>
    void Decide(Account account, string? refusal)
    {
        CancelDecision(account);
        var record = _records.Of(account);
        if (record.Open is not { } open)
            return;

        bool isPaid = refusal is null;
        // The entry belongs to the record, so changing it here changes what is put below.
        open.Status = isPaid ? Withdrawal.Approved : Withdrawal.Rejected;
        open.Reason = refusal;
        record.TotalPaid += isPaid ? open.Cash : 0;
        string[] news = refusal is null
            ? ["Your withdrawal has been paid, in play money.", record.Money.Written(open.Cash)]
            : ["Your withdrawal was refused, and your points are back.", refusal];
        // A payment gives 0 points but is booked all the same, since the booking carries the
        // writing of the record and the message. A refusal gives back the points that were taken.
        _server.Wallets.Book(account, Reasons.Withdrawal, give: [Reward.Points(isPaid ? 0 : open.Points)], alsoWrite: () =>
        {
            _records.Put(account, record);
            _server.Feature<SystemMessages>().Send(account, news);
        });
        Announce(account, news);
    }

    /// <summary>For an open dashboard, and for the purse in the lobby. A running game is left alone.</summary>
    void Announce(Account account, string[] news)
    {
        // An owner who is away or in a game gets nothing here, but Decide has already sent the
        // news through SystemMessages.
        if (_server.Main.SessionOf(account.Id) is not { } session || _server.Boards.Of(account) is not null)
            return;

        SendHistory(session);
        _dashboard.Send(session);
        CashDashboard.Notify(session, "Withdraw", news);
        _server.Profiles.SendOwn(session);
    }
}
