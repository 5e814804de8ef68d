/*
 * Checks how a search for a public board ends: with people who want the same game, with residents
 * in the empty seats, or with a refusal. It also covers what a seat costs and earns, such as the
 * bet, the mystery reward and the free six, and the brake on those who sit down and leave over and
 * over. Scripted players send requests, the tests move the world's clock on, and then events,
 * boards and purses are compared.
 */
namespace Server.Tests;

public sealed class PublicBoardTests : BoardTests
{
    /// <summary>
    /// One person online gets a board for two after 1 to 2 seconds. With a second person online,
    /// who might still want a seat, a board for four takes 4 to 5.
    /// </summary>
    [Theory]
    [InlineData(1, 2, 2)]
    [InlineData(2, 4, 5)]
    public void Residents_fill_the_board_soon_and_leave_the_first_turn_to_the_person(int online, int seats, double longestWait)
    {
        // Keeps remarks of the residents out of the events compared below.
        World.Server.Feature<ResidentTalk>().IsSilent = true;
        var person = People(online)[0];
        person.Seek(players: seats);
        Assert.InRange(PassUntil(person, "gameStarted"), longestWait - 1, longestWait);
        World.Pass(15);
        Assert.Equal(("boardJoined gameStarted", 0), (Names(person), person.Seat.Number));
        Assert.Equal(seats, person.Last("gameStarted")["players"].Items.DistinctBy(entry => entry["name"].Text).Count());
    }

    [Fact]
    public void Residents_at_one_board_look_different()
    {
        for (int count = 0; count < 40; count++)
        {
            var board = World.Server.Boards.Open(new BoardTerms(Rules.Mode.Classic, 500, 4));
            var pictures = Enumerable.Range(0, 4).Select(_ => board.SeatResident().Account.Picture).ToList();
            // The part from the last hyphen on is cut away, so two variants of one picture count
            // as the same look. Forty boards give a clash that comes only now and then the chance
            // to show.
            Assert.Distinct(pictures.Select(picture => picture[..picture.LastIndexOf('-')]));
        }
    }

    [Fact]
    public void People_share_a_board_only_if_they_want_the_same_game()
    {
        var people = People(5);
        people[0].Seek();
        people[1].Seek(bet: Bet);
        people[2].Seek(mode: "quick");
        people[3].Seek(players: 4);
        people[4].Seek();
        // The first and the last want the same game and meet; another bet, mode or number of seats
        // keeps each of the other three alone. The fifth person fills a board for two, which
        // starts without any time passing.
        Assert.Equal([2, 1, 1, 1, 2], people.Select(person => BoardOf(person).Players.Count));
        Assert.Equal(("boardJoined gameStarted", 2), (Names(people[4]), people[4].Seat.Number));
    }

    [Fact]
    public void A_repeated_request_is_answered_with_whatever_was_missed_and_paid_for_once()
    {
        var person = Person();
        person.Seek();
        person.Seek();
        World.Pass(5);
        person.Seek();
        person.Seat.Roll(6);
        person.Seek();
        person.Seek(players: 4);
        // In order: the first search joins, a repeat while waiting gets
        // multipleBoardsJoinRequested, and the game starts by itself. A repeat before the first
        // roll gets boardJoined and gameStarted again, one after it gets boardStateSent, and a
        // request for other terms gets an error followed by the state of the running game.
        Assert.Equal(
            "boardJoined multipleBoardsJoinRequested gameStarted boardJoined gameStarted "
            + "boardStateSent joinPublicBoardError boardStateSent",
            Names(person));
        Assert.Equal((1, Purse - 500), (World.Server.Boards.All.Count, person.Account.Coins));
    }

    /// <summary>
    /// The purse is one coin short of the 5000 in the first case. A bet of zero is refused here,
    /// although private boards can be opened with it. No refusal may leave a board behind or touch
    /// the purse.
    /// </summary>
    [Theory]
    [InlineData("classic", 2, 5000, "Not Enough Coins")]
    [InlineData("classic", 2, -500, "This game is not offered")]
    [InlineData("classic", 2, 0, "This game is not offered")]
    [InlineData("classic", 5, 500, "This game is not offered")]
    [InlineData("chess", 2, 500, "This game is not offered")]
    public void A_request_that_cannot_be_met_ends_the_search_with_its_reason(string mode, int seats, int bet, string reason)
    {
        var person = Person();
        World.Set(person.Account, Reward.Coins(4999));
        person.Seek(mode, seats, bet);
        Assert.Equal(reason, person.Last("errorMessageSent")["message"].Text);
        Assert.Equal((0, 4999), (World.Server.Boards.All.Count, person.Account.Coins));
    }

    [Fact]
    public void A_search_ends_with_its_connection_and_the_one_who_stays_gets_a_game()
    {
        var people = People(2);
        Array.ForEach(people, person => person.Seek(players: 4));
        // A seat on a waiting board does not outlive its connection: the bet comes back, and the
        // other person's search goes on.
        people[0].Cut();
        PassUntil(people[1], "gameStarted");
        Assert.Equal((Purse, null), (people[0].Account.Coins, BoardOf(people[0])));
        Assert.InRange(PassUntil(people[1], "diceRolled"), 8, 10);
    }

    [Theory]
    [InlineData("joinPublicBoard", "boardJoined")]
    [InlineData("createPrivateBoard", "privateBoardCreated")]
    [InlineData("createTeam", "teamCreated")]
    public void Whoever_sits_down_and_leaves_again_without_end_has_to_wait(string request, string answer)
    {
        var person = Person();
        // Leaves even if the request was refused, so that each round begins without a seat.
        void TakeAndLeave()
        {
            var terms = Terms();
            terms["playerType"] = 2;
            person.Emit(request, terms);
            person.Emit("leaveBoard");
        }

        for (int time = 0; time < 50; time++)
            TakeAndLeave();
        // Of 50 rounds without a pause only 10 to 20 are granted. Each bet paid was returned on
        // leaving, so the purse is full again.
        Assert.InRange(person.All(answer).Count, 10, 20);
        Assert.Equal((Allowance.TooManyTries, Purse), (person.Last("errorMessageSent")["message"].Text, person.Account.Coins));

        // Twenty seconds give back at least one try. The answers are counted anew, so that only
        // the round after the wait is measured.
        World.Pass(20);
        int seatsBefore = person.All(answer).Count;
        TakeAndLeave();
        Assert.Equal(1, person.All(answer).Count - seatsBefore);
    }

    [Theory]
    [InlineData("coins", 200, 200)]
    [InlineData("coins", 1_000_000, 500)]
    [InlineData("coins", -200, 0)]
    [InlineData("castles", 200, 0)]
    public void The_mystery_reward_is_paid_once_at_the_start_and_never_beyond_the_table(string name, int claimed, int paid)
    {
        var person = Person();
        var request = Terms();
        (request["playerType"], request["mysteryRewardName"], request["mysteryRewardQuantity"]) = (2, name, claimed);
        person.Emit("joinPublicBoard", request);
        // While the board still waits, only the bet has moved; the reward comes with the start.
        Assert.Equal(Purse - Bet, person.Account.Coins);
        PassUntil(person, "gameStarted");
        // The repeated request and the restart are two occasions to pay again, and the final sum
        // shows that neither does. A claim of 1,000,000 is cut to 500, and a negative amount pays
        // nothing rather than taking coins away.
        person.Emit("joinPublicBoard", request);
        World.Restart();
        Assert.Equal(Purse - Bet + paid, person.Account.Coins);
    }

    [Fact]
    public void Joining_and_leaving_again_and_again_earns_only_so_many_mystery_rewards_a_day()
    {
        var person = Person();
        var request = Terms(bet: 0);
        (request["mysteryRewardName"], request["mysteryRewardQuantity"]) = ("coins", 500);

        // Plays one round on a board without a bet and returns the gain since the very beginning,
        // not that of the round. The server stops and starts each time, so the number of rewards
        // already paid has to outlive it.
        long GainAfter(int hours)
        {
            World.Stop();
            World.Time.Advance(TimeSpan.FromHours(hours));
            World.Start();
            person.Connect();
            person.Emit("createPrivateBoard", request);
            BoardOf(person).Start();
            World.Pass(6);
            person.Emit("leaveBoard");
            return person.Account.Coins - Purse;
        }

        var gains = Enumerable.Range(0, Tables.MostMysteriesADay + 2).Select(_ => GainAfter(0)).ToList();
        // At 500 each, a total of 10,000 means twenty paid rounds; the two rounds beyond the daily
        // limit add nothing. A day later one more is paid, which makes 10,500.
        Assert.Equal([500, 1000, 10_000, 10_500], [gains[0], gains[1], gains[^1], GainAfter(24)]);
    }

    /// <summary>
    /// The person does nothing after joining. The roll made for them must still be the six, and it
    /// uses up the right to it.
    /// </summary>
    [Fact]
    public void A_free_six_is_rolled_by_the_server_if_the_player_lets_the_clock_run_out()
    {
        var person = Person();
        person.Emit("joinPublicBoard", """{"playerType":2,"modeType":"classic","betAmount":500,"freeSix":true}""");
        PassUntil(person, "diceRolled");
        Assert.Equal((6, false), (person.Last("diceRolled")["number"].Int, BoardOf(person).PlayerAt(0)!.HasFreeSix));
    }
}
