/*
 * Stores each "reportToAdmin" message from the main line as a row in player_reports and prints the
 * newest rows for the "reported" console command. The constructor prepares the table and registers
 * both entry points; after that Take writes and List reads, with the table as their only link.
 * Rows hold account ids, and names are looked up while listing, so a renamed player appears under
 * the present name.
 */
using Wire;

namespace Server;

/// <summary>What players report of each other, kept for the console. Of one player about another only the newest stays.</summary>
public sealed class PlayerReports
{
    const int ShownAtOnce = 50;

    readonly GameServer _server;
    readonly Allowance _reports;

    public PlayerReports(GameServer server)
    {
        _server = server;
        _reports = new(server.Time, times: 20, seconds: 3600);
        server.Database.Upgrade("playerReports",
            """
            CREATE TABLE player_reports (
                account TEXT NOT NULL, reported TEXT NOT NULL, at TEXT NOT NULL, message TEXT NOT NULL, PRIMARY KEY (account, reported))
            """,
            "CREATE INDEX player_reports_of_reported ON player_reports (reported)");
        server.Accounts.DeleteAlong("player_reports", "account", "reported");
        server.Main.On("reportToAdmin", Take);
        server.Commands.Add("reported", "lists the newest reports about players", words => words is ["reported"] ? List() : null);
    }

    public string List()
    {
        var lines = _server.Database.Query(
            "SELECT at, account, reported, message FROM player_reports ORDER BY at DESC LIMIT ?1",
            row => $"{row.GetString(0)}  {NameOf(row.GetString(1))} reports {NameOf(row.GetString(2))}: {row.GetString(3)}",
            ShownAtOnce);
        return lines.Count == 0 ? "no reports" : string.Join('\n', lines);
    }

    string NameOf(string id) => _server.Accounts.Find(id) is { } account ? $"{account.Name} ({account.Username})" : id;

    void Take(Session session, Payload report)
    {
        // The text is printed on a terminal, which would obey control characters.
        string message = string.Concat((report["message"].OnlyText ?? "").Take(TypedText.LongestReport).Where(IsPrintable));
        // This test comes before the allowance, so a report about a missing player or about
        // oneself uses up none of the 20 tries an hour.
        if (_server.Accounts.Find(report["userId"].Text ?? "") is not { } reported || reported == session.Account)
        {
            session.ShowError("This player is no longer here.");
        }
        else if (!_reports.TryUse(session.Account.Id))
        {
            session.ShowError(Allowance.TooManyTries);
        }
        else
        {
            // The "u" format writes UTC with the year first and a fixed width, so List can order
            // the text column by time. The primary key (account, reported) makes a repeated report
            // replace the earlier row.
            _server.Database.Execute(
                "INSERT OR REPLACE INTO player_reports VALUES (?1, ?2, ?3, ?4)",
                session.Account.Id, reported.Id, _server.Now.ToString("u"), message);
            session.Send("reportedToAdmin", new() { ["userId"] = reported.Id });
        }
    }

    static bool IsPrintable(char letter) => letter is >= ' ' and <= '~';
}
