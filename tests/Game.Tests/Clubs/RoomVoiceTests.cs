/*
 * Plays voice-room scenarios against a simulated game and server, and checks when the player's
 * microphone is open and whose voice reaches which speaker. A voice is a tone of its own
 * frequency, so a speaker that plays 400 Hz proves that the player is heard. Most scenarios start
 * from InRoom, which leaves the player in the room without a seat. They then tap what is on the
 * screen, disturb the wire and let simulated time pass. The server's list of seats is compared
 * with the client where the two could drift apart.
 */
namespace Game.Tests;

public class RoomVoiceTests
{
    /// <summary>
    /// The two frequencies have to differ, or Hears could not tell the player's voice from the
    /// other one.
    /// </summary>
    const double Mine = 400;
    const double Hers = 700;

    static string OwnSeat(Testgame game) => $"Seat of {game.Account.Username}";

    /// <summary>
    /// Lets a second pass before it asks, so that sound can travel or die away. A call therefore
    /// also moves the game on by that second.
    /// </summary>
    static bool Hears(Testgame game, NotingSpeaker speaker, double hertz)
    {
        game.Pass(1);
        return speaker.Plays(hertz);
    }

    static Testgame InRoom()
    {
        var game = new Testgame().EnterRoom();
        game.Microphone.Hertz = Mine;
        return game;
    }

    [AvaloniaFact]
    public void The_player_is_heard_only_while_seated_and_not_muted()
    {
        using var game = InRoom();
        var ann = game.OtherEntersRoom();
        // The tuple is read from left to right: first the state of the microphone now, then what
        // Ann's speaker plays a second later. A change that comes late fails on one of the two.
        void Expect(bool isOpen) => Assert.Equal((isOpen, isOpen), (game.Microphone.IsOpen, Hears(game, ann.Speaker, Mine)));
        Expect(false);

        // The list of seats comes 2 seconds late, longer than the one second that Expect takes.
        // The tap alone must not open the microphone; only the list may.
        game.World.Wire.Delay("clubMicListSent", 2, times: 1);
        game.Tap("Seat 2");
        Expect(false);
        game.SettleClubs();
        Expect(true);
        // Children count from 0 and the labels from 1, so Seat 2 is child 1.
        Assert.True(game.Find<ClubroomView>().micContainer.Children[1] is VoiceSeat { IsTalking: true });

        game.Tap("Mute my microphone");
        Expect(false);
        // The player is still muted when moving, and the new seat starts with an open microphone.
        // Seat 4 is index 3, and no leaveMic goes out, so the move is not made of leaving and
        // sitting down.
        game.TapInClubs("Seat 4", "Move");
        Expect(true);
        Assert.Equal([3], game.ServerRoom.Seats.Index().Where(seat => seat.Item is not null).Select(seat => seat.Index));
        Assert.Empty(game.World.Wire.Received("leaveMic"));

        // Leaving and sitting down again clears the mute just as a move does.
        game.TapInClubs("Mute my microphone", OwnSeat(game), "Leave", "Seat 1");
        Expect(true);
        game.Tap("Mute my microphone");
        Expect(false);

        game.TapInClubs("Unmute my microphone", OwnSeat(game));
        // The server never gets this leaveMic. The microphone still has to close with the tap, and
        // it must stay closed once the clubs have settled.
        game.World.Wire.Drop("leaveMic", times: 1);
        game.Tap("Leave");
        Expect(false);
        game.SettleClubs();
        Expect(false);

        game.TapInClubs("Unmute my microphone");
        game.Tap("Leave the room");
        Expect(false);
    }

    [AvaloniaFact]
    public void A_seat_that_another_got_first_never_opens_the_microphone()
    {
        using var game = InRoom();
        var ann = game.OtherEntersRoom();
        // Holding back the player's request lets Ann's reach the server first. Both want the same
        // place: Seat 2 on the screen is index 1.
        game.World.Wire.Delay("assignMic", 1, times: 1);
        game.Tap("Seat 2");
        game.OtherSits(ann, 1);

        Assert.True(game.Sees("Mic Palce not avaialble."));
        // PassUntil throws when its condition is not met in time, so the exception is the success
        // here: for 3 seconds the microphone was not open.
        Assert.Throws<TimeoutException>(() => game.PassUntil(() => game.Microphone.IsOpen, atMost: 3));
        Assert.False(game.Sees(OwnSeat(game)));
    }

    [AvaloniaFact]
    public void Only_seated_voices_come_through_and_each_mute_outlasts_the_other_and_a_lost_channel()
    {
        using var game = InRoom();
        var ann = game.OtherEntersRoom();
        // Ann sings from here on without a pause, so what changes below comes from seats and mutes
        // alone.
        ann.Sing(Hers);
        Assert.False(Hears(game, game.Speaker, Hers));
        game.OtherSits(ann, 0);
        Assert.True(Hears(game, game.Speaker, Hers));

        game.Tap("Mute all");
        Assert.False(Hears(game, game.Speaker, Hers));
        // Ann is muted on her own while all are muted. Lifting the mute for all must then leave
        // hers in place.
        game.TapInClubs("Seat of Ann", "Mute Mic", "UnMute Mic", "Mute Mic", "Close", "Unmute all");
        Assert.False(Hears(game, game.Speaker, Hers));

        // The old channel is kept for comparison. Being ready is not enough below, since the old
        // channel could still count as ready just after the player is thrown out.
        var lost = Vivoxconnectionmanager.instance.channel;
        game.ServerRoom.Voice.ThrowOut(game.Account.Id);
        game.PassUntil(() => Vivoxconnectionmanager.instance is { isVivoxReady: true, channel: var now } && now != lost);
        Assert.False(Hears(game, game.Speaker, Hers));
        game.TapInClubs("Seat of Ann", "Unmute Mic");
        Assert.True(Hears(game, game.Speaker, Hers));
    }

    [AvaloniaTheory]
    [InlineData("club line")]
    [InlineData("sleep")]
    [InlineData("restart")]
    public void A_lost_seat_closes_the_microphone_and_the_room_speaks_again_afterwards(string loss)
    {
        using var game = InRoom().TapInClubs("Seat 1");
        game.World.Wire.TakeDown(LineKind.Club);
        game.Pass(.2);
        Assert.False(game.Microphone.IsOpen);
        if (loss == "sleep")
            game.Sleep(20);
        if (loss == "restart")
            game.World.Restart();
        game.ResidentsLiveInRooms = false;
        game.World.Wire.Mend();
        game.PassUntil(() => game.Sees("You have lost your seat."), 8);
        game.SettleClubs().SettleClubs();

        Assert.False(game.Microphone.IsOpen);
        // A second welcome row would show that the return was treated as a new visit.
        Assert.Single(RoomChatListView.instance.rows, row => row.kind == RoomChatRowType.welcome);
        game.TapInClubs("Seat 1");
        Assert.True(Hears(game, game.OtherEntersRoom().Speaker, Mine));
    }

    /// <summary>
    /// The cut may cost the seat or not, and both outcomes are accepted. What must hold is that the
    /// microphone is open exactly when the server has the player on a seat.
    /// </summary>
    [AvaloniaTheory]
    [InlineData("visitClub")]
    [InlineData("clubVisiter")]
    [InlineData("fetchClubStoreItems")]
    [InlineData("clubStoreItems")]
    [InlineData("assignMic")]
    [InlineData("clubMicListSent")]
    [InlineData("voice")]
    public void After_a_cut_in_any_step_the_microphone_agrees_with_the_server(string step)
    {
        using var game = Testgame.AtHome();
        game.Microphone.Hertz = Mine;
        // Set before the room is entered, so that the steps of entering can be hit as well as
        // those of sitting down.
        game.World.Wire.CutAt(step);
        game.EnterRoom().TapInClubs("Seat 1").SettleClubs();
        if (step == "voice")
            game.World.Server.Voice.DropAll();
        game.Pass(3);
        Assert.Equal(game.ServerRoom.Seats.Contains(game.Account), game.Microphone.IsOpen);

        // A closed microphone means here that there is no seat, as was just checked, so the player
        // can take one.
        if (!game.Microphone.IsOpen)
            game.TapInClubs("Seat 1");
        Assert.True(Hears(game, game.OtherEntersRoom().Speaker, Mine));
    }

    [AvaloniaFact]
    public void A_seat_asks_for_the_microphone_and_the_switch_in_the_settings_closes_it()
    {
        using var game = new Testgame { AsksForDevices = true }.EnterRoom();
        // Refusing the device stops the request for the seat as well: no assignMic is sent.
        game.TapInClubs("Seat 1", "Not now");
        Assert.False(game.Microphone.IsOpen || game.World.Wire.Received("assignMic").Any());

        game.TapInClubs("Seat 1", "Allow");
        game.PassUntil(() => game.Microphone.IsOpen, 2);
        // A seat may ask for the microphone only, not for the camera along with it.
        Assert.False(Devicesettings.allowsCamera || Devicesettings.wasAskedForCamera);
        Testgame.WithdrawDevices();
        game.PassUntil(() => !game.Microphone.IsOpen, .2);
    }

    [AvaloniaFact]
    public void Without_a_microphone_the_seat_works_and_the_player_is_told()
    {
        using var game = InRoom();
        game.Microphone.State = CaptureState.Missing;
        game.Tap("Seat 1");
        game.PassUntil(() => game.Sees("No microphone was found."));
        Assert.True(game.Sees(OwnSeat(game)));
    }

    [AvaloniaTheory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_player_alone_is_greeted_hears_a_song_is_answered_and_always_finds_a_seat(bool isOwnClub)
    {
        using var game = new Testgame { ResidentsLiveInRooms = true };
        _ = isOwnClub ? game.EnterOwnClub() : game.EnterClub();
        bool HasRow(Func<RoomChatRow, bool> fits) => RoomChatListView.instance.rows.Any(fits);

        game.PassUntil(() => HasRow(row => row.mSrtMsg.Contains(game.Account.Name)), atMost: 6);
        game.PassUntil(() => game.Speaker.Peak > .02 && Vivoxconnectionmanager.instance.channel!.Peers.Any(peer => peer.IsSpeaking), 10);
        game.WriteInRoom("salam");
        game.PassUntil(() => HasRow(row => row is { mSrtMsg: "Wa alaikum salam!", messageIndex: not null }), atMost: 16);
        game.PassUntil(() => HasRow(row => row.kind == RoomChatRowType.giftReply), atMost: 400);
        // A null entry is an empty seat, so this asks for at least one free place among the
        // residents.
        Assert.Contains(null, game.ServerRoom.Seats);
    }
}
