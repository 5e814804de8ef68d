/*
 * Covers the card that opens when a seat at the board is tapped: whose data it shows, when it
 * offers the buddy and report keys, and when it closes by itself. Answers come either from the
 * simulated server or from Hear, which hands the client an event as if the server had sent it. An
 * event names its player by locationId, the seat, so an answer must be matched with the card that
 * is open when it arrives.
 */
namespace Game.Tests;

public sealed class SeatcardTests
{
    const string AddKey = "Add game buddy";

    [AvaloniaFact]
    public void Crossed_answers_leave_card_and_buddy_key_with_the_seat_that_was_tapped_last()
    {
        using var game = Testgame.OnBoard(players: 4);
        var last = game.ServerBoard.PlayerAt(2)!.Account;
        game.World.Wire.Reorder("profileSent", 2, times: 1);
        // Keeps the client's question from the server, so that the only answers are those that the
        // test feeds in below, in the order it wants.
        game.World.Wire.Drop("isFriendBuddy");
        game.TapSeat(1);
        game.TapEach("Close");
        game.TapSeat(2);
        // This answer is about seat 1 while the card shows seat 2, so it must not bring up the
        // buddy key.
        game.Hear("isFriendBuddySent", """{"isFriendBuddy":false,"locationId":1}""").Pass(2);

        var card = game.Find<ProfilecardView>();
        Assert.Equal((last.Name, $"{last.Stats.GamesPlayed}"), (card.playerName.Text, card.statistics.gamePlayed.Text));
        Assert.False(game.Sees(AddKey));
        game.Hear("isFriendBuddySent", """{"isFriendBuddy":true,"locationId":1}""");
        // Only this answer concerns the open card. The opposite one for seat 1 just before must
        // not hide the key.
        game.Hear("isFriendBuddySent", """{"isFriendBuddy":false,"locationId":2}""").TapEach(AddKey);
        Assert.Equal(last.Id, Assert.Single(game.World.Wire.Received("requestGameBuddy"))["inviteeId"].Text);
    }

    [AvaloniaFact]
    public void A_player_is_asked_three_times_at_most_and_an_acceptance_is_announced()
    {
        using var game = Testgame.OnBoard(players: 4);
        // The three requests are lost, so the key can only disappear because the client counts its
        // own attempts.
        game.World.Wire.Drop("requestGameBuddy", times: 3);
        game.TapSeat(1);
        game.TapEach(AddKey, AddKey, AddKey);
        Assert.False(game.Sees(AddKey));
        game.TapEach("Close");
        // Opening the card again must not start the count anew.
        game.TapSeat(1);
        Assert.False(game.Sees(AddKey));

        game.TapEach("Close");
        game.TapSeat(2);
        game.TapEach(AddKey);
        game.PassUntil(() => game.Sees($"{game.ServerBoard.PlayerAt(2)!.Account.Name} ADDED YOU AS A GameBuddy"), 5);

        Assert.False(game.Sees(AddKey));
        Assert.Contains(game.ServerBoard.PlayerAt(2)!.Account.Id, State.gamebuddys.Keys);
    }

    [AvaloniaFact]
    public void Each_request_has_its_own_ten_seconds_and_only_accepting_tells_the_server()
    {
        using var game = Testgame.OnBoard(players: 4);
        Ask(game, seat: 1).Pass(6);
        // When this wait ends, 12 seconds have passed since seat 1 asked but only 6 since seat 2
        // did. If the older countdown still ruled, "Accept" would be gone; instead it must answer
        // seat 2.
        Ask(game, seat: 2).Pass(6);
        game.TapEach("Accept");
        Ask(game, seat: 3).Pass(10.5);

        Assert.False(game.Sees("Accept"));
        var accepted = Assert.Single(game.World.Wire.Received("acceptGameBuddy"));
        Assert.Equal((State.board.playerAt(2)!.id, ""), (accepted["inviterId"].Text, accepted["inviteeId"].Text));
        Assert.Single(game.Tracked(), name => name == "addgamebuddy_rejected");
    }

    [AvaloniaFact]
    public void An_acceptance_is_not_lost_with_the_line()
    {
        using var game = Testgame.OnBoard(players: 4);
        var inviter = game.ServerBoard.PlayerAt(1)!.Account;
        game.BeAskedBy(inviter);
        // The line breaks just as the acceptance is sent. The final check asks the server's own
        // records, so the client has to deliver it after reconnecting.
        game.World.Wire.CutAt("acceptGameBuddy");
        game.TapEach("Accept");

        game.PassUntil(() => game.World.Server.Feature<Server.Buddies>().Are(game.Account, inviter), 10);
    }

    [AvaloniaFact]
    public void Only_a_player_who_has_said_something_can_be_reported_and_only_once()
    {
        using var game = Testgame.OnBoard(players: 4);
        game.TapSeat(1);
        Assert.False(game.Sees("More"));
        game.Hear(1, "You are slow");
        game.Pass(.2);
        game.TapEach("More", "Report", "Abuse", "Submit");

        Assert.True(game.Sees("Reported Successfully"));
        // A new remark would normally make the player reportable, but this one has been reported
        // already.
        game.Hear(1, "Still slow");
        game.Pass(.2);
        Assert.False(game.Sees("More"));
        Assert.Equal(State.board.playerAt(1)!.id, Assert.Single(game.World.Wire.Received("reportToAdmin"))["userId"].Text);
    }

    /// <summary>Residents join a conference by themselves. The person opposite stays out of it.</summary>
    [AvaloniaFact]
    public void During_a_conference_everybody_else_can_be_reported_and_afterwards_only_who_was_heard()
    {
        using var game = Testgame.AtHome().AllowDevices();
        game.SitDownWithPerson(players: 4);
        game.Pass(3);
        // Seat 0 is the player and cannot be reported. The other three can, including seat 2
        // opposite, who has not joined.
        Assert.Equal([false, true, true, true], Enumerable.Range(0, 4).Select(CanReport));

        Testgame.WithdrawDevices();
        // Once the devices are withdrawn the conference no longer counts, and seat 2, who was not
        // heard in it, loses the key.
        Assert.Equal([false, true, false, true], Enumerable.Range(0, 4).Select(CanReport));

        bool CanReport(int seat)
        {
            game.TapSeat(seat);
            bool canReport = game.Sees("More");
            game.TapEach("Close");
            return canReport;
        }
    }

    [AvaloniaTheory]
    [InlineData(true)]
    [InlineData(false)]
    public void At_the_events_board_the_first_tap_on_a_player_shows_the_special_offer_or_without_one_the_player(bool hasOffer)
    {
        using var game = new Testgame().InSeason("worldcup");
        foreach (var resident in game.World.Server.Residents.All)
            resident.BoardSkin = Server.Catalogue.EventBoard;
        if (!hasOffer)
            game.World.Wire.Answer("/docs/shop.json", 200, """{"bundles":[]}""");
        game.GoHome().SitDown();

        game.TapSeat(2);
        Assert.Equal((hasOffer, !hasOffer), (game.Sees("Special Offer"), Userstatsingameplay.card.person is not null));
        game.TapEach(hasOffer ? "OK" : "Close");
        // The offer takes only the first tap. The second must show the player in both cases.
        game.TapSeat(2);
        Assert.NotNull(Userstatsingameplay.card.person);
    }

    [AvaloniaFact]
    public void The_own_card_has_the_id_and_no_buddy_key_and_goes_with_sleep_and_with_the_games_end()
    {
        using var game = Testgame.OnBoard();
        game.TapSeat(0);
        Assert.True(game.CanTap("Copy my ID") && !game.Sees(AddKey));
        game.Sleep(6);
        Assert.Null(Userstatsingameplay.card.person);

        // Sleep has cost the connection, so the next tap has to wait until the player is signed in
        // again and the board runs.
        game.PassUntil(() => Connection.isAuthenticated && !State.board.isPaused);
        game.TapSeat(0);
        game.Announce([0, 2], [100, 0]);

        Assert.Null(Userstatsingameplay.card.person);
    }

    /// <summary>
    /// Plays the server's part in a buddy request from the given seat, and returns the game so that
    /// a wait can be chained to it.
    /// </summary>
    static Testgame Ask(Testgame game, int seat) =>
        game.Hear("gameBuddyRequested", $$"""{"inviterId":"{{State.board.playerAt(seat)!.id}}","locationId":{{seat}}}""");
}
