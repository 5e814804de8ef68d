/*
 * Keeps one row for a person and a club, holding two flags and the number of the last visit. Put
 * writes the flags and NoteVisit the number, and neither touches the other's columns in an
 * existing row. Of reads the flags, and a missing row gives a tie with both false. The lists of
 * clubs are sorted by visit number, latest first.
 */
namespace Server;

/// <summary>What a person is to a club.</summary>
public readonly record struct ClubTie(bool Follows, bool IsMember);

/// <summary>Who follows which club, who has joined it, and who was there lately.</summary>
public sealed class ClubTies
{
    const int MostRecent = 20;
    const int MostListed = 200;

    readonly GameServer _server;
    readonly Database _database;

    internal ClubTies(GameServer server)
    {
        _server = server;
        _database = server.Database;
        // The table comes first because the indexes need it. The conditions of the last two
        // indexes are the bare terms that FollowedBy and JoinedBy use; SQLite can use a partial
        // index only if the query implies its condition.
        _database.Upgrade("clubTies",
            """
            CREATE TABLE club_ties (
                account TEXT NOT NULL, club TEXT NOT NULL, follows INTEGER NOT NULL DEFAULT 0, member INTEGER NOT NULL DEFAULT 0,
                visit INTEGER NOT NULL DEFAULT 0, PRIMARY KEY (account, club))
            """,
            "CREATE INDEX club_ties_of_club ON club_ties (club, member)",
            "CREATE INDEX club_visits ON club_ties (account, visit)",
            "CREATE INDEX club_follows ON club_ties (account, visit) WHERE follows",
            "CREATE INDEX club_memberships ON club_ties (account, visit) WHERE member");
        server.Accounts.DeleteAlong("club_ties");
    }

    /// <summary>The owner follows and belongs without a row.</summary>
    public ClubTie Of(Club club, Account person) => club.OwnerId == person.Id
        ? new(Follows: true, IsMember: true)
        : _database.Query(
            "SELECT follows, member FROM club_ties WHERE account = ?1 AND club = ?2",
            row => new ClubTie(row.GetBoolean(0), row.GetBoolean(1)), person.Id, club.Id).FirstOrDefault();

    /// <summary>
    /// A row with both flags false is kept, as it may still hold a visit.
    /// </summary>
    public void Put(Club club, Account person, ClubTie tie) => _database.Execute(
        """
        INSERT INTO club_ties (account, club, follows, member) VALUES (?1, ?2, ?3, ?4)
        ON CONFLICT DO UPDATE SET follows = ?3, member = ?4
        """,
        person.Id, club.Id, tie.Follows, tie.IsMember);

    /// <summary>The owner first, then residents, then people.</summary>
    public IReadOnlyList<Account> MembersOf(Club club)
    {
        var residents = club.Regulars?.All.Select(resident => resident.Id) ?? [];
        // The rowid stays when a row is updated, so people stand in the order of their first tie
        // to the club, which may be a visit long before they joined.
        var people = Ids("SELECT account FROM club_ties WHERE club = ?1 AND member = 1 ORDER BY rowid", club.Id);
        // Union keeps the first of equal ids: owner A, residents A and B, and rows B and C give A,
        // B, C. Ids without an account drop out.
        return [.. residents.Prepend(club.OwnerId).Union(people).Select(_server.Accounts.Find).OfType<Account>()];
    }

    internal List<string> JoinedBy(Account person) =>
        Ids($"SELECT club FROM club_ties WHERE account = ?1 AND member ORDER BY visit DESC LIMIT {MostListed}", person.Id);

    internal List<string> FollowedBy(Account person) =>
        Ids($"SELECT club FROM club_ties WHERE account = ?1 AND follows ORDER BY visit DESC LIMIT {MostListed}", person.Id);

    /// <summary>
    /// Rows that Put created have visit 0 and are left out. Visits to A, B and A again leave B with
    /// 2 and A with 3, so A comes first.
    /// </summary>
    internal List<string> VisitedBy(Account person) =>
        Ids($"SELECT club FROM club_ties WHERE account = ?1 AND visit > 0 ORDER BY visit DESC LIMIT {MostRecent}", person.Id);

    /// <summary>A person's visits are numbered, so that their order doesn't hang on the clock. A second one in a row changes nothing.</summary>
    internal void NoteVisit(Club club, Account person) => _database.Execute(
        """
        INSERT INTO club_ties (account, club, visit)
        VALUES (?1, ?2, (SELECT coalesce(max(visit), 0) + 1 FROM club_ties WHERE account = ?1))
        ON CONFLICT DO UPDATE SET visit = excluded.visit WHERE visit < excluded.visit - 1
        """,
        person.Id, club.Id);

    List<string> Ids(string sql, string key) => _database.Query(sql, row => row.GetString(0), key);
}
