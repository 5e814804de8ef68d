/*
 * Keeps the reports that clients post in a database table and hands the latest of them to the
 * console. Both web routes ask Refusal first, and only a null from it lets the call go on. Add
 * stores a report and answers with a new id; a later call to the update route names that id, and
 * NoteReconnection marks the row. Latest reads the rows back, and rows also go when their account
 * is deleted.
 */
using System.Security.Cryptography;
using System.Text;
using System.Text.Json.Nodes;
using Wire;

namespace Server;

public sealed record ProblemReport(string Time, string Kind, string UserId, string Response, bool HasReconnected);

/// <summary>Takes reports of connection trouble. The device id that comes with each opens an account and is not kept.</summary>
public sealed class ProblemReports
{
    /// <summary>
    /// Counted in row numbers, so gaps left by deleted accounts make the rows that remain fewer.
    /// </summary>
    const int Kept = 1000;
    const int LongestValue = 200;

    /// <summary>
    /// Only these keys are stored, whatever else a report holds. Latest reads four of them back, so
    /// those four must stay.
    /// </summary>
    static readonly string[] Keys = ["timestamp", "eventType", "userId", "responseCode", "response", "appVersion", "Platform", "ping"];

    readonly Database _database;
    readonly string? _login;

    public ProblemReports(GameServer server)
    {
        _database = server.Database;
        _login = server.Settings.ReportsLogin;
        // "reconnected" stays NULL until NoteReconnection fills it, and Latest takes any other
        // value as yes.
        _database.Upgrade("reports", """
            CREATE TABLE IF NOT EXISTS reports (
                number INTEGER PRIMARY KEY, id TEXT NOT NULL, account TEXT NOT NULL, report TEXT NOT NULL, reconnected TEXT)
            """);
        server.Web.Post("/analytics/_doc", call => Refusal(call) ?? Add(Payload.Parse(call.Body)));
        server.Web.Post("/analytics/_update/*", call => Refusal(call) ?? NoteReconnection(call.File, Payload.Parse(call.Body)["doc"]));
        server.Accounts.Deleting += account => _database.Execute("DELETE FROM reports WHERE account = ?1", account.Id);
    }

    /// <summary>Newest first.</summary>
    public IReadOnlyList<ProblemReport> Latest(int count) =>
        _database.Query("SELECT report, reconnected FROM reports ORDER BY number DESC LIMIT ?1", row =>
        {
            var report = Payload.Parse(row.GetString(0));
            string Value(string key) => report.NeedText(key);
            return new ProblemReport(Value("timestamp"), Value("eventType"), Value("userId"), Value("response"), !row.IsDBNull(1));
        }, count);

    /// <summary>
    /// Null means that the call may go on. Without a login in the settings, only calls whose Caller
    /// is null pass; with one, the caller's place no longer matters and the Authorization header
    /// must match.
    /// </summary>
    WebAnswer? Refusal(WebCall call)
    {
        if (_login is null)
            return call.Caller is null ? null : WebAnswer.Failure(403, "This server takes reports only from its own machine.");
        byte[] expected = Encoding.UTF8.GetBytes($"Basic {Convert.ToBase64String(Encoding.UTF8.GetBytes(_login))}");
        // The time this takes doesn't tell how many of the bytes were right, as an ordinary
        // comparison might.
        bool isKnown = CryptographicOperations.FixedTimeEquals(expected, Encoding.UTF8.GetBytes(call.Authorization));
        return isKnown ? null : WebAnswer.Failure(401, "Reports need a login here.");
    }

    WebAnswer Add(Payload report)
    {
        if (!report.Has("eventType"))
            return WebAnswer.Failure(400, "The report names no event.");
        string id = Guid.NewGuid().ToString("N");
        // A value without text is stored as "", so each key is present when Latest asks for it.
        string text = Json.Object(Keys, key => Clean(report[key])).ToJsonString();
        _database.Execute("INSERT INTO reports (id, account, report) VALUES (?1, ?2, ?3)", id, Clean(report["userId"]), text);
        // With 1500 as the newest number, rows up to 500 go and 501 to 1500 stay. Below 1000 the
        // limit is negative and nothing goes.
        _database.Execute("DELETE FROM reports WHERE number <= (SELECT max(number) FROM reports) - ?1", Kept);
        return WebAnswer.Json(new JsonObject { ["_id"] = id });
    }

    WebAnswer NoteReconnection(string id, Payload change)
    {
        // An id that was never given out, or whose row has been trimmed since, finds no row and
        // ends here.
        if (_database.Query("SELECT number FROM reports WHERE id = ?1", row => row.GetInt64(0), id) is not [var number])
            return WebAnswer.NotFound;
        // Without a true flag the row stays as it is, yet the answer is the same. A missing time
        // is written as "", which is not NULL and so still counts as reconnected.
        if (change["reconnected"].Flag == true)
            _database.Execute("UPDATE reports SET reconnected = ?2 WHERE number = ?1", number, Clean(change["updatedTime"]));
        return WebAnswer.Json(new JsonObject { ["_id"] = id });
    }

    /// <summary>Reports are printed on a terminal, which obeys control characters.</summary>
    static string Clean(Payload value) => string.Concat((value.Text ?? "").EnumerateRunes().Where(IsPrintable).Take(LongestValue));

    static bool IsPrintable(Rune letter) => !Rune.IsControl(letter);
}
