/*
 * Drives video calls between two players and voice conferences at boards for three or four through
 * the headless client, with simulated devices, a test server and a second person. A test seats the
 * player, starts a call by key or through Talk, lets simulated time run, and then looks at the
 * screen, the devices, the wire and the tones in each speaker. Time moves on only when a test lets
 * it pass, so the order of taps and waits is part of what is tested. At two seats a call needs a
 * key, while a conference starts by itself once the devices are allowed.
 */
using System.Runtime.InteropServices;
using Avalonia;
using Avalonia.Controls;
using Avalonia.Headless;
using Avalonia.Input;
using SkiaSharp;

namespace Game.Tests;

public sealed class CallTests
{
    /// <summary>
    /// Tones in hertz, one in front of each microphone. They must differ, since a speaker that
    /// plays 1500 proves that the other is heard, and one that plays 400 that the player is.
    /// </summary>
    const double Own = 400;
    const double Other = 1500;

    [AvaloniaFact]
    public void A_new_guest_allows_the_devices_and_calls_a_resident_who_hums()
    {
        using var game = new Testgame { AsksForDevices = true }.Launch().GoHome().GiveVideoCredit().SitDown();
        game.Pass(.5);
        Assert.True(game.CanTap("Allow"));
        Tap(game, "Video call");
        // The question for the devices is still open, so the tap may neither open them nor send a
        // request. The call goes out after Allow without a second tap on the call key.
        Assert.False(game.AreDevicesOpen || game.World.Wire.Received("requestCall").Any());

        Tap(game, "Allow");
        Assert.True(game.Sees("Calling") && game.Speaker.Looping.Contains(Clip.Ringing));
        game.PassUntil(() => game.Call.peer is { IsSpeaking: true }, 5);
        // An empty set of looping clips shows that the ringing stopped when the resident was
        // connected.
        Assert.True(game.Microphone.IsOpen && game.Camera.IsOpen && game.Speaker.Looping.Count == 0);
        Assert.Contains("video_call_connection_established", game.Tracked());
    }

    [AvaloniaFact]
    public void Both_hear_and_see_each_other_and_nothing_is_heard_while_muted_on_either_side()
    {
        using var game = Testgame.AtHome();
        var guest = Talk(game);
        guest.Room.IsCameraOn = true;
        // The first wait covers sound in both directions and the next one the picture. Muting
        // proves nothing unless both tones were heard before it.
        game.PassUntil(() => game.Speaker.Plays(Other) && guest.Speaker.Plays(Own), 1);
        game.PassUntil(() => game.Find<CallView>().peerVideo.camera.IsVisible && guest.Room.Peers[0].Picture.IsLive, 1);
        var texts = new List<string>();
        guest.Room.TextReceived += (_, text) => texts.Add(text);

        Tap(game, "Mute my microphone");
        Tap(game, "Silence Layla");
        // Muting closes the microphone itself. Silencing the other acts on the local speaker and
        // sends no text, as the exact list of texts below shows.
        Assert.False(game.Microphone.IsOpen || guest.Speaker.Plays(Own) || game.Speaker.Plays(Other));
        // The guest's mute arrives as a text of the room. The tone goes on, so further down the
        // frame is marked muted although the guest can still be heard.
        guest.Room.SendText("Muted$$$");
        Tap(game, "Unmute my microphone");
        Tap(game, "Hear Layla again");
        Assert.True(guest.Speaker.Plays(Own) && game.Speaker.Plays(Other) && game.Find<CallView>().peerVideo.frame.IsMuted);
        Tap(game, "End the call");
        Assert.Equal(["Muted$$$", "UnMuted$$$", "manually shutdown"], texts);
        // Besides the text in the room, hanging up also goes through the server, which names the
        // caller's seat, here 0.
        Assert.Equal(0, guest.Player.Last("callCancelled")["callerLocationId"].Int);
    }

    /// <summary>
    /// Ways that need a call between two have a row for 2 only. The others run at 4 seats too,
    /// where the conference holds the microphone.
    /// </summary>
    [AvaloniaTheory]
    [InlineData("hang up", 2)]
    [InlineData("the other hangs up", 2)]
    [InlineData("error", 2)]
    [InlineData("the other leaves", 2)]
    [InlineData("result", 2)]
    [InlineData("leave", 2)]
    [InlineData("sleep", 2)]
    [InlineData("sign-in elsewhere", 2)]
    [InlineData("permission withdrawn", 2)]
    [InlineData("leave", 4)]
    [InlineData("sleep", 4)]
    [InlineData("sign-in elsewhere", 4)]
    [InlineData("permission withdrawn", 4)]
    [InlineData("sign-in on a second machine", 2)]
    [InlineData("logout", 2)]
    [InlineData("deleted account", 2)]
    [InlineData("maintenance", 2)]
    [InlineData("message without a key", 2)]
    [InlineData("sign-in on a second machine", 4)]
    [InlineData("logout", 4)]
    [InlineData("deleted account", 4)]
    [InlineData("maintenance", 4)]
    [InlineData("message without a key", 4)]
    public void Every_way_out_closes_the_devices(string way, int players)
    {
        using var game = Testgame.AtHome();
        var guest = Talk(game, players);
        Assert.True(game.Microphone.IsOpen);
        // The default arm stands for "permission withdrawn". A new row needs an arm of its own, or
        // it would withdraw the permission and test that instead.
        Action leave = way switch
        {
            "hang up" => () => game.Tap("End the call"),
            "the other hangs up" => () => guest.Room.SendText("manually shutdown"),
            "error" => () => game.OtherSays(guest.Player, "sendCallError"),
            "the other leaves" => () => game.OtherSays(guest.Player, "leaveBoard"),
            "result" => () => game.Finish(),
            "leave" => game.Leave,
            "sleep" => () => game.Sleep(6),
            "sign-in elsewhere" => () => game.Hear("multipleConnectionsDetected"),
            "sign-in on a second machine" => () => game.SignInElsewhere(),
            "logout" => () => game.Act(Main.resetGame),
            "deleted account" => () => game.Hear("accountDeleted"),
            "maintenance" => () => game.Hear("disconnectClientSocket"),
            "message without a key" => () => game.World.Server.Commands.ShowMessage("Please wait.", canClose: false),
            _ => Testgame.WithdrawDevices,
        };

        // The client must not need the server for it.
        if (way == "leave")
            game.World.Wire.Drop("leaveBoard");
        leave();
        // Two seconds is the limit for closing. The further second catches devices that open
        // again, for instance through an attempt to reconnect.
        game.PassUntil(() => !game.AreDevicesOpen, 2);
        game.Pass(1);
        Assert.False(game.AreDevicesOpen || guest.Speaker.Plays(Own));
    }

    [AvaloniaTheory]
    [InlineData("Accept", "callAccepted", true)]
    [InlineData("Decline", "callRejected", false)]
    public void An_invitation_opens_nothing_until_it_is_accepted_and_needs_no_credit(string key, string answer, bool opens)
    {
        // No credit is given here, so a connected call in the Accept row shows that the one who is
        // invited needs none.
        using var game = Testgame.AtHome().AllowDevices();
        var other = game.SitDownWithPerson();
        game.OtherSays(other, "requestCall");
        game.EnterBoardRoom(other);
        // While the invitation is shown it takes the place of the call key, and the devices stay
        // closed even though the permission is there.
        Assert.True(game.Sees("Layla invites you for video call") && !game.CanTap("Video call") && !game.AreDevicesOpen);

        Tap(game, key);
        Assert.Equal(0, other.Last(answer)["receiverLocationId"].Int);
        Assert.Equal((opens, opens), (game.AreDevicesOpen, game.Call.phase == Callphase.connected));
        Assert.Empty(game.Speaker.Looping);
    }

    /// <summary>
    /// In both rows the call is still pending when the player leaves: in one the other has not
    /// answered, in the other they have not entered the room.
    /// </summary>
    [AvaloniaTheory]
    [InlineData("Video call")]
    [InlineData("Accept")]
    public void A_player_who_wanted_to_leave_and_must_stay_is_not_rung_for_any_more(string key)
    {
        using var game = Testgame.AtHome().AllowDevices().GiveVideoCredit();
        var other = game.SitDownWithPerson();
        if (key == "Accept")
            game.OtherSays(other, "requestCall");
        game.Tap(key);
        game.Pass(1);
        // The first leaveBoard is lost on the wire, so the server keeps the player seated. The
        // refusal is then fed to the client by hand, which makes it stay at the board.
        game.World.Wire.Drop("leaveBoard", times: 1);
        game.Leave();
        game.Hear("leaveBoardError", """{"message":"Not now"}""").Pass(.5);

        // Exactly one cancellation must reach the other, although the player leaves and then
        // stays. After that the key has to be usable for a new call.
        Assert.Single(other.All("callCancelled"));
        game.PassUntil(() => game.CanTap("Video call"), 3);
    }

    [AvaloniaFact]
    public void Accepting_without_the_permission_declines_and_leads_to_the_settings()
    {
        // The credit is for the player's own call at the end of the test.
        using var game = Testgame.AtHome().GiveVideoCredit();
        var other = game.SitDownWithPerson();
        game.OtherSays(other, "requestCall");
        Tap(game, "Accept");
        Assert.True(game.Sees("Your Camera access is disabled go to settings and enable it") && other.All("callRejected").Count == 1);

        // Just the camera is switched on in the settings, so the next attempt gets past it and
        // stops at the microphone. This shows that the two permissions are checked one by one.
        foreach (string key in (string[])["Settings", "Camera", "Done", "Video call"])
            Tap(game, key);
        Assert.True(game.Sees("Your Microphone access is disabled go to settings and enable it") && !game.AreDevicesOpen);
    }

    [AvaloniaFact]
    public void An_invitation_closes_after_15_seconds_and_the_call_key_still_accepts_it_until_20()
    {
        using var game = Testgame.AtHome().AllowDevices();
        var other = game.SitDownWithPerson();
        game.OtherSays(other, "requestCall");
        // PassUntil returns the seconds that went by, so anything from 14.5 to 15.1 passes. The
        // invitation closes without a refusal being sent.
        Assert.Equal(14.8, game.PassUntil(() => !game.Sees("Accept")), tolerance: .3);
        Assert.Empty(other.All("callRejected"));

        // Some 15 seconds in, the invitation still stands for the server. The key therefore
        // answers it, giving one callAccepted and no callRequested, and the lack of credit does
        // not matter.
        Tap(game, "Video call");
        Assert.Equal((1, 0), (other.All("callAccepted").Count, other.All("callRequested").Count));
    }

    [AvaloniaFact]
    public void Invitations_that_cross_become_one_call()
    {
        using var game = Testgame.AtHome().AllowDevices().GiveVideoCredit();
        var other = game.SitDownWithPerson();
        game.Tap("Video call");
        game.OtherSays(other, "requestCall");
        // The player is already calling, so the invitation coming the other way is taken as the
        // answer and no question appears. The call connects once the other enters the room.
        Assert.False(game.Sees("Accept"));
        game.EnterBoardRoom(other);
        Assert.True(game.Call.phase == Callphase.connected && game.Speaker.Looping.Count == 0);
    }

    /// <summary>
    /// The seconds count from the answer, which comes 10 seconds after the key. Without an answer
    /// the ringing lasts 10 + 15 = 25 seconds. An acceptance at 10 starts a new wait of 25, because
    /// the other never enters the room, and the call ends at 35. The remaining answers end it at
    /// once.
    /// </summary>
    [AvaloniaTheory]
    [InlineData(null, "Call not answered", 15)]
    [InlineData("acceptCall", "Call not answered", 25)]
    [InlineData("rejectCall", "Layla Rejected your call invitation", 0)]
    [InlineData("cancelCall", "Layla Canceled Call", 0)]
    [InlineData("callErrorSent", "Connection Problem", 0)]
    public void A_call_that_does_not_come_about_ends_with_its_reason(string? answer, string notice, double seconds)
    {
        using var game = Testgame.AtHome().AllowDevices().GiveVideoCredit();
        var other = game.SitDownWithPerson();
        game.Tap("Video call");
        game.Pass(10);
        if (answer is not null)
            game.OtherSays(other, answer);
        Assert.Equal(seconds, game.PassUntil(() => game.Call.phase == Callphase.idle), tolerance: .5);
        game.Pass(.4);
        Assert.True(game.Sees(notice) && !game.AreDevicesOpen && game.Speaker.Looping.Count == 0);
    }

    [AvaloniaTheory]
    [InlineData(2)]
    [InlineData(3)]
    public void A_server_without_calls_is_named_once_and_the_game_goes_on(int players)
    {
        using var game = Testgame.AtHome().AllowDevices().GiveVideoCredit();
        game.World.Wire.Answer("/voice/ticket", 404);
        game.SitDownWithPerson(players);
        // At three seats no key is tapped, since the conference asks for its ticket by itself.
        if (players == 2)
            game.Tap("Video call");
        game.PassUntil(() => game.Sees("This server has no calls."));
        game.Pass(8);

        Assert.False(game.Sees("This server has no calls.") || game.AreDevicesOpen || game.Speaker.Looping.Count > 0);
        // One request in all shows that a 404 is final for this board and is not tried again
        // during the 8 seconds.
        Assert.Equal(1, game.World.Wire.RequestsFor("/voice/ticket"));
        // The missing calls must not hold up the game, so the player's own roll has to reach the
        // server within 60 seconds.
        game.PlayUntil(() => game.World.Wire.Received("rollDice").Count > 0, atMost: 60);
    }

    /// <summary>
    /// The cut falls at different stages. Tap has already used .8 seconds, so a row with 0 cuts
    /// while the call is being set up, and one with 6 cuts a call that has had time to connect.
    /// </summary>
    [AvaloniaTheory]
    [InlineData(0, false)]
    [InlineData(1, false)]
    [InlineData(6, false)]
    [InlineData(6, true)]
    public void A_call_with_a_resident_comes_back_after_a_cut(double cutAfter, bool restartsServer)
    {
        using var game = Testgame.OnBoard().AllowDevices().GiveVideoCredit();
        Tap(game, "Video call");
        game.Tap("Mute my microphone");
        game.Pass(cutAfter);
        game.Act(restartsServer ? game.World.Restart : game.World.Wire.Cut);
        // Gives the cut time to take effect. Without it the wait below could end at once on the
        // peer as they were before the cut.
        game.Pass(.2);
        game.PassUntil(() => game.Call.peer is { IsSpeaking: true }, 15);
        // The mute set before the cut must survive the reconnection, so the microphone stays
        // closed although the call is connected again.
        Assert.True(game.Call.phase == Callphase.connected && !game.Microphone.IsOpen);
    }

    [AvaloniaFact]
    public void A_peer_who_stays_away_is_waited_for()
    {
        using var game = Testgame.AtHome();
        var guest = Talk(game);
        // The guest's room vanishes and no "manually shutdown" is sent, so the client takes it for
        // a lost connection. It waits about 72 seconds before giving up, and the limit of 80
        // leaves room to measure that.
        game.Act(guest.Room.Destroy);
        Assert.Equal(72, game.PassUntil(() => game.Call.phase == Callphase.idle, 80), tolerance: .5);
        game.Pass(.4);
        Assert.True(game.Sees("Reconnecting Failed") && !game.AreDevicesOpen);
    }

    [AvaloniaFact]
    public void Without_credit_nothing_is_sent_and_the_server_lets_nobody_call()
    {
        using var game = Testgame.AtHome().AllowDevices();
        game.SitDown();
        Tap(game, "Video call");
        Assert.True(game.Sees("Not enough video credits") && !game.AreDevicesOpen);
        Assert.Empty(game.World.Wire.Received("requestCall"));

        // Goes round the client's own check and sends the request directly. The server has to
        // refuse it too, with one error and no acceptance within the 4 seconds a resident gets to
        // answer.
        game.Act(() => State.send("requestCall"));
        game.Pass(4);
        Assert.Equal((1, 0), (game.World.Wire.Sent("callErrorSent").Count, game.World.Wire.Sent("callAccepted").Count));
    }

    [AvaloniaFact]
    public void Whoever_calls_sees_the_credit_that_is_left_at_home_and_in_the_call()
    {
        using var game = Testgame.AtHome();
        game.Pass(5);
        // Without credit the key can still be tapped, but its label has no time in it.
        Assert.Equal((true, ""), (game.CanTap("Video credits"), Main.main_!.view.remVideoTimeTxt.Text));

        Talk(game);
        // Talk gives the credit and lets a few seconds of the call pass, so the clock stands
        // between 29:50 and 29:59. At home the same credit appears in whole minutes, rounded down
        // to 29.
        Assert.Matches("^29:5[0-9]$", game.Find<CallView>().ownVideo.clockText.Text);
        game.Leave();
        game.PassUntil(() => Scenemanager.inLobby && game.CanTap("Video credits 29 minutes"));
    }

    [AvaloniaFact]
    public void Credit_bought_on_the_card_lets_the_player_call_at_once_and_report_whom_they_heard()
    {
        using var game = Testgame.AtHome().AllowDevices();
        game.SitDown();
        Tap(game, "Video call");
        // The tap without credit brought up the card with the offer. After the purchase the call
        // must work at the same board.
        game.Buy("Buy for $2.99").Pass(2);
        // C# evaluates CallResident before the argument of TapSeat, so remotepersonLocalId is read
        // when the call already exists. Splitting the chain must keep this order.
        game.CallResident().TapSeat(game.Call.remotepersonLocalId);
        game.Pass(.5);
        Assert.True(Userstatsingameplay.card.view.threeDots.IsVisible);
    }

    [AvaloniaTheory]
    [InlineData(Shopsection.gems, false)]
    [InlineData(Shopsection.video, true)]
    public void Only_a_purchase_of_call_credit_holds_a_call_up(Shopsection section, bool isHeldUp)
    {
        using var game = Testgame.AtHome().AllowDevices().GiveVideoCredit().SitDown();
        // With 503 as the answer the purchase stays unconfirmed. Credit was given beforehand, so a
        // call that is held up can be blamed on the pending purchase alone.
        game.World.Wire.Answer("/purchases", 503);
        game.AskFor(section);
        game.Click(game.Find<PaymentView>().payKey);
        game.Pass(.5);

        Tap(game, "Video call");

        Assert.Equal(isHeldUp, game.Sees("Video call activation in progress"));
        // The request goes out exactly when the notice does not appear, which rules out both a
        // silent block and a notice without effect.
        Assert.Equal(!isHeldUp, game.World.Wire.Received("requestCall").Any());
    }

    [AvaloniaTheory]
    [InlineData(Language.english)]
    [InlineData(Language.arabic)]
    public void One_sees_oneself_as_in_a_mirror_and_the_other_as_they_are(Language language)
    {
        using var game = Testgame.AtHome();
        var guest = Talk(game);
        Words.showIn(language);
        // Both cameras deliver a picture that is red on its left. Shown as in a mirror the red
        // moves to the right, so the own video expects false and the peer's true, in either
        // language.
        game.Camera.LeftColour = guest.Camera.LeftColour = SKColors.Red;
        guest.Room.IsCameraOn = true;
        game.Pass(1);

        var call = game.Find<CallView>();
        using var frame = game.Window.CaptureRenderedFrame()!;
        // The frame has to stay locked while the local function reads from its address.
        using var pixels = frame.Lock();
        Assert.Equal((false, true), (IsRedOnTheLeft(call.ownVideo), IsRedOnTheLeft(call.peerVideo)));

        bool IsRedOnTheLeft(Control video)
        {
            // Takes the point a quarter in from the left and halfway down, in window coordinates
            // at scale 1, so that one unit is one pixel.
            var at = PixelPoint.FromPoint(video.TranslatePoint(new(video.Width / 4, video.Height / 2), game.Window)!.Value, 1);
            // A pixel has four bytes and the first is taken as red. Rows are stepped by RowBytes,
            // which may be longer than the width times four.
            return Marshal.ReadByte(pixels.Address, at.Y * pixels.RowBytes + at.X * 4) > 200;
        }
    }

    [AvaloniaFact]
    public void The_details_of_the_pictures_show_for_a_while_and_a_call_that_dropped_sends_smaller_ones()
    {
        using var game = Testgame.AtHome();
        var guest = Talk(game);
        // Drops the call once and lets the guest come back, because the smaller picture is
        // expected only after a loss.
        game.Act(guest.Room.Destroy);
        game.Pass(.5);
        game.EnterBoardRoom(guest.Player);
        game.Pass(2);
        Tap(game, "Enlarge the video");
        Tap(game, "Picture details");
        var large = game.Find<Largevideo>();
        // The guest's camera was never turned on, hence no remote video. The invisible mark after
        // "Local:" sets the direction of the text and has to be matched too.
        Assert.Matches("^Local: \u200E160x120 FPS:1[123]\nRemote: no video$", large.uOverlayInfo.Text);
        // The details stay for 8 seconds: Tap has used .8 of them, which leaves 7.2.
        Assert.Equal(7.2, game.PassUntil(() => !large.uVideoOverlay.IsVisible), tolerance: .5);
    }

    [AvaloniaTheory]
    [InlineData(2)]
    [InlineData(4)]
    public void A_stranger_who_knows_the_board_is_refused(int players)
    {
        using var game = Testgame.OnBoard(players: players);
        // The stranger has joined the server but has no seat at this board. Knowing the room is
        // not enough to be let in.
        var stranger = game.EnterBoardRoom(game.World.Join());
        Assert.Equal(VoiceRoomState.Refused, stranger.Room.State);
    }

    [AvaloniaTheory]
    [InlineData(0)]
    [InlineData(2)]
    public void The_small_frames_hide_no_square_and_no_die(int seat)
    {
        using var game = Testgame.AtHome();
        Talk(game, seat: seat);
        var view = game.Find<CallView>();
        var table = game.Table;
        // Positions are measured directly below, so the layout must be up to date first.
        game.Window.UpdateLayout();
        Rect OnTable(Control part) => new(part.TranslatePoint(default, table)!.Value, part.Bounds.Size);

        var board = OnTable(table.board);
        // The squares run in two bands, each three cells wide, that cross in the middle of the
        // board.
        double track = 3 * table.board.Layout.Cell;
        // A game for two uses seats 0 and 2, so their places are kept free along with the two
        // bands. Their pawns are 0 to 3 and 8 to 11, four to a seat.
        Rect[] kept =
        [
            new(board.X, board.Center.Y - track / 2, board.Width, track),
            new(board.Center.X - track / 2, board.Y, track, board.Height),
            OnTable(table.seat(0)),
            OnTable(table.seat(2)),
            .. Enumerable.Range(0, 4).SelectMany(pawn => (Rect[])[OnTable(table.pawn(pawn)), OnTable(table.pawn(8 + pawn))]),
        ];
        // A hidden part would overlap nothing and pass unnoticed, so each one must be visible as
        // well.
        foreach (var part in (Control[])[view.peerVideo, view.ownVideo, view.peerKeys, view.ownKeys])
            Assert.True(part.IsEffectivelyVisible && !kept.Any(OnTable(part).Intersects), $"{part.Name} lies at {OnTable(part)}");
    }

    [AvaloniaFact]
    public void An_enlarged_video_gives_way_to_the_chat_to_Escape_and_to_the_choice_of_a_pawn()
    {
        // Seat 0 is to move and has two pawns in play, so the roll of 3 further down leaves a
        // choice between them.
        using var game = Testgame.OnBoard().CallResident().Arrange(new Rules.Turn(0), [[5, 20]]);
        Tap(game, "Enlarge the video");
        Assert.True(game.CanTap("Shrink the video") && game.Find<Largevideo>().inset.IsVisible);
        Tap(game, "Chat");
        Assert.False(game.Find<CallView>().enlarged.IsVisible);
        // Closes the chat again, so that the next step starts from the plain board.
        Tap(game, "Chat");

        Tap(game, "Enlarge my video");
        game.Press(PhysicalKey.Escape);
        game.PassUntil(() => !game.Sees("Shrink the video"), 1);

        Tap(game, "Enlarge my video");
        game.Roll(3);
        game.PassUntil(() => !game.Sees("Shrink the video"), 3);
    }

    [AvaloniaFact]
    public void The_devices_rest_while_a_page_hides_the_board()
    {
        using var game = Testgame.OnBoard().CallResident();
        // The page lies over the board while the call goes on beneath it. Once it closes, both
        // devices must open again without a key.
        var page = new PanelAnimManager<Kit.Room>(game.Call, Kit.Level.Room, () => new());
        game.Act(page.open);
        game.PassUntil(() => !game.AreDevicesOpen, 1);
        game.Act(page.close);
        game.PassUntil(() => game.Microphone.IsOpen && game.Camera.IsOpen, 1);
    }

    [AvaloniaFact]
    public void Without_devices_the_player_is_told_and_listens_on()
    {
        using var game = Testgame.AtHome();
        // Set before the call starts. A missing device must not stop it from connecting, and the
        // own frame then shows the portrait in place of a picture.
        game.Microphone.State = CaptureState.Missing;
        game.Camera.State = CaptureState.Missing;
        Talk(game);
        Assert.True(game.Sees("No microphone was found.") && game.Speaker.Plays(Other));
        Assert.True(game.Find<CallView>().ownVideo.portrait.IsVisible);

        Tap(game, "Unmute my microphone");
        // The key keeps offering to unmute while there is no microphone, but the wish is
        // remembered: as soon as the device is there it opens without another tap.
        Assert.True(game.CanTap("Unmute my microphone"));
        game.Microphone.State = CaptureState.Open;
        game.PassUntil(() => game.CanTap("Mute my microphone"), 2);
    }

    /// <summary>
    /// Each row is one form of the texts: greeting, mute, unmute and farewell. The digit in them is
    /// the sender's seat, here 0.
    /// </summary>
    [AvaloniaTheory]
    [InlineData(0, "@@0", "_*0", "*_0", "_@Cancelled@_")]
    [InlineData(1, "@#*&0", "@Mute&0", "@UnMute&0", "*&ManuallyCanceled")]
    public void A_conference_gathers_by_itself_and_keeps_its_mutes_through_a_drop(int form, string hello, string off, string on, string bye)
    {
        using var game = Testgame.AtHome();
        // Has to be set before Talk, so that the conference uses this form from its start.
        Device.Preferences.SetInt(Devicesettings.conferenceVideoKey, form);
        var first = Talk(game, players: 3);
        Assert.True(game.Speaker.Plays(Other) && first.Speaker.Plays(Own) && !game.Camera.IsOpen);
        Tap(game, "Mute my microphone");
        Tap(game, "Silence Layla");
        // Both sides are lost, the guest by their room and the player by the wire. Four seconds
        // are left for the player to return.
        game.Act(first.Room.Destroy);
        game.Act(game.World.Wire.Cut);
        game.Pass(4);

        var texts = new List<string>();
        // The guest comes back under the same name of the room, with a new list of texts that
        // holds just what is sent from now on.
        var again = game.EnterVoiceRoom(first.Player, $"conferenceapp/{game.ServerBoard.Id}");
        again.Room.TextReceived += (_, text) => texts.Add(text);
        again.Sing(Other);
        game.Pass(1);
        Assert.False(game.Microphone.IsOpen || game.Speaker.Plays(Other));
        Tap(game, "Unmute my microphone");
        // The server never hears of the leaving, so the farewell can only come through the room.
        game.World.Wire.Drop("leaveBoard");
        game.Leave();
        game.Pass(.5);
        // The player muted before this list began, so the mute text in it shows that the state is
        // told again to whoever joins.
        Assert.Equal([hello, off, on, bye], texts);
    }

    [AvaloniaTheory]
    [InlineData(0)]
    [InlineData(1)]
    public void Who_is_muted_in_a_conference_stays_so_after_a_restart_and_is_heard_at_the_next_board(int form)
    {
        using var game = Testgame.AtHome();
        Device.Preferences.SetInt(Devicesettings.conferenceVideoKey, form);
        Talk(game, players: 3);
        Tap(game, "Mute my microphone");
        game.Kill();
        game.Launch().PassUntil(() => Scenemanager.onBoard && game.CanTap("Unmute my microphone"));
        // Looks at each frame for 6 seconds. A microphone that opened just briefly while joining
        // again would escape a single check at the end.
        for (double seconds = 0; seconds < 6; seconds += game.FrameSeconds)
        {
            game.Pass(game.FrameSeconds);
            Assert.False(game.Microphone.IsOpen);
        }

        game.Leave();
        game.PassUntil(() => Scenemanager.inLobby && game.CanTap("2 Players"));
        Talk(game, players: 3);
        // The mute belongs to the board where it was set. A restart keeps it, and leaving for a
        // new board ends it.
        Assert.True(game.Microphone.IsOpen);
    }

    [AvaloniaFact]
    public void In_a_conference_a_peer_speaks_only_for_the_own_seat()
    {
        using var game = Testgame.AtHome();
        var guest = Talk(game, players: 4);
        var conference = GameLoop.Current.Components.OfType<ConferenceApp1>().Single();
        // Just the last text names seat 2, and seat 2 alone ends up muted. Those that name seat 1,
        // the impossible seat 9 or no seat leave the others as they were.
        foreach (string text in (string[])["@@1", "_*1", "_*9", "_*", "@Mute&2"])
            guest.Room.SendText(text);
        game.Pass(.5);
        Assert.Equal([false, false, true, false], Enumerable.Range(0, 4).Select(conference.hasMicrophoneOff));
    }

    [AvaloniaTheory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_conference_goes_on_at_the_result_until_the_player_goes_home(bool isOverForAll)
    {
        using var game = Testgame.AtHome();
        var guest = Talk(game, players: 4, isTeam: isOverForAll);
        game.Finish();
        // In a team game the result ends the board for all, so this waits until the server has
        // removed it. Otherwise the board must still be there and the condition already holds.
        game.PassUntil(() => game.World.Server.Boards.All.Contains(game.ServerBoard) != isOverForAll);
        game.Pass(90);
        Assert.True(game.Speaker.Plays(Other) && guest.Speaker.Plays(Own));

        // Both sides lose the wire after the result and must find each other again, even when the
        // server no longer has the board.
        game.Act(game.World.Wire.Cut);
        game.Act(guest.Player.Wire.Cut);
        game.Pass(8);
        Assert.True(game.Speaker.Plays(Other) && guest.Speaker.Plays(Own));

        Tap(game, "Mute my microphone");
        Assert.False(game.Microphone.IsOpen || guest.Speaker.Plays(Own));
        Tap(game, "Unmute my microphone");

        game.TapEach("Home");
        game.PassUntil(() => !game.Microphone.IsOpen && !game.Speaker.Plays(Other), 2);
        game.Pass(1);
        // Going home must also end what the guest hears, beyond closing the devices on this side.
        Assert.False(guest.Speaker.Plays(Own));
    }

    [AvaloniaFact]
    public void At_a_board_for_four_a_newcomer_is_asked_and_a_missing_microphone_is_named_beside_its_key()
    {
        using var game = new Testgame { AsksForDevices = true }.Launch().GoHome().SitDown(players: 4);
        game.PassUntil(() => game.Sees("Tap here to talk with the others"));
        game.Microphone.State = CaptureState.Missing;
        Tap(game, "Unmute my microphone");
        Tap(game, "Allow");

        // The permission was given but there is no device, so the key stays on unmute. The notice
        // goes within 8 seconds and comes back when the key is tapped again.
        game.PassUntil(() => game.Sees("No microphone was found."));
        Assert.True(game.CanTap("Unmute my microphone"));
        game.Pass(8);
        Assert.False(game.Sees("No microphone was found."));
        Tap(game, "Unmute my microphone");
        game.PassUntil(() => game.Sees("No microphone was found."));
    }

    [AvaloniaFact]
    public void A_missing_microphone_is_still_named_when_the_panel_closes_in_which_it_was_allowed()
    {
        using var game = new Testgame { AsksForDevices = true }.Launch().GoHome().SitDown(players: 4);
        game.Microphone.State = CaptureState.Missing;
        // The first tap asks and is refused. The second leads to the settings, where the
        // microphone is then allowed.
        foreach (string key in (string[])["Unmute my microphone", "Not now", "Unmute my microphone", "Settings", "Microphone"])
            Tap(game, key);
        // Longer than the 8 seconds in which a notice disappears. It must still be seen after
        // Done, so its time may not run out behind the panel.
        game.Pass(10);

        Tap(game, "Done");
        Assert.True(game.Sees("No microphone was found."));
        game.Pass(8);
        Assert.False(game.Sees("No microphone was found."));
    }

    [AvaloniaFact]
    public void A_conference_is_not_joined_without_the_permission_and_its_key_asks_for_it()
    {
        using var game = new Testgame { AsksForDevices = true }.Launch().GoHome().SitDown(players: 4);
        game.Pass(4);
        // Without the permission not even a ticket is requested. Allowing it from the key then
        // joins with the microphone alone and leaves the camera closed.
        Assert.False(game.AreDevicesOpen || game.World.Wire.RequestsFor("/voice/ticket") > 0);
        Tap(game, "Unmute my microphone");
        Tap(game, "Allow");
        Assert.True(game.Microphone.IsOpen && !game.Camera.IsOpen && game.CanTap("Mute my microphone"));
    }

    /// <summary>
    /// Taps a key and lets .8 seconds pass for its effect. Tests that measure time have to count
    /// these in or call game.Tap, which leaves the waiting to them.
    /// </summary>
    static void Tap(Testgame game, string name)
    {
        game.Tap(name);
        game.Pass(.8);
    }

    /// <summary>Three seconds into a call or a conference with another person. Each has a tone in front of the microphone.</summary>
    static VoiceGuest Talk(Testgame game, int players = 2, int seat = 0, bool isTeam = false)
    {
        var other = game.AllowDevices().GiveVideoCredit().SitDownWithPerson(players, seat, isTeam);
        game.Microphone.Hertz = Own;
        // More than two players are joined in a conference without a key.
        if (players == 2)
            Tap(game, "Video call");
        // The other has to enter the room for the voices to connect. The wait of 2.5 seconds then
        // adds to the .8 that Tap took at two seats.
        var guest = game.EnterBoardRoom(other);
        guest.Sing(Other);
        game.Pass(2.5);
        return guest;
    }
}
