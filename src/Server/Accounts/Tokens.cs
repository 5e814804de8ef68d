namespace Server;

public sealed class Tokens
{
    /// <summary>
    /// Those in use last: each of a player's machines has one, and a repeated request may overtake the one whose answer the client keeps.
    /// </summary>
    const int KeptForEachAccount = 8;

    readonly Database _database;
    readonly Accounts _accounts;

    internal Tokens(Database database, Accounts accounts)
    {
        _database = database;
        _accounts = accounts;
        database.Upgrade("tokens",
            "CREATE TABLE IF NOT EXISTS tokens (number INTEGER PRIMARY KEY, hash TEXT NOT NULL UNIQUE, account TEXT NOT NULL)",
            "CREATE INDEX tokens_of_account ON tokens (account)");
        accounts.Deleting += RevokeAll;
    }

    public string Issue(Account account)
    {
        string token = Secrets.NewToken();
        _database.Execute("INSERT INTO tokens (hash, account) VALUES (?1, ?2)", Secrets.Hash(token), account.Id);
        _database.Execute(
            "DELETE FROM tokens WHERE number IN (SELECT number FROM tokens WHERE account = ?1 ORDER BY number DESC LIMIT -1 OFFSET ?2)",
            account.Id, KeptForEachAccount);
        return token;
    }

    /// <summary>Somebody has come with it. It stays longer than all that were in use earlier.</summary>
    internal void NoteUse(string token) => _database.Execute(
        """
        UPDATE tokens SET number = (SELECT max(number) + 1 FROM tokens)
        WHERE hash = ?1 AND EXISTS (SELECT 1 FROM tokens AS newer WHERE newer.account = tokens.account AND newer.number > tokens.number)
        """,
        Secrets.Hash(token));

    public Account? Owner(string token) =>
        _database.Query("SELECT account FROM tokens WHERE hash = ?1", row => row.GetString(0), Secrets.Hash(token)) is [var id]
            ? _accounts.Find(id)
            : null;

    public void RevokeAll(Account account) => _database.Execute("DELETE FROM tokens WHERE account = ?1", account.Id);
}
