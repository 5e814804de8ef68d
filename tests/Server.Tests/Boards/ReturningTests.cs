/*
 * Checks what players find when they come back after a cut line or a restarted server. Running
 * games keep their position and turn, waiting rooms are kept, and a search for a public game is
 * given up and its bet returned. After a restart a game stands still until somebody connects,
 * whereas after a mere loss of connection the server plays on for the absent.
 */
namespace Server.Tests;

public sealed class ReturningTests : BoardTests
{
    /// <summary>Blue stands on 1 and green on 4. A step below zero moves blue by that value.</summary>
    [Theory]
    [InlineData(new int[0], 0, "[]", "[]")]
    [InlineData(new[] { 6 }, 1, "[6]", "[6]")]
    [InlineData(new[] { 6, 3 }, 2, "[6,3]", "[6,3]")]
    [InlineData(new[] { 6, 3, -3 }, 0, "[6]", "[6,3]")]
    [InlineData(new[] { 6, 6, 3, -3, 6 }, 0, "[6,6,6]", "[6,6,3,6]")]
    [InlineData(new[] { 6, 3, -3, 6, 6, 6 }, 2, "[6,6,6]", "[6,3,6,6,6]")]
    public void After_a_restart_the_turn_stands_where_it_stood(int[] steps, int turnState, string inHand, string rolled)
    {
        var people = Game(mode: "quick");
        Arrange(people, 0, (0, 1), (8, 4));
        foreach (int step in steps)
        {
            if (step > 0)
                people[0].Seat.Roll(step);
            else
                people[0].Seat.Move(0, -step);
        }
        people[0].Emit("sendBoardState");
        var before = people[0].Last("boardStateSent");
        // The old snapshot is forgotten, so that the one read after the restart can only be a new
        // one.
        people[0].Forget();

        World.Restart();
        // Ten minutes without anybody must not run down the clock or let the server play.
        World.Pass(600);
        people[0].Connect();
        var snapshot = people[0].Last("boardStateSent");
        Assert.False(people[0].Last("tokenAuthenticated")["notInGame"].Flag);
        Assert.Equal(before.Json, snapshot.Json);
        Assert.Equal(turnState, snapshot["turnState"].Int);
        Assert.Equal((inHand, rolled), (snapshot["diceNumbers"].Json, snapshot["turnDiceNumbers"].Json));
    }

    [Fact]
    public void A_snapshot_has_every_key_that_a_client_reads_and_a_light_one_names_nobody()
    {
        var person = Game(4, isTeam: true)[1];
        person.Emit("sendBoardStateLite");
        // The light snapshot leaves out the names of the players.
        Assert.False(person.Last("boardStateLiteSent")["players"][1].Has("name"));
        person.Emit("sendBoardState");
        var snapshot = person.Last("boardStateSent");
        AssertHas(snapshot, "boardId accessType modeType isTeam isVipBoard code playerType status locationId turnState boardState");
        AssertHas(snapshot["players"][1], "id name username locationId countryId gender image dice boardSkin hasMembership team");
        AssertHas(snapshot["players"][1], "hasLeft position hasPawnKilled betAmount undoCount freeSix isAutoPlay hasVideoCredit");
    }

    [Fact]
    public void Who_comes_back_on_turn_gets_a_new_clock_but_cannot_stall_the_game_with_it()
    {
        var people = Game();
        for (int returns = 0; returns < 4; returns++)
        {
            people[0].Cut();
            World.Pass(9);
            people[0].Connect();
        }
        // Four returns bring only three light snapshots: the last return starts no new clock, so
        // the server rolls 5 to 6 s later.
        Assert.Equal("boardStateLiteSent boardStateLiteSent boardStateLiteSent", Names(people[1]));
        Assert.InRange(PassUntil(people[1], "diceRolled"), 5, 6);
    }

    [Fact]
    public void A_player_who_never_comes_back_is_played_to_the_end_and_paid()
    {
        var people = Game(mode: "quick");
        people[0].Cut();
        people[1].Cut();
        // Nobody is connected, so the server has to play both seats until the board is gone.
        PassUntil(() => World.Server.Boards.All.Count == 0, limit: 3000);
        people[0].Connect();
        // Whoever won, the sum stays at two purses. The returning player hears only the sign-in,
        // not the game that ended meanwhile.
        Assert.Equal(("tokenAuthenticated", 2 * Purse), (Names(people[0]), people.Sum(person => person.Account.Coins)));
    }

    /// <summary>
    /// The public search ends with a full purse and notInGame set. The other three keep the bet and
    /// their room.
    /// </summary>
    [Theory]
    [InlineData("joinPublicBoard", "tokenAuthenticated", Purse)]
    [InlineData("createTeam", "tokenAuthenticated waitingForTeamMember", Purse - Bet)]
    [InlineData("createPrivateBoard", "tokenAuthenticated boardStateSent", Purse - Bet)]
    [InlineData("createPrivateTeamBoard", "tokenAuthenticated boardStateSent", Purse - Bet)]
    public void A_restart_before_the_start_keeps_a_waiting_room_and_pays_a_search_back(string request, string answers, int coins)
    {
        var person = Person();
        person.Emit(request, $$"""{"playerType":2,"modeType":"arrow","betAmount":{{Bet}}}""");
        World.Restart();
        person.Forget();
        person.Connect();
        Assert.Equal((answers, coins), (Names(person), person.Account.Coins));
        Assert.Equal(coins == Purse, person.Last("tokenAuthenticated")["notInGame"].Flag);
        // A kept room must still be open to others, so a second player has to arrive. After a
        // refund this returns at once.
        PassUntil(() => coins == Purse || BoardOf(person).Players.Count > 1);
    }

    [Fact]
    public void A_team_that_was_complete_at_the_restart_comes_back_into_its_game()
    {
        var people = People(2);
        people[0].Emit("createTeam", Terms());
        people[1].Emit("joinTeam", CodeOf(BoardOf(people[0])));
        World.Restart();
        Array.ForEach(people, person => person.Connect());
        // Four players in each snapshot mean that the opposing team was found as well.
        Assert.All(people, person => Assert.Equal(4, person.Last("boardStateSent")["players"].Items.Count));
    }
}
