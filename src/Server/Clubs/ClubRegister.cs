namespace Server;

/// <summary>
/// Every club by id. Those of the residents are the same at every start and have no row. They are read when somebody first asks; but
/// where there are thousands, at the start, since everybody would have to wait for that.
/// </summary>
public sealed class ClubRegister
{
    const int MostReadLater = 1000;

    readonly GameServer _server;
    readonly Database _database;
    readonly Removals _removals;
    readonly Lazy<OrderedDictionary<string, Club>> _clubs;

    public ClubRegister(GameServer server)
    {
        _server = server;
        _database = server.Database;
        _database.Upgrade("clubs", "CREATE TABLE clubs (id TEXT PRIMARY KEY, owner TEXT NOT NULL UNIQUE, record TEXT NOT NULL)");
        _clubs = new(Load);
        Ties = new(server);
        Giving = new(server);
        _removals = new(server, "club");
        _removals.Include("clubs", "id");
        _removals.Include("club_ties", "club");
        _removals.Include("club_giving", "club");
        _removals.Include("club_ratings", "club");
        _removals.Resume();
        server.Accounts.Deleting += DeleteClubOf;
        if (_database.Number("SELECT count(*) FROM clubs") > MostReadLater)
            _ = _clubs.Value;
    }

    /// <summary>The club is gone for good.</summary>
    public event Action<Club>? Deleted;

    public ClubTies Ties { get; }

    public ClubGiving Giving { get; }

    public IEnumerable<Club> All => _clubs.Value.Values;

    public Club? Find(string? id) => id is null ? null : _clubs.Value.GetValueOrDefault(id);

    public Club? OwnedBy(Account person) =>
        Find(_database.Query("SELECT id FROM clubs WHERE owner = ?1", row => row.GetString(0), person.Id).FirstOrDefault());

    public int LevelOf(Club club) => Tables.ClubLevel(Giving.RatingOf(club));

    /// <summary>5, 10 or 15.</summary>
    public int SeatsOf(Club club) => Tables.ClubSeats(LevelOf(club));

    /// <summary>How many members it may have.</summary>
    public int CapacityOf(Club club) => Tables.ClubCapacity(LevelOf(club));

    public Club Found(Account owner)
    {
        var club = NewClub(UnusedId(), owner);
        Save(club);
        return club;
    }

    /// <summary>Inside a transaction, the change holds only if that does.</summary>
    public void Save(Club club)
    {
        _database.Execute("INSERT OR REPLACE INTO clubs VALUES (?1, ?2, ?3)", club.Id, club.OwnerId, club.Write());
        _database.AfterCommit(() => _clubs.Value[club.Id] = club);
    }

    public void DeleteClubOf(Account owner)
    {
        if (OwnedBy(owner) is not { } club)
            return;

        _removals.Remove(club.Id);
        _clubs.Value.Remove(club.Id);
        _server.Tell(Deleted, listener => listener(club));
    }

    /// <summary>Six digits, which people can tell each other. Those of the residents have five.</summary>
    string UnusedId()
    {
        string id = $"{_server.Chance.Next(100_000, 1_000_000)}";
        return Find(id) is null ? id : UnusedId();
    }

    OrderedDictionary<string, Club> Load()
    {
        var clubs = new OrderedDictionary<string, Club>();
        void Add(Club club) => clubs[club.Id] = club;
        _server.ForEach(ResidentClubs.Of(_server.Residents), Add);
        _server.ForEach(
            _database.Query("SELECT id, owner, record FROM clubs", row => (row.GetString(0), row.GetString(1), row.GetString(2))),
            row => Add(Read(row.Item1, row.Item2, row.Item3)));
        return clubs;
    }

    /// <summary>Of a damaged record the owner may have to set something up anew. Members and rating lie elsewhere.</summary>
    Club Read(string id, string ownerId, string record) => Club.ReadWhole(record) is { } whole && whole.Id == id
        ? whole
        : NewClub(id, _server.Accounts.Find(ownerId)!).With(record);

    /// <summary>It bears its owner's name and flag.</summary>
    static Club NewClub(string id, Account owner) => new()
    {
        Id = id,
        OwnerId = owner.Id,
        Name = owner.Name,
        Picture = ClubArt.PathOf("club-sixes.webp"),
        Announcement = "Welcome to my club!",
        CountryId = owner.CountryId,
        Languages = [],
        Theme = Tables.FirstClubTheme,
        Card = "",
        Bought = [Tables.FirstClubTheme],
        JoinCost = Tables.ClubJoinGems,
    };
}
