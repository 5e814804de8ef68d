/*
 * Holds the rules that must be true after each deed of the crowd, and those for the end of a run.
 * Checked is the gate: it notes the deed in the story, records what everybody holds, runs the
 * deed, lets the world settle and then examines each person. Require turns a broken rule into a
 * failure that tells the last deeds of the story.
 */
using Rules;

namespace Server.Tests;

public sealed partial class CrowdTests
{
    const int DeedsTold = 6;

    static readonly Reward[] Counted = [Reward.Coins(0), Reward.Diamonds(0), Reward.Points(0), Reward.Xp(0), Reward.Chests(0)];
    static readonly string[] Rows =
        ["accounts", "tokens", "boards", "buddies", "ledger", "booked", "features", "scores", "league_seats", "entrants", "rank_prizes"];

    /// <summary>
    /// The sender is the only one whose wallet may shrink by a price from Prices; without a sender
    /// no such purchase is accepted from anybody.
    /// </summary>
    void Checked(string what, Action deed, ScriptedPlayer? sender = null)
    {
        _story.Add(what);
        // The deed must not add anybody to _people: a newcomer would have no entry here, and the
        // lookup below would throw. Arrivals therefore happen outside Checked.
        var before = _people.ToDictionary(person => person, person => Holdings.Of(_world, person));

        deed();
        _world.Settle();

        // The message is built even when there is no fault, so it must cope with an empty list.
        Require(_world.Faults.Count == 0, $"a handler threw {_world.Faults.FirstOrDefault()}");
        foreach (var person in _people)
        {
            // Must come before the messages are forgotten below, because Prices reads from them
            // what the sender has bought. Forgetting them keeps one purchase from excusing the
            // next deed.
            CheckWallet(person, before[person], mayHaveBought: person == sender);
            CheckSeat(person);
            CheckRanks(person);
            Require(!person.Heard.Any(message => IsTelling(message.Body.Json)), "a secret was sent");
            person.Forget();
            person.Wire.Forget();
        }

        Require(!_world.Log.Exists(IsTelling), "a secret was logged");
    }

    void CheckWallet(ScriptedPlayer person, Holdings before, bool mayHaveBought)
    {
        var account = person.Account;
        // Adds up the games finished during the run, so that the test can refuse a run in which
        // none was.
        _countedGames += account.Stats.GamesPlayed - before.Games;
        var unexplained = Holdings.Of(_world, person).UnexplainedSince(before, person.Id);
        // An undo for 5 gems leaves (0, -5) unexplained; turned round, (0, 5) must be among the
        // prices.
        bool isPaidFor = unexplained == (0, 0)
            || (mayHaveBought && Prices(person, before).Contains((-unexplained.Coins, -unexplained.Gems)));
        Require(isPaidFor, $"{person.Id} got {unexplained} coins and gems from nowhere");
        Require(account is { Coins: >= 0, Diamonds: >= 0 }, "a wallet is overdrawn");
        foreach (var kind in Counted)
            Require(account.Holding(kind, default) == _world.Server.Ledger.Sum(account, kind.Name), $"the ledger has other {kind.Name}");

        var saved = _world.Server.Database.Query("SELECT record FROM accounts WHERE id = ?1", row => row.GetString(0), person.Id);
        var record = Payload.Parse(saved.Single());
        Require((record["Coins"].Long, record["Diamonds"].Int) == (account.Coins, account.Diamonds), "a wallet is not saved");
    }

    /// <summary>What the sender's last request may have cost.</summary>
    (long Coins, long Gems)[] Prices(ScriptedPlayer sender, Holdings before)
    {
        // The board is taken from the record made before the deed. The player's count already
        // includes this undo, so the second one is priced as UndoPrice(1).
        if (sender.All("undoSuccess").Count == 1)
            return [(0, Dice.UndoPrice(before.Stake!.PlayerOf(sender.Account)!.UndoCount - 1))];
        if (sender.All("profileUpdated") is [var change] && change["currentImageUpdateCost"].Int > 0)
            return [(0, Tables.PictureGems)];
        // A gift may be paid in coins or in gems, so both prices are offered and either will do.
        bool hasGiven = sender.Wire.Received("sendGift").Count == 1 && sender.All("sendGiftError").Count == 0;
        return hasGiven ? [(Tables.GiftCoins, 0), (0, Tables.GiftGems)] : [];
    }

    void CheckSeat(ScriptedPlayer person)
    {
        bool IsInPlay(Board board, Player player) =>
            player.Account.Id == person.Id && !board.HasLeft(player) && !board.Places.Contains(player.Seat);
        var seats = Hall.All.SelectMany(board => board.Players.Where(player => IsInPlay(board, player)).Select(_ => board));
        // SingleOrDefault throws if the person is in play on two seats. With no seat both sides
        // must be null.
        Require(seats.SingleOrDefault() == Hall.StakeOf(person.Account), $"{person.Id} is not where the bet is");
        Require(person.Account.Stake == (Hall.StakeOf(person.Account)?.Terms.Bet ?? 0), $"{person.Id} would get another bet back");
    }

    /// <summary>
    /// The first wait lets what is still running come to rest. During the second no timer may be
    /// created, or something keeps starting itself anew.
    /// </summary>
    void AssertNoClockRuns()
    {
        Wait(120);
        int timers = _clock.Timers;
        Wait(120);
        Require(timers == _clock.Timers, "a timer goes round although nobody is there");
    }

    /// <summary>The residents' own waiting rooms stand still until somebody looks again.</summary>
    void AssertNothingIsLeft()
    {
        AssertNoClockRuns();
        Assert.All(Hall.All, room => Assert.True(room is { IsWaiting: true, Terms.IsVip: true } && !room.Players.Any(at => at.IsPerson)));
        Assert.All([.. Rows, .. ProfileRows], table => Assert.Empty(_world.Server.Database.Query($"SELECT 1 FROM {table}", _ => table)));
        Assert.All(SocialRows, table => Assert.Equal(0, Count(table)));
        Assert.Empty(_world.Server.Main.Sessions);
    }

    /// <summary>
    /// A secret counts as told wherever it occurs inside the text, not only when it is the whole of
    /// it.
    /// </summary>
    bool IsTelling(string text) => _secrets.Exists(text.Contains);

    void Require(bool holds, string fault)
    {
        if (!holds)
            Assert.Fail($"After deed {_story.Count} {fault}. The last deeds:\n{string.Join('\n', _story.TakeLast(DeedsTold))}");
    }
}
