/*
 * Checks how a game ends and who is paid: by leaving, by bringing pawns home, by maintenance, by
 * deletion, or after the stored board is lost. The bet is taken when play begins, so a loser ends
 * with Purse - Bet, and a winner gets a share of the pot on top of that. Many tests restart the
 * server before they read wallets and statistics, which shows that the result was stored and not
 * only held in memory. Finish brings a seat home in one step.
 */
namespace Server.Tests;

public sealed class EndingTests : BoardTests
{
    [Fact]
    public void The_leaver_loses_the_bet_and_the_last_player_wins_the_pot()
    {
        var people = Game();
        people[0].Account.Stats.WinStreak = 3;
        // The request names seat 2, but the sender sits on seat 0, and it is the sender who
        // leaves.
        people[0].Emit("leaveBoard", """{"locationId":2}""");
        people[0].Emit("leaveBoard");
        World.Pass(5);
        people[1].Emit("sendBoardStateLite");
        Assert.Equal(("userLeft leaveBoardError", "userLeft xpsUpdated gameEnded notInGame"), (Names(people[0]), Names(people[1])));
        Assert.Equal("already left", people[0].Last("leaveBoardError")["message"].Text);
        Assert.Equal("""{"first":2,"second":0}""", people[1].Last("gameEnded")["positions"].Json);

        World.Restart();
        // The pot is 4,000: the leaver ends with 98,000 and the winner with 102,000.
        Assert.Equal([Purse - Bet, Purse + Bet], people.Select(person => person.Account.Coins));
        var stats = people.Select(person => person.Account.Stats);
        Assert.Equal([(1, 0, 0, 0), (1, 1, 1, 1)], stats.Select(own => (own.GamesPlayed, own.GamesWon, own.TwoPlayerWon, own.WinStreak)));
    }

    [Fact]
    public void The_others_play_on_without_a_leaver_whose_place_pays_nothing()
    {
        var people = Game(4);
        Arrange(people, 1, (4, 20));
        people[1].Emit("leaveBoard");
        PassUntil(people[0], "turnPassed");
        // The turn goes on to seat 2, and the leaver's pawn is taken from square 20 to 80.
        Assert.Equal((2, 80), (people[0].Seat.Turn.Seat, people[0].Seat.Position[4]));
        people[0].Emit("leaveBoard");
        people[2].Emit("leaveBoard");
        PassUntil(people[3], "gameEnded");
        // First place gets 50 % of the pot of 8,000, which is 4,000 and so one bet more than was
        // staked. The other places pay 0 here.
        Assert.Equal([Purse - Bet, Purse - Bet, Purse - Bet, Purse + Bet], people.Select(person => person.Account.Coins));
        Assert.Equal("""{"first":50,"second":0,"third":0}""", people[3].Last("gameEnded")["prizes"].Json);
    }

    [Fact]
    public void A_board_ends_with_its_last_person()
    {
        var person = Person();
        person.Seek(players: 4);
        World.Pass(10);
        person.Emit("leaveBoard");
        // No time passes between the leaving and this check, so the board must go at once and not
        // be played out by the remaining seats.
        Assert.Empty(World.Server.Boards.All);
        World.Restart();
        Assert.Equal((0, Purse - 500), (World.Server.Boards.All.Count, person.Account.Coins));
    }

    [Theory]
    [InlineData("stays", true)]
    [InlineData("goes home", false)]
    [InlineData("leaves", false)]
    [InlineData("plays again", false)]
    public void An_early_finisher_is_paid_at_once_and_hears_the_end_only_while_watching(string conduct, bool hearsEnd)
    {
        var people = Game(3, "quick");
        Finish(people, seat: 0);
        PassUntil(people[0], "gameEndedForWinner");
        // Places that are still open are reported as -1.
        Assert.Equal("""{"first":0,"second":-1,"third":-1}""", people[0].Last("gameEndedForWinner")["positions"].Json);
        // 100,000 - 2,000 + 60 % of 6,000 = 101,600.
        long paid = Purse - Bet + 3 * Bet * 60 / 100;
        Assert.Equal(paid, people[0].Account.Coins);

        // The new board costs nothing, so the wallet can still be compared with the sum paid
        // before.
        if (conduct == "plays again")
            people[0].Emit("createPrivateBoard", Terms(bet: 0));
        else if (conduct != "stays")
            people[0].Emit(conduct == "leaves" ? "leaveBoard" : "sendProfile", $$"""{"id":"{{people[0].Id}}"}""");
        Finish(people, seat: 2);
        PassUntil(people[1], "gameEnded");
        Assert.Equal("""{"first":0,"second":2,"third":1}""", people[1].Last("gameEnded")["positions"].Json);
        Assert.Equal(hearsEnd, people[0].All("gameEnded").Count > 0);
        Assert.Equal((paid, 1), (people[0].Account.Coins, people[0].Account.Stats.GamesPlayed));
        // The remaining 2,400 of the pot go to the other places, so no coins are made or lost, and
        // the finisher is not paid again at the end.
        Assert.Equal(3 * Purse, people.Sum(person => person.Account.Coins));
    }

    [Fact]
    public void A_team_wins_when_the_finished_partner_brings_the_other_colour_home()
    {
        var people = Game(4, "quick", isTeam: true);
        // Seat 1 needs 1 to bring its pawn home and seat 3 needs 2.
        Arrange(people, 1, (4, 62), (12, 73));
        people[3].Emit("leaveBoard");
        // Leaving has taken the partner's pawn off its square, so it is put back. The leaver is
        // cut from the array because Arrange looks up the board through the last person.
        Arrange(people[..3], 1, (12, 73));
        foreach (int value in new[] { 1, 2 })
        {
            // The 1 finishes seat 1's own pawn. The 2 then moves pawn 0 of seat 3, although seat 1
            // rolled it, as the last pawnMoved shows below.
            people[1].Seat.Roll(value);
            people[1].Seat.Move(0, value);
        }

        PassUntil(people[0], "gameEnded");
        Assert.Equal((1, 3), (people[0].Last("pawnMoved")["pawnMoverLocationId"].Int, people[0].Last("pawnMoved")["locationId"].Int));
        // Teams are numbered seat % 2 + 1, so seats 1 and 3 are team 2.
        Assert.Equal((2, 1), (people[0].Last("gameEnded")["positions"]["first"].Int, people[1].Account.Stats.TeamWon));
        Assert.Equal([Purse - Bet, Purse + Bet, Purse - Bet, Purse - Bet], people.Select(person => person.Account.Coins));
    }

    [Fact]
    public void A_win_is_kept_though_the_program_dies_while_the_last_pawn_walks()
    {
        var people = Game(mode: "quick");
        Finish(people, seat: 0);
        // No time passes between the move and the restart, so the win must be stored with the move
        // itself and not when the walk is over.
        World.Restart();
        people[0].Connect();
        Assert.Equal((true, Purse + Bet), (people[0].Last("tokenAuthenticated")["notInGame"].Flag, people[0].Account.Coins));
    }

    [Fact]
    public void Maintenance_calls_the_game_off_returns_the_bets_and_takes_no_new_one()
    {
        var people = Game();
        World.Server.Commands.BeginMaintenance();
        people[0].Emit("leaveBoard");
        people[1].Seek();
        Assert.Equal([Purse, Purse], people.Select(person => person.Account.Coins));
    }

    [Fact]
    public void Who_played_at_a_board_that_the_disk_has_lost_gets_the_bet_back_once()
    {
        var people = Game();
        World.Server.Database.Execute("DELETE FROM boards");
        // The first round pays the bets back, and the second shows that another restart does not
        // pay them again.
        for (int start = 0; start < 2; start++)
        {
            World.Restart();
            Array.ForEach(people, person => person.Connect());
        }

        Assert.Equal([Purse, Purse], people.Select(person => person.Account.Coins));
    }

    [Fact]
    public void A_deleted_account_leaves_its_board_and_the_others_play_on_after_a_restart()
    {
        var people = Game(3);
        World.Server.Accounts.Delete(people[0].Account);
        World.Restart();
        people[1].Connect();
        var entries = people[1].Last("boardStateSent")["players"].Items;
        Assert.Equal([true, false, false], entries.Select(entry => entry["hasLeft"].Flag == true));
        // A turn that passes shows that the game runs on without the deleted seat.
        PassUntil(people[1], "turnPassed");
    }

    /// <summary>
    /// Puts pawn 0 of the seat one square before its last and rolls a 1. In quick mode this one
    /// pawn is enough to finish.
    /// </summary>
    void Finish(ScriptedPlayer[] people, int seat)
    {
        Arrange(people, seat, (seat * 4, Rules.Squares.Final(seat) - 1));
        var person = people.Single(person => person.Seat.Number == seat);
        person.Seat.Roll(1);
        person.Seat.Move(0, 1);
    }
}
