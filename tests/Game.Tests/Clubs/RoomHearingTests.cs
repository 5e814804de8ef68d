/*
 * Watches the simulated microphone while seats are asked for, refused, changed or lost, and
 * compares what the client shows with the server's own seats. ExpectClosed is the main tool: it
 * moves time on frame by frame, so that even a short opening is noticed. Messages are dropped,
 * delayed or doubled on World.Wire, and this has to be set up before the tap that causes them.
 * Keys count seats from 1 and the server counts places from 0, so "Seat 4" is place 3.
 */
namespace Game.Tests;

/// <summary>A room hears the player only on a seat that they have asked for, and not a moment longer than they are there.</summary>
public class RoomHearingTests
{
    const string NoAnswer = "The club server did not answer. Please try again.";
    /// <summary>
    /// The key is named after what a tap would do, so this label stands there while the microphone
    /// is open, and "Unmute my microphone" while it is muted.
    /// </summary>
    const string OpenMicrophone = "Mute my microphone";

    /// <summary>
    /// Yields every combination of the four values, 16 cases in all, in the order of the test's
    /// parameters.
    /// </summary>
    public static MatrixTheoryData<bool, bool, bool, bool> Crossings => new([true, false], [true, false], [true, false], [true, false]);

    static Testgame InRoom() => new Testgame().EnterRoom();

    static Testgame Seated() => InRoom().TapInClubs("Seat 1");

    /// <summary>Somebody sits down, and this player's client isn't told.</summary>
    static void SitUnseen(Testgame game, VoiceGuest guest, int place)
    {
        // Has to come before the sitting down, whose list it swallows. With times: 1 the later
        // lists get through again.
        game.World.Wire.Drop("clubMicListSent", times: 1);
        game.OtherSits(guest, place);
    }

    static void ExpectClosed(Testgame game, double seconds)
    {
        // Checks after each single frame: at .05 s a frame, 40 seconds make about 800 checks. A
        // zero or negative time checks nothing.
        for (double left = seconds; left > 0; left -= game.FrameSeconds)
        {
            game.Pass(game.FrameSeconds);
            Assert.False(game.Microphone.IsOpen, $"The microphone is open {left:0.0} s before the end.");
        }
    }

    [AvaloniaTheory]
    [InlineData("sign-in elsewhere")]
    [InlineData("logout")]
    [InlineData("deleted account")]
    [InlineData("maintenance")]
    [InlineData("message without a key")]
    [InlineData("way home")]
    [InlineData("lost seat")]
    [InlineData("closed club")]
    [InlineData("sleep")]
    [InlineData("sleep that no line notices")]
    [InlineData("end of the program")]
    public void Whatever_ends_the_players_time_on_the_seat_closes_the_microphone_for_good(string end)
    {
        using var game = new Testgame().GoToClubs();
        var owner = game.OtherEntersClub("48102", "Ann");
        // Ann founds a club of her own, so that the player sits in a room whose owner can delete
        // it.
        game.OtherSays(owner, "createMyClub");
        game.EnterRoom("Ann").TapInClubs("Seat 1");
        Assert.True(game.Microphone.IsOpen);

        // The switch only picks the action. It runs after the microphone has been seen open, as
        // otherwise its closing would prove nothing.
        Action happens = end switch
        {
            "sign-in elsewhere" => () => game.SignInElsewhere(),
            "logout" => () => game.Act(Main.resetGame),
            "deleted account" => () => game.Hear("accountDeleted"),
            "maintenance" => () => game.Hear("disconnectClientSocket"),
            "message without a key" => () => game.World.Server.Commands.ShowMessage("Please wait.", canClose: false),
            "way home" => () => game.Act(Clubnavigationbar.closeClubs),
            "lost seat" => () => game.Act(() => game.ServerRoom.Rise(game.Account)),
            "closed club" => () => game.OtherSays(owner, "deleteClub"),
            "sleep" => () => game.Sleep(6),
            "sleep that no line notices" => () => Doze(game),
            _ => game.Kill,
        };
        happens();
        // The microphone must close within .3 seconds and then stay closed for 40, so that no
        // later reconnecting opens it again.
        game.PassUntil(() => !game.Microphone.IsOpen, .3);
        ExpectClosed(game, 40);
    }

    [AvaloniaFact]
    public void Whoever_signs_in_elsewhere_leaves_the_room_here_and_is_not_disturbed_there()
    {
        using var game = new Testgame { HasRemoteServer = true };
        game.GoHome().EnterRoom().TapInClubs("Seat 1");
        string clubId = game.ServerRoom.Club.Id;
        var there = game.SignInElsewhere();
        game.Pass(1);
        Assert.Null(game.ClubRooms.RoomOf(game.Account));

        var clubsThere = there.On(LineKind.Club);
        game.OtherSays(clubsThere, "visitClub", $$"""{"clubId":"{{clubId}}"}""");
        // The client here wakes from a sleep while the account is in the same room elsewhere. If
        // it signed in again, it would disturb the lines there or the place in the room.
        Doze(game);
        game.Pass(30);
        Assert.True(clubsThere.Link.IsOpen && there.Link.IsOpen);
        Assert.Equal(clubId, game.ClubRooms.RoomOf(game.Account)?.Club.Id);
    }

    [AvaloniaFact]
    public void A_muted_player_who_is_refused_another_seat_stays_muted_and_one_who_gets_it_is_heard()
    {
        using var game = Seated();
        var ann = game.OtherEntersRoom();
        game.Tap(OpenMicrophone);
        // Ann takes place 3 unseen, so "Seat 4" still looks free here and the request is refused
        // only by the server.
        SitUnseen(game, ann, 3);
        game.Tap("Seat 4");
        game.Pass(.5);
        game.Tap("Move");
        ExpectClosed(game, 3);
        Assert.True(game.CanTap("Unmute my microphone"));

        // Seat 3 is free. Getting a seat that was asked for also lifts the mute, unlike the
        // refusal before.
        game.TapInClubs("Seat 3", "Move");
        Assert.True(game.Microphone.IsOpen && game.CanTap(OpenMicrophone));
    }

    /// <summary>The answers to the first request come when it has been given up: before the second's or after it, once or twice.</summary>
    [AvaloniaTheory]
    [MemberData(nameof(Crossings))]
    public void Late_answers_change_nothing_for_the_next_request(bool firstIsFree, bool secondIsFree, bool comesAfterSecond, bool comesTwice)
    {
        using var game = InRoom();
        var (ann, bob) = (game.OtherEntersRoom(), game.OtherEntersRoom("Bob"));
        var wire = game.World.Wire;
        if (!firstIsFree)
            SitUnseen(game, ann, 1);
        // Also loses the client's own request for the list, so nothing answers in time and the
        // client gives up.
        wire.Drop("clubMicList", Way.ToServer, times: 1);
        DelayAnswer(23);
        game.Tap("Seat 2");
        game.PassUntil(() => game.Sees(NoAnswer));

        if (!secondIsFree)
            SitUnseen(game, bob, 3);
        // The first answer is still under way with its 23 seconds. With 0 the second answer
        // overtakes it; with 6 the first arrives while the second is awaited.
        DelayAnswer(comesAfterSecond ? 0 : 6);
        game.Tap("Seat 4");
        if (!secondIsFree)
            ExpectClosed(game, 10);
        else
            game.Pass(10);
        game.SettleClubs();

        // Only the second request decides, whatever became of the first one.
        Assert.Equal(secondIsFree, game.Microphone.IsOpen);
        Assert.Equal(secondIsFree, game.CanTap(OpenMicrophone));
        Assert.Equal(game.ServerRoom.Seats.Select(seat => seat?.Id), ShownSeats(game.ServerRoom.Seats.Count));

        void DelayAnswer(double seconds)
        {
            // Applies to the next list only. It must therefore be called after SitUnseen, which
            // swallows a list of its own, and before the tap.
            wire.Reorder("clubMicListSent", seconds, times: 1);
            if (comesTwice)
                wire.Double("clubMicListSent", times: 1);
        }
    }

    [AvaloniaFact]
    public void A_player_who_mutes_while_waiting_for_another_seat_arrives_there_muted()
    {
        using var game = Seated();
        // The request travels for 2 seconds, which leaves time to confirm the move and mute before
        // the seat is given. The 4 seconds of checking reach past the arrival.
        game.World.Wire.Delay("assignMic", 2, times: 1);
        game.Tap("Seat 4");
        game.Pass(.5);
        game.Tap("Move");
        game.Pass(.5);
        game.Tap(OpenMicrophone);
        ExpectClosed(game, 4);
        Assert.Equal(game.Account, game.ServerRoom.Seats[3]);
    }

    [AvaloniaFact]
    public void An_old_record_of_the_room_silences_nobody_for_long()
    {
        using var game = Seated();
        // The first record dates from the entry, before the player sat down, so sending it again
        // contradicts the seat they now have. It may silence them briefly, but not beyond 3
        // seconds.
        string entry = game.World.Wire.Sent("clubVisiter")[0].Json;
        game.World.Wire.Send("clubVisiter", entry, LineKind.Club);
        game.Pass(3);
        Assert.True(game.Microphone.IsOpen && game.CanTap(OpenMicrophone));
    }

    [AvaloniaFact]
    public void A_seat_that_the_player_has_not_asked_for_is_silent_until_they_open_the_microphone()
    {
        using var game = InRoom();
        // The server seats the player without any request from this client, so only the tap on the
        // key may open the microphone.
        game.Act(() => game.ServerRoom.Sit(game.Account, 2));
        ExpectClosed(game, 2);
        game.Tap("Unmute my microphone");
        game.PassUntil(() => game.Microphone.IsOpen, .3);
    }

    [AvaloniaFact]
    public void A_seat_that_was_taken_on_another_machine_opens_no_microphone_here()
    {
        using var game = Testgame.AtHome();
        // Gives the permission beforehand, so that a missing one cannot be the reason for the
        // silence.
        Devicesettings.allowMicrophone();
        string device = Connection.deviceId;
        game.Kill();
        var there = game.World.JoinElsewhere(device);
        game.Pass(1);
        var clubsThere = there.On(LineKind.Club);
        game.OtherSays(clubsThere, "visitClub", """{"clubId":"48102"}""");
        game.OtherSays(clubsThere, "assignMic", """{"clubId":"48102","position":0}""");

        game.Launch().GoHome().GoToClubs();
        // Waits for the room and for the voice connection, since a closed microphone would prove
        // nothing before both are there.
        game.PassUntil(() => Clubchatmanager.instance.userisInsideClub && Vivoxconnectionmanager.instance.isVivoxReady);
        Assert.Contains(game.Account, game.ServerRoom.Seats);
        ExpectClosed(game, 3);
    }

    [AvaloniaFact]
    public void A_seat_asked_for_before_a_long_loss_is_not_taken_behind_the_players_back()
    {
        using var game = InRoom();
        game.World.Wire.TakeDown(LineKind.Club);
        game.Tap("Seat 2");
        game.Pass(60);
        game.World.Wire.Mend();
        // Once the line is back, the old request must not be carried out; the server's seats are
        // checked as well as the microphone.
        ExpectClosed(game, 10);
        Assert.DoesNotContain(game.Account, game.ServerRoom.Seats);
    }

    /// <summary>
    /// Lists the client's seats in order of place, with null for an empty one, to match the
    /// server's list. The room's data must already be loaded.
    /// </summary>
    static IEnumerable<string?> ShownSeats(int count) =>
        Enumerable.Range(0, count).Select(place => Clubchatmanager.instance.chatdata!.micPositions.Find(seat => seat.position == place)?.userId);

    /// <summary>The computer sleeps with its server, so that all lines outlast it.</summary>
    static void Doze(Testgame game)
    {
        // One frame of 6 seconds makes client and server jump together. The short frame must be
        // set again afterwards, or ExpectClosed would look only every 6 seconds.
        game.FrameSeconds = 6;
        game.Pass(6);
        game.FrameSeconds = .05;
    }
}
