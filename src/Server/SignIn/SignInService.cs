/*
 * Makes people, checks who they are and tells who is friends with whom, for web clients and for
 * the server's other features. A client creates a person and gets a key, opens the person with
 * that key to get a proof, and shows the proof as bearer to read the person or their friends.
 * People are rows of the identities table, whose account stays NULL until Link ties them to a game
 * account. Proofs are held in memory only, so after a restart the key must be used again.
 */
using System.Text.Json.Nodes;
using Wire;

namespace Server;

/// <summary>
/// The game's own stand-in for the two sign-in services. A person is opened only by the key that was handed out when they were made.
/// The key buys a proof, which is good for some minutes and is what the game's server is shown.
/// </summary>
public sealed class SignInService
{
    const int IdLength = 16;
    const int MostFriends = 100;
    const int EveryNthResidentIsFriend = 10;

    static readonly TimeSpan ProofLifetime = TimeSpan.FromMinutes(10);

    readonly GameServer _server;
    readonly Allowance _newPeople;

    /// <summary>Of each person, and of an address with wrong keys: those keep out nobody who has the right one, which can't be guessed.</summary>
    readonly Allowance _openings;

    /// <summary>
    /// Keyed by the hash of the proof. The same hashes stand in _oldestProofs, and both must change
    /// together: IssueProof looks up the front of the queue here and would throw if it were
    /// missing.
    /// </summary>
    readonly Dictionary<string, (string Id, DateTimeOffset End)> _proofs = [];
    readonly Queue<string> _oldestProofs = [];
    readonly List<Account> _residents;

    public SignInService(GameServer server)
    {
        _server = server;
        _newPeople = new(server.Time, times: 40, seconds: 3600);
        _openings = new(server.Time, times: 30, seconds: 60);
        // UNIQUE lets many accounts be NULL, but ties an account to one person at most. The index
        // holds linked rows only, so the friends query needs its "account IS NOT NULL" to use it.
        server.Database.Upgrade("identities",
            """
            CREATE TABLE identities (
                id TEXT PRIMARY KEY, kind TEXT NOT NULL, name TEXT NOT NULL, picture TEXT NOT NULL,
                key_hash TEXT NOT NULL UNIQUE, account TEXT UNIQUE)
            """,
            "CREATE INDEX identities_in_use ON identities (kind) WHERE account IS NOT NULL");
        server.Accounts.DeleteAlong("identities");
        // Takes the last of each ten residents, and of a shorter last group too: of 25, the 10th,
        // 20th and 25th. Their identities are set in memory and get no row in the table.
        _residents = [.. server.Residents.All.Chunk(EveryNthResidentIsFriend).Select(group => group[^1])];
        foreach (var resident in _residents)
            resident.Identity = new(Identity.Facebook, $"r{resident.Id}", resident.Name, Path.ChangeExtension(resident.Picture, "jpg"));

        server.Web.Post("/signin/create", Create);
        server.Web.Post("/signin/open", Open);
        server.Web.Get("/signin/me", call => ForOwnerOfProof(call, person => Describe(person, call)));
        server.Web.Get("/signin/me/friends", call => ForOwnerOfProof(call, ListFriends));
    }

    /// <summary>
    /// All who signed in the Facebook way are friends, of each other and of some residents. Of too many the <see cref="Foremost"/> come
    /// first, then the newest.
    /// </summary>
    public IReadOnlyList<Account> FriendsOf(Account account) =>
        account.Identity is { } person ? FriendsOf(person, Foremost.For(_server, account)) : [];

    /// <summary>
    /// Compares kinds and not lists, so it also holds for two whom the limit in FriendsOf leaves
    /// out.
    /// </summary>
    public bool AreFriends(Account one, Account other) =>
        one != other && one.Identity?.Kind == Identity.Facebook && other.Identity?.Kind == Identity.Facebook;

    /// <summary>Null for a proof that is unknown or too old.</summary>
    internal Identity? Check(string proof) =>
        _proofs.TryGetValue(Secrets.Hash(proof), out var issued) && issued.End > _server.Now ? Find("id", issued.Id) : null;

    internal Account? AccountOf(Identity person) =>
        AccountsWhere("SELECT account FROM identities WHERE id = ?1 AND account IS NOT NULL", person.Id).FirstOrDefault();

    internal void Link(Identity person, Account account) =>
        _server.Database.Execute("UPDATE identities SET account = ?2 WHERE id = ?1", person.Id, account.Id);

    static WebAnswer TooManyTries => WebAnswer.Failure(429, Allowance.TooManyTries);

    static JsonObject Describe(Identity person, WebCall call) => new()
    {
        ["id"] = person.Id,
        ["name"] = person.Name,
        ["picture"] = new JsonObject { ["data"] = new JsonObject { ["url"] = call.Address.Link(person.Picture) } },
    };

    WebAnswer Create(WebCall call)
    {
        var request = Payload.Parse(call.Body);
        string name = request["name"].OnlyText?.Trim() ?? "";
        if (request["kind"].OnlyText is not { } kind || kind is not (Identity.Facebook or Identity.Apple))
            return WebAnswer.Failure(400, "The request names no service.");
        if (TypedText.FaultOfSocialName(name) is { } fault)
            return WebAnswer.Failure(400, fault);
        // Counted only after the checks, so a request with a bad kind or name uses up nothing.
        if (!_newPeople.TryUse(call.Caller))
            return TooManyTries;

        var person = new Identity(kind, _server.Chance.GetHexString(IdLength, lowercase: true), name, Avatars.AnyAnimal(_server.Chance));
        string key = Secrets.NewSignInKey();
        _server.Database.Execute(
            "INSERT INTO identities VALUES (?1, ?2, ?3, ?4, ?5, NULL)", person.Id, kind, name, person.Picture, Secrets.HashOfKey(key));
        var answer = Describe(person, call);
        answer["key"] = key;
        return WebAnswer.Json(answer);
    }

    WebAnswer Open(WebCall call)
    {
        var request = Payload.Parse(call.Body);
        var person = Find("key_hash", Secrets.HashOfKey(request["key"].OnlyText ?? ""));
        // A known key counts against its person, wherever it is used from, and an unknown one
        // against the caller. This comes before the kind is compared, so a known key with the
        // wrong kind counts as well.
        if (!_openings.TryUse(person?.Id ?? call.Caller))
            return TooManyTries;
        if (person is null || person.Kind != request["kind"].Text)
            return WebAnswer.Failure(401, "This key opens nobody.");

        var answer = Describe(person, call);
        answer["proof"] = IssueProof(person);
        return WebAnswer.Json(answer);
    }

    string IssueProof(Identity person)
    {
        // Proofs all last equally long, so the queue is in order of expiry and the loop can stop
        // at the first that still holds. Old ones are cleared only here, which is why Check
        // compares the end itself.
        while (_oldestProofs.TryPeek(out string? oldest) && _proofs[oldest].End <= _server.Now)
            _proofs.Remove(_oldestProofs.Dequeue());

        string proof = Secrets.NewToken();
        string hash = Secrets.Hash(proof);
        _proofs[hash] = (person.Id, _server.Now + ProofLifetime);
        _oldestProofs.Enqueue(hash);
        return proof;
    }

    WebAnswer ForOwnerOfProof(WebCall call, Func<Identity, JsonObject> answer) =>
        Check(call.Bearer) is { } person ? WebAnswer.Json(answer(person)) : WebAnswer.Failure(401, "The request has no valid proof.");

    JsonObject ListFriends(Identity person) =>
        new() { ["data"] = Json.List(FriendsOf(person, foremost: []), friend => new JsonObject { ["id"] = friend.Identity!.Id }) };

    IReadOnlyList<Account> FriendsOf(Identity person, IEnumerable<string> foremost)
    {
        const string Others = "SELECT account FROM identities WHERE kind = ?1 AND id != ?2 AND account IS NOT NULL "
            + "ORDER BY rowid DESC LIMIT ?3";
        if (person.Kind != Identity.Facebook)
            return [];
        Account[] newest = [.. AccountsWhere(Others, person.Kind, person.Id, MostFriends)];
        // Fewer than 100 rows are all there are, so nobody has to be preferred. At the limit, 3
        // foremost of whom 1 is among the newest make 102 people, and the last 2 are cut.
        // Residents are added beyond the 100.
        var people = newest.Length < MostFriends
            ? newest
            : foremost.Select(_server.Accounts.Find).OfType<Account>().Where(IsFriend).Union(newest).Take(MostFriends);
        return [.. people, .. _residents.Where(resident => resident.Identity != person)];

        // The foremost don't come from the query, so its conditions are repeated for them.
        // Identities are records and compare by value.
        bool IsFriend(Account other) => !other.IsResident && other.Identity?.Kind == person.Kind && other.Identity != person;
    }

    IEnumerable<Account> AccountsWhere(string sql, params object[] values) =>
        _server.Database.Query(sql, row => row.GetString(0), values).Select(_server.Accounts.Find).OfType<Account>();

    /// <summary>
    /// The column becomes part of the SQL text, so it must be a fixed name from this code; only the
    /// value is bound.
    /// </summary>
    Identity? Find(string column, string value) => _server.Database.Query(
        $"SELECT kind, id, name, picture FROM identities WHERE {column} = ?1",
        row => new Identity(row.GetString(0), row.GetString(1), row.GetString(2), row.GetString(3)),
        value).FirstOrDefault();
}
