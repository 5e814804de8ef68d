/*
 * Drives a small random crowd through the club line of a test server and checks the world after
 * each deed. The test fills the crowd by Arrive, then lets Act draw a person's deed, which for
 * someone signed in is mostly a request by Ask. Ask composes a request, spoils it, prices it and
 * sends it, and demands one of the answers listed in Requests. At the end all are cut off and then
 * deleted, and nothing may be left running or stored. The seed feeds both the world and the random
 * numbers, so a failing case can be played again.
 */
using System.Text.Json.Nodes;

namespace Server.Tests;

/// <summary>A crowd does all that the club line allows, in any order, and after each deed the books and the rooms must be right.</summary>
public sealed partial class ClubCrowdTests : IDisposable
{
    const int Deeds = 2500;

    /// <summary>So long may a crowd take until all of <see cref="MustHappen"/> has happened.</summary>
    const int MostDeeds = 10 * Deeds;

    /// <summary>
    /// The crowd keeps this size until the final clean-up, because Replace lets somebody arrive for
    /// the one who is deleted.
    /// </summary>
    const int Size = 5;

    static readonly Reward[] Wealth = [Reward.Diamonds(0), Reward.Diamonds(60), Reward.Diamonds(2_000)];

    /// <summary>A crowd that never gets this far would prove nothing.</summary>
    static readonly string[] MustHappen =
    [
        "itemPurchased", "themeSelected", "clubUpdated", "clubsStateSent", "onlineUsers",
        "clubJoined", "clubMicListSent", "minimalProfileSent", "giftReceived", "giftReplySent",
    ];

    /// <summary>Each with the events of which one must come back. None: no answer is owed.</summary>
    static readonly (string Name, string Answers)[] Requests =
    [
        ("visitClub", "clubVisiter blocked"),
        ("visitClub", "clubVisiter blocked"),
        ("joinRandomClub", "clubVisiter joinRandomClubError"),
        ("leaveClub", ""),
        ("fetchAllClubs", "allClubs allClubsErr searchedClubs"),
        ("fetchHotClubs", "hotClubs"),
        ("fetchRecentClubs", "recentClubs"),
        ("fetchFollowingClubs", "followingClubs"),
        ("fetchMyClub", "myClub"),
        ("createMyClub", "clubCreated createClubError"),
        ("createMyClub", "clubCreated createClubError"),
        ("deleteClub", "myClub"),
        ("updateClub", "clubUpdated blocked"),
        ("updateClub", "clubUpdated blocked"),
        ("getClubMembers", "clubMembers blocked"),
        ("fetchClubStoreTheme", "clubStoreTheme"),
        ("fetchClubStoreCard", "clubStoreCard"),
        ("purchaseClubItem", "itemPurchased selectBackgroundThemeError"),
        ("purchaseClubItem", "itemPurchased selectBackgroundThemeError"),
        ("selectBackgroundTheme", "themeSelected selectBackgroundThemeError"),
        ("selectCard", "cardSelected selectBackgroundThemeError"),
        ("sendClubRating", "clubRatingSent blocked"),
        ("sendClubGiftsRank", "clubGiftsSent blocked"),
        ("sendProfile", ""),
        ("assignMic", "clubMicListSent blocked"),
        ("assignMic", "clubMicListSent blocked"),
        ("leaveMic", "clubMicListSent blocked"),
        ("clubMicList", "clubMicListSent blocked"),
        ("muteUnmuteMic", ""),
        ("onlineClubUsers", ""),
        ("minimalProfile", "minimalProfileSent blocked"),
        ("requestGameBuddy", "minimalProfileSent blocked"),
        ("followClub", "clubFollowed blocked"),
        ("unfollowClub", "clubunFollowed blocked"),
        ("joinClub", "clubJoined blocked"),
        ("unjoinClub", "clubUnjoined blocked"),
        ("fetchClubStoreItems", "clubStoreItems"),
        ("sendGift", "profileSent"),
        ("sendGift", "profileSent"),
        ("sendGiftReply", ""),
    ];

    /// <summary>
    /// The test framework makes a new instance of the class for each seed, so clock, crowd and
    /// story start afresh.
    /// </summary>
    readonly CountingClock _clock = new();

    /// <summary>On the club line.</summary>
    readonly List<ScriptedPlayer> _people = [];

    readonly List<string> _story = [];
    readonly HashSet<string> _everHeard = [];
    /// <summary>
    /// This and the two fields below need the seed, so the test method sets them before anything
    /// else runs.
    /// </summary>
    ServerWorld _world = null!;
    Random _chance = null!;
    Mischief _mischief = null!;

    /// <summary>
    /// Seeds 1 to 3, or 1 to 100 when the environment asks for a long run. Each is a test case of
    /// its own.
    /// </summary>
    public static TheoryData<int> Seeds => [.. Enumerable.Range(1, Environment.GetEnvironmentVariable("ZOZI_LONG_RUN") == "1" ? 100 : 3)];

    /// <summary>
    /// Looked up at each use, so that no register is held on to across a restart of the server.
    /// </summary>
    ClubRegister Clubs => _world.Server.Feature<ClubRegister>();

    ClubRooms Rooms => _world.Server.Feature<ClubRooms>();

    public void Dispose() => _world.Dispose();

    /// <summary>
    /// The order of the last steps matters: timers can be expected to rest only when everybody is
    /// cut off, and the tables can be empty only after the deletions.
    /// </summary>
    [Theory]
    [MemberData(nameof(Seeds))]
    public void Whatever_people_do_in_the_clubs_each_is_answered_and_pays_the_right_price_and_nothing_stays_behind(int seed)
    {
        _world = new(null, _clock, seed * Deeds);
        _chance = new(seed);
        _mischief = new(_world, _chance, _people);
        while (_people.Count < Size)
            Arrive();

        // Plays 2,500 deeds at least. If an event of MustHappen is still unheard it goes on, up to
        // 25,000, and stops as soon as the last one has come.
        for (int deed = 0; deed < Deeds || (deed < MostDeeds && !_everHeard.IsSupersetOf(MustHappen)); deed++)
            Act(_mischief.Any(_people));

        // Fails only when the limit was reached, and then shows the events that never came.
        Assert.Empty(MustHappen.Except(_everHeard));
        foreach (var person in _people)
            Checked("cut", person.Cut);
        AssertNoClockRuns();
        // Delete takes the person out of _people, which must not happen to a list that is being
        // walked, hence the copy.
        foreach (var person in _people.ToList())
            Delete(person);
        AssertNothingIsLeft();
    }

    /// <summary>
    /// The newcomer joins on the ordinary line, gets a random wealth and opens the club line. Only
    /// that second connection goes into the crowd; the first is closed.
    /// </summary>
    void Arrive()
    {
        var atHome = _world.Join();
        _world.Set(atHome.Account, _mischief.Any(Wealth));
        _people.Add(atHome.On(LineKind.Club));
        atHome.Disconnect();
    }

    /// <summary>
    /// The arms are tried from the top, so each bound takes only what those above have left: time
    /// passes for rolls 7 to 99, which is 93 in a thousand. From 115 on, anybody who is not signed
    /// in just connects, so the arms below can count on a signed-in person. The last arm gets 855
    /// rolls in a thousand.
    /// </summary>
    void Act(ScriptedPlayer person)
    {
        Action deed = _chance.Next(1000) switch
        {
            < 4 => () => Checked("restart", _world.Restart),
            < 7 => () => Checked("a week", () => _world.Server.Calendar.Advance(TimeSpan.FromDays(7))),
            < 100 => () => Checked("time", () => _world.Pass(_chance.NextDouble() * 5)),
            < 115 => () => Checked("second connection", person.Connect),
            _ when !person.IsSignedIn => () => Checked("connection", person.Connect),
            < 120 => () => Replace(person),
            < 135 => () => Checked("cut", person.Cut),
            < 145 => () => Checked("frame", () => person.SendFrame(_mischief.Frame())),
            _ => () => Ask(person, _mischief.Any(Requests)),
        };
        deed();
    }

    /// <summary>
    /// Sends one request as it stands after spoiling. An empty list of answers means that silence
    /// is accepted; otherwise one of the named events is enough, and a refusal counts if it is
    /// listed.
    /// </summary>
    void Ask(ScriptedPlayer person, (string Name, string Answers) request)
    {
        string body = _mischief.Spoiled(MeantInRoom(person, request.Name));
        // Priced from the spoiled text, not from the request as it was meant, because the server
        // sees only the former.
        _due = DueFor(person, request.Name, Payload.Parse(body));
        Checked($"{person.Id} {request.Name} {body[..Math.Min(body.Length, 500)]}", sender: person, deed: () =>
        {
            person.Emit(request.Name, body);
            Require(request.Answers == "" || request.Answers.Split(' ').Any(name => person.All(name).Count > 0), "nobody answered");
        });
        // Cleared so that a later deed without a request, such as a cut or a restart, finds
        // nothing due.
        _due = default;
    }

    /// <summary>Every key that any event reads. Who the sender claims to be, and what things should cost, is made up.</summary>
    JsonObject Meant(ScriptedPlayer sender)
    {
        // Any of the three may be null: the sender may be in no room, and neither the sender nor
        // the other person need own a club. The request then falls back to one of the first two
        // clubs, so at least one club must exist.
        Club?[] near = [Rooms.RoomOf(sender.Account)?.Club, Clubs.OwnedBy(sender.Account), Clubs.OwnedBy(_mischief.Any(_people).Account)];
        var request = new JsonObject
        {
            ["clubId"] = (_mischief.Any(near) ?? _mischief.Any([.. Clubs.All.Take(2)])).Id,
            ["userId"] = _mischief.Any(_people).Id,
            ["roomOwner"] = _mischief.Any(_people).Id,
            ["itemId"] = _mischief.Any(Tables.ClubItems).Id,
            ["itemPrice"] = _chance.Next(-5, 5),
            ["description"] = _mischief.Any(["", "", "Games at nine"]),
            ["countryId"] = _mischief.Any([-1, -1, 3, 150, 151]),
            ["language"] = Json.List(_mischief.Any(["Urdu", "Urdu Tamil", "Elvish"]).Split(' ')),
        };
        // Left out of most requests, so that the server also meets requests without a name. The
        // picture below is rarer still, at one in ten.
        if (_chance.Next(3) == 0)
            request["name"] = _mischief.Any(["Night", "%_%_", "  "]);
        if (_chance.Next(10) == 0)
            request["image"] = _mischief.Any(["", "AAAA", "http://elsewhere.test/a.jpg"]);
        return request;
    }

    /// <summary>
    /// The person leaves the list before the account goes, so that _people never names a deleted
    /// account while the deletion is checked.
    /// </summary>
    void Delete(ScriptedPlayer person)
    {
        _people.Remove(person);
        Checked("deletion", () => _world.Server.Accounts.Delete(person.Account), person);
    }

    void Replace(ScriptedPlayer person)
    {
        Delete(person);
        Arrive();
    }
}
