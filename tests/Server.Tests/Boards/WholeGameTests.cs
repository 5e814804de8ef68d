/*
 * Plays whole games on the server, with clients that choose their own steps, in each way of
 * gathering people. The first test checks that clients and server agree, that messages keep a pace
 * that can be shown, and that wallets and experience match what the players were told. The second
 * restarts the server again and again during a game and doubles the requests. In both, money is
 * read after a restart, so only stored results count.
 */
namespace Server.Tests;

public sealed class WholeGameTests : BoardTests
{
    const double LongestGame = 20_000;

    static readonly string[] Steps = ["diceRolled", "pawnMoved", "turnPassed", "gameEnded"];

    [Theory]
    [InlineData("public", "classic", 2, 1)]
    [InlineData("public", "arrow", 2, 2)]
    [InlineData("public", "quick", 3, 3)]
    [InlineData("public", "quick", 4, 1)]
    [InlineData("public", "arrow", 4, 4)]
    [InlineData("team", "quick", 4, 1)]
    [InlineData("team", "classic", 4, 4)]
    [InlineData("private", "quick", 2, 1)]
    [InlineData("private", "arrow", 3, 3)]
    [InlineData("private team", "quick", 4, 1)]
    [InlineData("private team", "arrow", 4, 4)]
    public void A_game_is_played_to_its_end_and_every_place_is_paid_once(string kind, string mode, int seats, int count)
    {
        var people = People(count);
        // The seats are told to play before anybody gathers, since a game may start while Gather
        // is still at work.
        Array.ForEach(people, person => person.Seat.PlayByItself());
        Gather(kind, mode, seats, people);
        PassUntil(people[0], "gameEnded", LongestGame);
        World.Restart();

        var result = people[0].Last("gameEnded");
        foreach (var person in people)
        {
            // A disagreement is a difference between the client's own reckoning and what the
            // server reports.
            Assert.Empty(person.Seat.Disagreements);
            Assert.DoesNotContain(person.Heard, message => message.Name.EndsWith("Error") || message.Name == "boardStateLiteSent");
            // Each player hears the end exactly once and with the same result.
            Assert.Equal(result.Json, Assert.Single(person.All("gameEnded")).Json);
            Assert.Equal(Purse - Bet + Prize(result, person.Seat.Number, seats, kind.EndsWith("team")), person.Account.Coins);
            Assert.Equal((1, Xp + XpHeard(person)), (person.Account.Stats.GamesPlayed, person.Account.Xp));
            AssertPace(person);
        }
        // When people fill all the seats, what one loses another wins. With residents at the board
        // their purses are not counted, so the sum may change.
        Assert.True(count < seats || people.Sum(person => person.Account.Coins) == count * Purse, "Coins were made or lost.");
        Assert.Empty(World.Server.Boards.All);
    }

    [Theory]
    [InlineData(2, false)]
    [InlineData(4, false)]
    [InlineData(4, true)]
    public void A_game_survives_restarts_at_any_moment_and_doubled_deliveries(int count, bool isTeam)
    {
        // The seed is the number of players, so the moments of the restarts are the same in each
        // run.
        var chance = new Random(count);
        var people = Game(count, "quick", isTeam);
        foreach (var person in people)
        {
            person.Wire.Double(null, Way.ToServer);
            person.Seat.PlayByItself();
        }

        // The loop runs while exactly one unfinished board exists and stops when it is over or
        // gone. The limit of 2,000 restarts catches a game that makes no progress.
        for (int restarts = 0; World.Server.Boards.All is [{ IsOver: false } board]; restarts++)
        {
            Assert.InRange(restarts, 0, 2000);
            var before = (board.Position, board.Turn);
            World.Restart();
            Assert.Equal(before, (World.Server.Boards.All[0].Position, World.Server.Boards.All[0].Turn));
            Array.ForEach(people, person => person.Connect());
            // Up to 12 s pass, so a restart can fall within a pawn's walk, before a roll or after
            // a turn has passed.
            World.Pass(chance.NextDouble() * 12);
        }

        World.Restart();
        Assert.Equal(count * Purse, people.Sum(person => person.Account.Coins));
        Assert.All(people, person => Assert.Equal((1, 0), (person.Account.Stats.GamesPlayed, person.Seat.Disagreements.Count)));
    }

    static long Prize(Payload result, int seat, int seats, bool isTeam)
    {
        // In a team game "first" holds a team's number and two players share the prize: 100 % of 4
        // * 2,000 gives each 4,000, hence the division by 200. The losing team gets nothing.
        if (isTeam)
            return result["positions"].NeedInt("first") == seat % 2 + 1 ? Bet * result["prizes"].NeedInt("first") * seats / 200 : 0;
        // Each seat must hold exactly one place, or Single throws. A place without a prize pays 0.
        string place = result["positions"].Members.Single(member => member.Value.Int == seat).Key;
        return Bet * seats * (result["prizes"][place].Int ?? 0) / 100;
    }

    /// <summary>
    /// Both messages also report what other seats have earned, so each is filtered by the seat that
    /// gets the points.
    /// </summary>
    static int XpHeard(ScriptedPlayer person) =>
        person.All("pawnKilled").Where(body => body["rewardedLocationId"].Int == person.Seat.Number)
            .Concat(person.All("xpsUpdated").Where(body => body["locationId"].Int == person.Seat.Number))
            .Sum(body => body["reward"].NeedInt("xps"));

    /// <summary>Steps never come so close that a client could not show them, and own rolls never come back.</summary>
    static void AssertPace(ScriptedPlayer person)
    {
        var steps = person.Heard.Where(message => Steps.Contains(message.Name)).ToArray();
        // Each step is paired with the one after it: at least 0.3 s must follow a passed turn and
        // 0.6 s any other step. The end of the game is a step too, so the result cannot cut off
        // the last move.
        foreach (var (step, next) in steps.Zip(steps[1..]))
            Assert.True((next.At - step.At).TotalSeconds >= (step.Name == "turnPassed" ? 0.3 : 0.6), $"{step} {next}");
        // The server sends a player's own seat a roll when it plays for that seat, so this also
        // shows that no clock ran out.
        Assert.DoesNotContain(steps, step => step.Name == "diceRolled" && step.Body["locationId"].Int == person.Seat.Number);
    }

    void Gather(string kind, string mode, int seats, ScriptedPlayer[] people)
    {
        if (kind == "public")
        {
            Array.ForEach(people, person => person.Seek(mode, seats, Bet));
        }
        else if (kind == "team")
        {
            // A single person forms a chunk of one, who creates a team and invites nobody; the
            // free places are filled by the server.
            foreach (var team in people.Chunk(2))
                Invite(team, "createTeam", "joinTeam", mode);
        }
        else
        {
            Invite(people, kind == "private" ? "createPrivateBoard" : "createPrivateTeamBoard", "joinPrivateBoard", mode);
            // The start has to wait until the empty seats are taken. The last person to join
            // starts the game, so this right is not the creator's alone.
            PassUntil(() => BoardOf(people[0]).Players.Count == seats);
            people[^1].Emit("startGame", """{"startGame":""}""");
        }
    }

    void Invite(ScriptedPlayer[] people, string create, string join, string mode)
    {
        people[0].Emit(create, Terms(mode));
        // The code can be read only once the board exists, so the creator's request must come
        // first.
        var code = CodeOf(BoardOf(people[0]));
        Array.ForEach(people[1..], guest => guest.Emit(join, code));
    }
}
