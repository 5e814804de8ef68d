/*
 * Gives the board tests their common ground: people with fixed wallets, a running game, a chosen
 * position and a way to let the world's time pass until something happens. A test usually calls
 * Game, then Arrange if the position matters, then acts and reads what each player has heard.
 * Forget empties that record, so Names shows only what came after the last setup step.
 */
using System.Text.Json.Nodes;
using Rules;

namespace Server.Tests;

/// <summary>Scripted people with known wallets, and boards for them.</summary>
public abstract class BoardTests : WorldTests
{
    protected const int Purse = 100_000;
    protected const int Gems = 20;
    protected const int Bet = 2_000;

    /// <summary>So far from the next level that no level's reward muddles the count of coins.</summary>
    protected static readonly int Xp = Levels.FirstXp(200);

    protected static string Names(ScriptedPlayer player) => string.Join(' ', player.Heard.Select(message => message.Name));

    protected static JsonObject Terms(string mode = "classic", int bet = Bet) => new() { ["modeType"] = mode, ["betAmount"] = bet };

    protected static JsonObject CodeOf(Board board) => new() { ["code"] = $"{board.Code}" };

    protected virtual ScriptedPlayer Person()
    {
        var person = World.Join();
        // Experience goes first, so that coins from a level reached on the way would be
        // overwritten by the purse.
        World.Set(person.Account, Reward.Xp(Xp));
        World.Set(person.Account, Reward.Coins(Purse));
        World.Set(person.Account, Reward.Diamonds(Gems));
        person.Forget();
        return person;
    }

    protected ScriptedPlayer[] People(int count) => [.. Enumerable.Range(0, count).Select(_ => Person())];

    protected Board BoardOf(ScriptedPlayer player) => World.Server.Boards.Of(player.Account)!;

    /// <summary>People on a running board, by their seats, who have heard nothing yet.</summary>
    protected ScriptedPlayer[] Game(int count = 2, string mode = "classic", bool isTeam = false)
    {
        var people = People(count);
        var board = World.Server.Boards.Open(new(Modes.Parse(mode)!.Value, Bet, count, isTeam));
        foreach (var person in people)
            board.Seat(person.Account);
        board.Start();
        World.Pass(6);
        Forget(people);
        return [.. people.OrderBy(person => person.Seat.Number)];
    }

    /// <summary>Puts pawns (by their ids) on squares and gives a seat the turn.</summary>
    protected void Arrange(ScriptedPlayer[] people, int seatOnTurn, params (int PawnId, int Square)[] pawns)
    {
        var board = BoardOf(people[^1]);
        var position = pawns.Aggregate(board.Position, (before, at) => before.With(at.PawnId / 4, at.PawnId % 4, at.Square));
        board.Arrange(position, new(seatOnTurn));
        World.Settle();
        Forget(people);
    }

    /// <returns>The seconds that it took.</returns>
    protected double PassUntil(Func<bool> isReached, double limit = 60)
    {
        const double step = 0.1;
        double seconds = 0;
        for (; !isReached(); seconds += step)
        {
            Assert.True(seconds < limit, $"Not reached within {limit} s.");
            World.Pass(step);
        }
        return seconds;
    }

    protected double PassUntil(ScriptedPlayer player, string name, double limit = 60)
    {
        // A message heard since the last Forget counts, and then no time passes. Call Forget first
        // to wait for a new one.
        bool isHeard = player.All(name).Count > 0;
        void Listen(Message message) => isHeard |= message.Name == name;
        player.Hears += Listen;
        double seconds = PassUntil(() => isHeard, limit);
        player.Hears -= Listen;
        return seconds;
    }

    static void Forget(ScriptedPlayer[] people) => Array.ForEach(people, person => person.Forget());
}
