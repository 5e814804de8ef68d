/*
 * Checks the whole club world around each single deed. Checked notes the clubs, ledger rows and
 * points, runs the deed, lets the world settle and then compares clubs, rooms and each person's
 * wallet with what was noted. Every fault goes through Require, which tells the last deeds from
 * _story. AssertNoClockRuns and AssertNothingIsLeft look instead at a world that should have come
 * to rest.
 */
namespace Server.Tests;

public sealed partial class ClubCrowdTests
{
    const int DeedsTold = 5;

    static readonly string[] Rows = ["clubs", "club_ties", "pictures", "ledger"];

    /// <summary>
    /// Without a sender, no club owned by a person may change and nobody may pay.
    /// </summary>
    void Checked(string what, Action deed, ScriptedPlayer? sender = null)
    {
        // Told before it runs, so that a deed that fails is the last one in the message of
        // Require.
        _story.Add(what);
        var clubsBefore = Clubs.All.ToDictionary(club => club.Id);
        // Only the count is kept: with 7 rows before and 9 after, Skip(7) leaves the two that the
        // deed added.
        var rowsBefore = _people.ToDictionary(person => person, person => _world.Server.Ledger.RowsOf(person.Account).Count);
        var pointsBefore = _people.ToDictionary(person => person, PointsOf);

        deed();
        _world.Settle();

        Require(_world.Faults.Count == 0, $"a handler threw {_world.Faults.FirstOrDefault()}");
        CheckClubs(clubsBefore, sender);
        CheckRooms();
        foreach (var person in _people)
        {
            LedgerRow[] newRows = [.. _world.Server.Ledger.RowsOf(person.Account).Skip(rowsBefore[person])];
            CheckWallet(person, newRows, person == sender, clubsBefore);
            CheckPoints(person, newRows, pointsBefore[person]);
            _everHeard.UnionWith(person.Heard.Select(message => message.Name));
            // Forgotten only after the checks, so that those of the next deed see nothing older.
            person.Forget();
            person.Wire.Forget();
        }
    }

    /// <summary>
    /// A list inside a record prints as its type and not its items, so the lists are emptied and
    /// their items written out behind. No club gives an empty text, which makes a club that appears
    /// or vanishes count as changed.
    /// </summary>
    static string Described(Club? club) => club is null
        ? ""
        : $"{club with { Languages = [], Bought = [] }} {string.Join(' ', club.Languages.Concat(club.Bought))}";

    void CheckClubs(Dictionary<string, Club> before, ScriptedPlayer? sender)
    {
        // Goes through the clubs of both moments, so founded and deleted ones are met too. A club
        // that passes between the sender and somebody else is also compared, since one of its two
        // versions has another owner.
        foreach (var club in before.Values.Concat(Clubs.All).Where(club => club.OwnerId != sender?.Id))
            Require(Described(before.GetValueOrDefault(club.Id)) == Described(Clubs.Find(club.Id)), "a club changed without its owner");
        // Clubs with Regulars are exempt; they are also the only ones that AssertNothingIsLeft
        // lets remain.
        foreach (var club in Clubs.All.Where(club => club.Regulars is null))
        {
            Require(club.Bought.Contains(club.Theme) && (club.Card == "" || club.Bought.Contains(club.Card)), "a club uses what it lacks");
            Require(club.Name.Trim() != "" && club.CountryId is >= 0 and <= 150 && !club.Languages.Contains("Elvish"), "a club is spoiled");
        }
    }

    void CheckRooms()
    {
        foreach (var room in Rooms.Open)
        {
            Require(room.People.Count > 0 && Clubs.Find(room.Club.Id) is not null, "a room is open for nobody");
            Require(room.Visitors.Distinct().Count() == room.Visitors.Count, "somebody is in a room twice");
            Require(room.People.All(person => Rooms.RoomOf(person) == room && _world.Server.Club.IsOnline(person.Id)), "a ghost is in");
            CheckSeats(room);
        }
    }

    /// <summary>Only the sender pays, and exactly for what they got.</summary>
    void CheckWallet(ScriptedPlayer person, LedgerRow[] newRows, bool isSender, Dictionary<string, Club> clubsBefore)
    {
        var account = person.Account;
        Require(account is { Coins: >= 0, Diamonds: >= 0 }, "a wallet is overdrawn");
        Require(account.Diamonds == _world.Server.Ledger.Sum(account, Reward.DiamondsName), "the ledger has other gems");
        Require(account.Coins == _world.Server.Ledger.Sum(account, Reward.CoinsName), "the ledger has other coins");
        // A row that takes something must be the sender's, and any other must be for a club star.
        Require(newRows.All(row => row.Change.Quantity < 0 ? isSender : row.Reason == Reasons.ClubStar), "a wallet changed without cause");

        var club = Clubs.OwnedBy(account);
        var had = clubsBefore.GetValueOrDefault(club?.Id ?? "")?.Bought ?? [];
        // Sums the items that the club has now and lacked before: from A to A and B, only the gems
        // of B are due. Without a club nothing is due, so any payment for an item is a fault.
        long due = Tables.ClubItems.Where(item => club?.Bought.Contains(item.Id) == true && !had.Contains(item.Id)).Sum(item => item.Gems);
        Require(Paid(newRows, Reasons.ClubItem) == due, $"{person.Id} has not paid the {due} gems of an item");
        CheckRoomPrices(person, newRows, isSender);
    }

    /// <summary>
    /// Rows that take are negative, so the sum is turned round: a row of -50 counts as 50 paid.
    /// </summary>
    static long Paid(LedgerRow[] rows, string reason) => -rows.Where(row => row.Reason == reason).Sum(row => row.Change.Quantity);

    void AssertNoClockRuns()
    {
        // The first stretch lets whatever is still running come to its end; during the second, the
        // count of timers must not change.
        _world.Pass(120);
        int timers = _clock.Timers;
        _world.Pass(120);
        Require(timers == _clock.Timers && Rooms.Open.Count == 0, "a room lives on although nobody is there");
    }

    void AssertNothingIsLeft()
    {
        Assert.All(Clubs.All, club => Assert.NotNull(club.Regulars));
        Assert.All(Rows, table => Assert.Empty(_world.Server.Database.Query($"SELECT 1 FROM {table}", _ => table)));
    }

    void Require(bool holds, string fault)
    {
        if (!holds)
            Assert.Fail($"After deed {_story.Count} {fault}. The last deeds:\n{string.Join('\n', _story.TakeLast(DeedsTold))}");
    }
}
