/*
 * Starts games among scripted people, lets some leave with the `isSearch` mark in `GivesUp`, and
 * checks purses, boards and the packets heard. `Started` brings people to the beginning of a game
 * and empties what they have heard, so that assertions see only what follows. `Finish` takes one
 * seat to the end of its game.
 */
namespace Server.Tests;

/// <summary>A search was given up, and its game had begun unheard. What counts is whether anybody has rolled.</summary>
public sealed class GivenUpSearchTests : BoardTests
{
    const string GivesUp = """{"locationId":0,"isSearch":true}""";

    /// <summary>
    /// With two of two, the one left alone hears `notInGame` and loses the board too. With three of
    /// four, the other two play on.
    /// </summary>
    [Theory]
    [InlineData(1, 2, "", 0)]
    [InlineData(2, 2, "notInGame", 0)]
    [InlineData(1, 4, "", 0)]
    [InlineData(3, 4, "", 2)]
    public void Before_the_first_roll_the_bet_comes_back_and_who_is_left_alone_gets_the_own_back_too(
        int people, int seats, string heard, int stillPlay)
    {
        var players = Started(people, seats);

        players[0].Emit("leaveBoard", GivesUp);

        Assert.Equal(Purse, players[0].Account.Coins);
        Assert.Equal(stillPlay, players.Count(player => BoardOf(player) is not null));
        Assert.All(players[1..], player => Assert.Equal($"userLeft {heard}".Trim(), Names(player)));
        // Covers those left without a game: the whole purse, and no game counted. With three of
        // four the range is empty.
        Assert.All(players[(1 + stillPlay)..], player => Assert.Equal((Purse, 0), (player.Account.Coins, player.Account.Stats.GamesPlayed)));
        players[0].Seek();
        Assert.Single(players[0].All("boardJoined"));
    }

    /// <summary>
    /// Shares are announced in percent of the full pot of 2000. After one has left, 1500 remain:
    /// 900 is 45 percent and 600 is 30. After two, the first gets all 1000, which is 50.
    /// </summary>
    [Theory]
    [InlineData(1, 900, 600, """{"first":45,"second":30,"third":0}""")]
    [InlineData(2, 1000, 0, """{"first":50,"second":0,"third":0}""")]
    public void The_others_play_for_the_rest_of_the_pot(int leavers, int firstPrize, int secondPrize, string announced)
    {
        var players = Started(4, 4);
        foreach (var leaver in players[..leavers])
            leaver.Emit("leaveBoard", GivesUp);
        var board = BoardOf(players[3]);
        // The reduced pot has to outlast a restart. The restart makes the old board object
        // useless, so it is looked up again by its id, and everybody connects anew.
        World.Restart();
        board = World.Server.Boards.All.Single(other => other.Id == board.Id);
        Array.ForEach(players, player => player.Connect());

        // The last seat is left out, as the game ends when the others are home. The list is fixed
        // first because finishing changes the board.
        foreach (int seat in board.Players.Where(player => !board.HasLeft(player)).Select(player => player.Seat).SkipLast(1).ToList())
            Finish(players[leavers..], seat);
        PassUntil(players[3], "gameEnded");

        Assert.Equal(announced, players[3].Last("gameEnded")["prizes"].Json);
        Assert.Equal(4 * Purse, players.Sum(player => player.Account.Coins));
        Assert.Equal(
            [Purse - 500 + firstPrize, Purse - 500 + secondPrize],
            players[leavers..].Select(player => player.Account.Coins).OrderDescending().Take(2));
    }

    [Fact]
    public void After_a_roll_the_player_keeps_the_seat_and_gets_no_second_game()
    {
        var player = Started(1, 2)[0];
        player.Seat.Roll(6);
        player.Forget();

        player.Emit("leaveBoard", GivesUp);
        // Asks for a game of another size, and still gets the state of the one that is running.
        player.Seek(players: 4);

        Assert.Equal("leaveBoardError joinPublicBoardError boardStateSent", Names(player));
        Assert.Equal((Purse - 500, 1), (player.Account.Coins, World.Server.Boards.All.Count));
    }

    /// <summary>
    /// With many accounts the leaver is a new person each time but calls from the same address, so
    /// counting by account alone would not stop it.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Nobody_keeps_another_from_playing_by_giving_up_each_game_as_it_begins(bool hasManyAccounts)
    {
        var other = Person();
        var leaver = Person();
        int returns = 0;
        while (returns < 20 && MeetsAndGivesUp())
        {
            returns++;
            if (hasManyAccounts)
                leaver = Person();
        }

        // The loop ends at the first refusal, or at 20 if none comes.
        Assert.InRange(returns, 3, 6);
        Assert.Same(BoardOf(other), BoardOf(leaver));
        Assert.Equal("leaveBoardError", leaver.Heard[^1].Name);
        // Without the search mark, leaving costs the bet, and the other wins it.
        leaver.Emit("leaveBoard");
        Assert.Equal((Purse - 500, Purse + 500), (leaver.Account.Coins, other.Account.Coins));

        World.Time.Advance(TimeSpan.FromHours(1));
        Assert.True(MeetsAndGivesUp());

        bool MeetsAndGivesUp()
        {
            World.Pass(2);
            leaver.Caller = "203.0.113.7";
            leaver.Connect();
            other.Seek();
            leaver.Seek();
            leaver.Emit("leaveBoard", GivesUp);
            // No board for the other means that the game was called off and the bet came back.
            return BoardOf(other) is null;
        }
    }

    [Fact]
    public void The_mystery_box_is_paid_once_however_many_searches_are_given_up()
    {
        var player = Person();
        for (int search = 0; search < 3; search++)
        {
            player.Emit("joinPublicBoard", """{"playerType":2,"modeType":"classic","betAmount":500,"mysteryRewardName":"coins","mysteryRewardQuantity":200}""");
            PassUntil(player, "gameStarted");
            player.Emit("leaveBoard", GivesUp);
            World.Pass(6);
        }

        // The purse is as it was at the start, so no round has left a bet of 500 or a reward of
        // 200 behind.
        Assert.Equal(Purse, player.Account.Coins);
    }

    [Fact]
    public void A_mystery_box_that_was_taken_back_is_paid_however_soon_the_next_game_begins()
    {
        const string search = """{"playerType":2,"modeType":"classic","betAmount":500,"mysteryRewardName":"coins","mysteryRewardQuantity":200}""";
        var players = People(2);
        void Meet() => Array.ForEach(players, player => player.Emit("joinPublicBoard", search));
        Meet();
        players[0].Emit("leaveBoard", GivesUp);

        Meet();

        // One bet and one reward remain. A reward kept from the first game would make it 400, and
        // one withheld from the second would make it none.
        Assert.All(players, player => Assert.Equal(Purse - 500 + 200, player.Account.Coins));
    }

    /// <summary>People who have searched together, and have heard of the start.</summary>
    ScriptedPlayer[] Started(int people, int seats)
    {
        // Residents take the seats that people leave free, and their talk would mix with the
        // packets that tests compare.
        World.Server.Feature<ResidentTalk>().IsSilent = true;
        var players = People(people);
        Array.ForEach(players, player => player.Seek(mode: "quick", players: seats));
        PassUntil(players[0], "gameStarted");
        Array.ForEach(players, player => player.Forget());
        return players;
    }

    void Finish(ScriptedPlayer[] people, int seat)
    {
        // Puts number `seat * 4`, which is 8 for seat 2, one square before the seat's last, so
        // that a roll of 1 brings it home.
        Arrange(people, seat, (seat * 4, Rules.Squares.Final(seat) - 1));
        var person = people.Single(person => person.Seat.Number == seat);
        person.Seat.Roll(1);
        person.Seat.Move(0, 1);
        World.Pass(3);
    }
}
