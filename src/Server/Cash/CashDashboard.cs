/*
 * Answers a request for the cash dashboard with one JSON object. CashProgramme supplies the
 * balances, WithEarnings adds the week's points and the total paid out, and Describe adds the
 * player's record, the payout form and a link to the about text, which the web server hands out
 * itself. Notices take another way: Notify sends one to a single session, and the typed command
 * sends one to each session of the main server.
 */
using System.Text.Json.Nodes;

namespace Server;

/// <summary>What the programme's dashboard shows, its about text, and the notices that open on it.</summary>
public sealed class CashDashboard
{
    const string AboutPath = "/docs/aboutCash.txt";

    static readonly string About = string.Join(
        '\n',
        "NuzoCash exchanges the NuzoPoints that you win for play money. No real money is paid out here.",
        "A withdrawal is decided within a minute. If it is refused, your points come back.");

    static readonly string[] PaymentMethods = ["Play bank transfer"];

    /// <summary>Rows of points that are not earnings.</summary>
    static readonly string[] Expenses = [Reasons.Withdrawal, Reasons.ProgrammeCost, Reasons.GameLeft];

    readonly GameServer _server;
    readonly CashProgramme _programme;

    public CashDashboard(GameServer server)
    {
        _server = server;
        _programme = server.Feature<CashProgramme>();
        server.Web.GetFile(AboutPath, _ => WebAnswer.Text(About));
        server.Main.On("nuzoPointDashboard", (session, _) => Send(session));
        // At least one word must follow "say": without it the pattern fails and the command gives
        // null.
        server.Commands.Add("cash say TEXT", "a notice on every open cash dashboard", words =>
            words is ["cash", "say", .. [_, ..] text] ? TypedCommands.Do(() => NotifyAll(string.Join(' ', text))) : null);
    }

    /// <param name="lines">A client translates each line that its word list has: numbers get lines of their own.</param>
    internal static void Notify(Session session, string header, params string[] lines) =>
        session.Send("nuzoDashBoardMessage", new() { ["header"] = header, ["message"] = string.Join('\n', lines) });

    internal void Send(Session session) => session.Answer("nuzoPointDashboardSent", () => Describe(session));

    JsonObject Describe(Session session)
    {
        var record = _programme.Records.Of(session.Account);
        var answer = WithEarnings(_programme.Balances(session.Account), session.Account);
        answer["countryId"] = record.CountryId;
        answer["aboutNuzoCashProgramS3Url"] = session.Link(AboutPath);
        // Not a time but a hash of the text, so an edited text gives another value.
        answer["aboutNuzoCashProgramChangeTime"] = Secrets.Hash(About);
        answer["banks"] = Json.List(PayoutForm.Banks);
        answer["paymentMethods"] = Json.List(PaymentMethods);
        answer["countries"] = Json.List(Tables.PayoutCountries, country => new JsonObject { ["name"] = country.Name, ["id"] = country.Id });
        answer["dynamicFields"] = PayoutForm.Describe();
        if (record.Bank is not null)
            answer["bankName"] = record.Bank;
        // Without an email hint both fields are left out, so a client gets isVerified only
        // together with an email.
        if (record.EmailHint is not null)
        {
            answer["email"] = record.EmailHint;
            answer["isVerified"] = record.IsVerified;
        }

        return answer;
    }

    /// <summary>
    /// Adds to the object it is given and returns the same one.
    /// </summary>
    internal JsonObject WithEarnings(JsonObject answer, Account account)
    {
        var record = _programme.Records.Of(account);
        var week = Period.Week(_server.Now);
        long all = _server.Ledger.Sum(account, Reward.PointsName, within: week);
        // These rows are negative, so subtracting their sum adds them back. Who won 500 points
        // this week and withdrew 300 has a sum of 200 and expenses of -300, and is shown 200 + 300
        // = 500.
        long spent = Expenses.Sum(reason => _server.Ledger.Sum(account, Reward.PointsName, reason, week));
        // Points taken for a reason that is not among the expenses still count against the week,
        // so the result is kept from falling below zero.
        answer["weeklyNuzoPoints"] = Math.Max(0, all - spent);
        answer["totalWithDraw"] = record.Money.Written(record.TotalPaid);
        return answer;
    }

    void NotifyAll(string text)
    {
        foreach (var session in _server.Main.Sessions)
            Notify(session, "NuzoCash", text);
    }
}
