/*
 * Lets up to nine people act at random and compares after each deed what everybody owns. `Act`
 * picks the deed, `Ask` fills in a request that may or may not make sense, and `Fortune` adds the
 * stake on a board to the purse, so that joining and leaving change nothing. The fixed seeds make
 * a failure repeatable.
 */
namespace Server.Tests;

public sealed class CrowdTests : BoardTests
{
    const int Deeds = 1500;

    /// <summary>
    /// A name that is listed more often is drawn more often: `joinPrivateBoard` has 3 of 20 places.
    /// </summary>
    static readonly string[] Requests =
    [
        "joinPublicBoard", "joinPublicBoard", "createTeam", "joinTeam", "joinTeam", "removeTeam", "createPrivateBoard",
        "createPrivateTeamBoard", "joinPrivateBoard", "joinPrivateBoard", "joinPrivateBoard", "challengeFriend", "startGame",
        "leaveBoard", "leaveBoard", "leaveBoard", "rollDice", "movePawn", "updateAutoPlay", "sendBoardState",
    ];

    [Theory]
    [InlineData(1, 1)]
    [InlineData(2, 3)]
    [InlineData(3, 6)]
    [InlineData(4, 9)]
    public void Whatever_people_do_in_whatever_order_only_a_counted_game_changes_what_they_own(int seed, int count)
    {
        var chance = new Random(seed);
        var people = People(count);
        foreach (var person in people)
        {
            // Enough for many lost bets. It is saved because a restart may come at any deed.
            person.Account.Coins = 100 * Purse;
            World.Server.Accounts.Save(person.Account);
        }

        for (int deed = 0; deed < Deeds; deed++)
        {
            var before = people.Select(Fortune).ToArray();
            Act(people[chance.Next(count)], chance);
            foreach (var (was, now) in before.Zip(people.Select(Fortune)))
                Assert.True(was == now || now.Games == was.Games + 1 && Math.Abs(now.Coins - was.Coins) <= Bet, $"{deed}: {was}, {now}");
        }

        Assert.All(people, person => Assert.True(person.Account.Stats.GamesPlayed > 0));
        // Whoever is cut off at the end has to connect before leaving; after that no board may
        // remain.
        Array.ForEach(people, person => person.Connect());
        Array.ForEach(people, person => person.Emit("leaveBoard"));
        Assert.Empty(World.Server.Boards.All);
    }

    (long Coins, int Games) Fortune(ScriptedPlayer person) =>
        (person.Account.Coins + (World.Server.Boards.StakeOf(person.Account)?.Terms.Bet ?? 0), person.Account.Stats.GamesPlayed);

    void Act(ScriptedPlayer person, Random chance)
    {
        // The arms are tried in order. A draw of 3 cuts off a person who is signed in, and for
        // anybody else falls through to passing time.
        Action deed = chance.Next(100) switch
        {
            < 2 => World.Restart,
            < 5 when person.IsSignedIn => person.Cut,
            < 25 => () => World.Pass(chance.NextDouble() * 6),
            < 28 => person.Connect,
            _ when !person.IsSignedIn => person.Connect,
            _ => () => Ask(person, chance),
        };
        deed();
    }

    void Ask(ScriptedPlayer person, Random chance)
    {
        var boards = World.Server.Boards.All;
        var request = Terms("quick");
        request["playerType"] = chance.Next(2, 5);
        request["code"] = boards.Count == 0 ? "" : $"{boards[chance.Next(boards.Count)].Code}";
        request["inviteeId"] = chance.Next(2) == 0 ? "" : World.Server.Residents.All[chance.Next(3)].Id;
        request["locationId"] = person.Seat.Number;
        request["number"] = chance.Next(1, 7);
        person.Emit(Requests[chance.Next(Requests.Length)], request);
    }
}
