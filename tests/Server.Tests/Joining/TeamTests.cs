/*
 * Follows teams of two from their creation to the game: a partner joins by code or a resident
 * fills in, a second team is found, and both end up on one board. The tests also break this path
 * by cancelling, losing the line or leaving at the worst moment, and check that bets come back and
 * that the others still get to play. Scripted players act on a test world, whose clock the tests
 * move on where waiting matters.
 */
namespace Server.Tests;

public sealed class TeamTests : BoardTests
{
    [Fact]
    public void Two_teams_meet_with_partners_opposite_each_other()
    {
        var people = People(4);
        foreach (var team in people.Chunk(2))
        {
            team[0].Emit("createTeam", Terms());
            team[1].Emit("joinTeam", $$"""{"code":"{{team[0].Last("teamCreated")["code"]}}"}""");
        }

        // Comes when both teams are complete, too late to dissolve one: the game starts all the
        // same.
        people[0].Emit("removeTeam");
        PassUntil(people[3], "gameStarted");
        // Partners sit two seats apart, the first team on 0 and 2, the second on 1 and 3. The
        // players of gameStarted are listed by seat, so people[2] on seat 1 comes between the
        // first two.
        Assert.Equal([0, 2, 1, 3], people.Select(person => person.Seat.Number));
        Assert.Equal("teamCreated teamJoined opponentTeamFound gameStarted", Names(people[2]));
        Assert.Equal([people[0].Id, people[1].Id], Ids(people[3].Last("opponentTeamFound")["opponentTeamMembers"]));
        Assert.Equal([people[0].Id, people[2].Id, people[1].Id, people[3].Id], Ids(people[3].Last("gameStarted")["players"]));
        World.Restart();
        Assert.All(people, person => Assert.Equal(Purse - Bet, person.Account.Coins));
        Assert.Single(World.Server.Boards.All);
    }

    [Fact]
    public void A_cancelled_team_gives_both_bets_back_and_its_code_is_void()
    {
        var people = People(3);
        people[0].Emit("createTeam", Terms());
        people[0].Emit("createTeam", Terms());
        // Assert.Single also proves that the second createTeam opened no further board. The code
        // is kept because it is tried again after the team is gone.
        var code = CodeOf(Assert.Single(World.Server.Boards.All));
        people[1].Emit("joinTeam", code);
        people[2].Emit("joinTeam", code);
        people[0].Emit("removeTeam");
        people[0].Emit("removeTeam");
        people[2].Emit("joinTeam", code);
        World.Pass(20);
        Assert.Equal("teamCreated teamCreated teamJoined teamRemoved teamRemoved", Names(people[0]));
        Assert.Equal("teamJoined teamRemoved", Names(people[1]));
        // The same code fails for two reasons: the team is full while it exists, and after its
        // removal the code leads nowhere.
        Assert.Equal([Doorway.NoSeatLeft, Doorway.WrongCode], people[2].All("joinTeamError").Select(error => error["message"].Text));
        Assert.All(people, person => Assert.Equal(Purse, person.Account.Coins));
    }

    /// <summary>
    /// The answer to sendBoardState depends on the team: waitingForTeamMember while the creator is
    /// alone, teamJoined once both are there. So the partner hears teamJoined twice, for joining
    /// and for asking.
    /// </summary>
    [Fact]
    public void A_member_who_asks_where_they_sit_hears_how_the_team_stands()
    {
        var people = People(2);
        people[0].Emit("createTeam", Terms());
        people[0].Emit("sendBoardState");
        people[1].Emit("joinTeam", CodeOf(Assert.Single(World.Server.Boards.All)));
        people[1].Emit("sendBoardState");

        Assert.Equal("teamCreated waitingForTeamMember teamJoined", Names(people[0]));
        Assert.Equal("teamJoined teamJoined", Names(people[1]));
    }

    /// <summary>
    /// A second person online might be the friend who has the code, which puts the resident off
    /// from about 8 seconds to more than 60. The limit of 100 leaves room for that.
    /// </summary>
    [Theory]
    [InlineData(1, 7, 9)]
    [InlineData(2, 60, 70)]
    public void A_resident_becomes_the_partner_late_if_a_friend_could_still_come(int online, double earliest, double latest)
    {
        var person = People(online)[0];
        person.Emit("createTeam", Terms());
        Assert.InRange(PassUntil(person, "teamJoined", limit: 100), earliest, latest);
    }

    [Fact]
    public void A_team_that_goes_away_while_it_seeks_opponents_plays_when_it_is_back()
    {
        var person = People(1)[0];
        person.Emit("createTeam", Terms());
        PassUntil(person, "teamJoined");
        person.Cut();
        // A minute would be ample to find opponents, but the board must not start while its only
        // person is away.
        World.Pass(60);
        Assert.True(BoardOf(person).IsWaiting);

        // No time is passed between this and the check, so the return itself has to bring the
        // state.
        person.Connect();
        Assert.Equal(1, person.Last("boardStateSent")["status"].Int);
    }

    [Fact]
    public void Nobody_keeps_the_others_from_playing_by_leaving_each_team_that_has_found_its_opponents()
    {
        var people = People(4);
        int search = 0;
        // Counts the successful round too, since search goes up before the condition is tested
        // again. While a departure still breaks up the match, people[3] is left without a board
        // and another round follows; ten is the ceiling, so a failure ends as well.
        for (; search < 10 && BoardOf(people[3]) is null; search++)
        {
            foreach (var team in people.Chunk(2))
            {
                team[0].Emit("createTeam", Terms());
                team[1].Emit("joinTeam", CodeOf(BoardOf(team[0])));
            }

            people[0].Emit("leaveBoard");
            World.Pass(3);
        }

        // After four to seven rounds leaving no longer undoes the match, and all four are in a
        // started game, the one who kept leaving included.
        Assert.InRange(search, 4, 7);
        Assert.All(people, person => Assert.True(BoardOf(person).IsStarted));
    }

    static IEnumerable<string?> Ids(Payload entries) => entries.Items.Select(entry => entry["id"].Text);
}
