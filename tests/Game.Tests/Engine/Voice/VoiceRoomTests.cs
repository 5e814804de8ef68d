/*
 * Runs whole voice rooms between several test players and a server inside one test game, with
 * made-up microphones, speakers, cameras and lines. Players sing pure tones, and the tests look
 * for each tone in what the others' speakers play, which tells who is heard, how loud and how
 * late. OfferRoom makes the room known to the server, and Enter brings in a new player and returns
 * once it is connected. Time moves only through the game's Pass and PassUntil, so the tests must
 * let some go by before they look at an effect.
 */
using System.Runtime.InteropServices;
using Avalonia.Media.Imaging;
using Server;
using SkiaSharp;

namespace Game.Tests;

public sealed class VoiceRoomTests : IDisposable
{
    /// <summary>
    /// Two different tones let a test tell in a speaker's mixture who is being heard.
    /// </summary>
    const double Low = 400;
    const double High = 1000;
    const double Moment = .6;

    readonly Testgame _game = Testgame.Launched();
    /// <summary>
    /// Set by OfferRoom in the constructor, and again after a restart of the server.
    /// </summary>
    RelayRoom _room = null!;

    public VoiceRoomTests() => OfferRoom();

    public void Dispose() => _game.Dispose();

    [AvaloniaFact]
    public void Each_hears_the_others_tone_and_never_their_own()
    {
        var ann = Enter();
        var bob = Enter();
        var listener = Enter();
        // Entering alone opens no microphone.
        Assert.False(ann.Microphone.IsOpen);

        ann.Sing(Low);
        bob.Sing(High);
        _game.Pass(Moment);

        // The tone has to arrive at about .3, give or take a fifth.
        Assert.InRange(bob.Speaker.AmplitudeOf(Low), .24, .36);
        Assert.InRange(ann.Speaker.AmplitudeOf(High), .24, .36);
        Assert.False(ann.Speaker.Plays(Low));
        Assert.True(listener.Speaker.Plays(Low) && listener.Speaker.Plays(High));
        Assert.True(ann.Room.IsSpeaking && bob.Room.Peer(ann.Id)!.IsSpeaking);
        Assert.False(ann.Room.Peer(listener.Id)!.IsSpeaking);

        // The microphone stays on but gives silence, so the levels must fall to exactly 0 and not
        // keep their last value.
        ann.Microphone.Hertz = 0;
        _game.Pass(Moment);
        Assert.Equal(0, ann.Room.OwnLevel);
        Assert.Equal(0, bob.Room.Peer(ann.Id)!.Level);
    }

    [AvaloniaTheory]
    [InlineData("mutes", false)]
    [InlineData("leaves", false)]
    [InlineData("is thrown out", false)]
    [InlineData("finds the room closed", false)]
    [InlineData("is silenced", true)]
    [InlineData("is silenced with all", true)]
    [InlineData("loses the seat", true)]
    public void Nothing_is_heard_of_one_who(string fate, bool staysOpen)
    {
        var ann = Enter();
        var bob = Enter();
        ann.Sing(Low);
        _game.PassUntil(() => bob.Speaker.Plays(Low), Moment);

        Action happen = fate switch
        {
            "mutes" => () => ann.Room.IsMicrophoneOn = false,
            "leaves" => ann.Room.Destroy,
            "is thrown out" => () => _room.ThrowOut(ann.Id),
            "finds the room closed" => _room.Close,
            "is silenced" => () => bob.Room.SetVolume(ann.Id, 0),
            "is silenced with all" => () => bob.Room.Volume = 0,
            _ => () => _room.LetSpeak([bob.Id]),
        };
        happen();
        _game.Pass(Moment);
        Assert.Equal(0, bob.Speaker.Peak);
        // After the first silence three more seconds go by, in case a reconnection or late sound
        // brings the voice back.
        _game.Pass(3);
        Assert.Equal(0, bob.Speaker.Peak);
        Assert.Equal(staysOpen, ann.Microphone.IsOpen);
    }

    [AvaloniaFact]
    public void A_refused_player_opens_no_device_and_one_without_a_microphone_listens()
    {
        // OfferRoom knows only the id "room"; for "another" it gives null, which is a refusal.
        var stranger = _game.EnterVoiceRoom(_game.World.Join(), "test/another");
        stranger.Sing(Low);
        stranger.Room.IsCameraOn = true;
        // Microphone and camera are already wanted, but the server hasn't answered yet, so nothing
        // may open at this point either.
        Assert.False(stranger.Microphone.IsOpen);
        _game.PassUntil(() => stranger.Room.State == VoiceRoomState.Refused);
        Assert.False(stranger.Microphone.IsOpen || stranger.Camera.IsOpen);

        var ann = Enter();
        // Missing has to be set before Sing, so that the attempt to open the microphone meets it.
        ann.Microphone.State = CaptureState.Missing;
        ann.Sing(Low);
        Enter().Sing(High);
        _game.PassUntil(() => ann.Speaker.Plays(High), Moment);
        Assert.Equal(CaptureState.Missing, ann.Room.MicrophoneState);
    }

    [AvaloniaTheory]
    [InlineData("voice", .06, false, false)]
    [InlineData("voice", .06, true, true)]
    [InlineData("voice", .2, false, true)]
    [InlineData("game", .06, false, false)]
    public void What_could_be_the_loudspeakers_echo_is_not_sent_back(string played, double amplitude, bool usesHeadphones, bool isHeard)
    {
        var ann = Enter();
        var bob = Enter();
        var dice = new Clatter();
        // Added in every case, but at level 0 it is silent and changes nothing.
        bob.Speaker.Add(dice);
        if (played == "voice")
            ann.Sing(Low);
        else
            dice.Level = .3f;
        _game.Pass(Moment);

        bob.Room.UsesHeadphones = usesHeadphones;
        bob.Microphone.Amplitude = amplitude;
        bob.Sing(High);
        _game.Pass(Moment);
        Assert.Equal(isHeard, ann.Speaker.Plays(High));

        ann.Microphone.Hertz = 0;
        dice.Level = 0;
        // As soon as bob's speaker is quiet, even the weak tone has to get through, so the holding
        // back is not lasting.
        _game.PassUntil(() => ann.Speaker.Plays(High), 1.5);
    }

    [AvaloniaTheory]
    [InlineData("cut")]
    [InlineData("black hole")]
    [InlineData("restart")]
    public void A_lost_connection_comes_back_with_microphone_and_volumes_as_they_were(string mishap)
    {
        var ann = Enter();
        var bob = Enter();
        List<string> news = [];
        ann.Room.StateChanged += state => news.Add($"{state}");
        ann.Room.PeerLeft += _ => news.Add("left");
        // Bob is singing too, so complete silence at ann's speaker in the end proves that this
        // volume survived the reconnection.
        ann.Room.SetVolume(bob.Id, 0);
        ann.Sing(Low);
        bob.Sing(High);

        ann.Player.Wire.IsOffline = mishap == "cut";
        ann.Player.Wire.IsBlackHole = mishap == "black hole";
        if (mishap == "restart")
        {
            _game.World.Restart();
            // The restarted server knows no room yet. Without a new offer, both players would be
            // refused instead of coming back.
            OfferRoom();
        }

        _game.PassUntil(() => ann.Room.State == VoiceRoomState.Reconnecting && bob.Room.Peers.Count == 0, 10);
        // While the connection is lost a text is turned down at once and not kept for later.
        Assert.False(ann.Room.SendText("lost"));
        ann.Player.Wire.Mend();
        _game.PassUntil(() => ann.Room.Peers.Count == 1 && bob.Room.Peers.Count == 1, 12);
        _game.Pass(Moment);

        // The whole list is compared, so a second loss or a flickering state on the way would fail
        // as well.
        Assert.Equal(["Reconnecting", "left", "Connected"], news);
        Assert.True(bob.Speaker.Plays(Low));
        Assert.Equal(0, ann.Speaker.Peak);
    }

    [AvaloniaFact]
    public void Maintenance_empties_the_room_until_it_is_over()
    {
        var ann = Enter();
        // Maintenance has to begin before everybody is dropped, or ann could reconnect at once.
        _game.World.Server.Commands.BeginMaintenance();
        _game.World.Server.Voice.DropAll();
        // Five seconds give her time to try again. She must still be outside and keep trying, not
        // count as refused.
        _game.Pass(5);
        Assert.Empty(_room.People);
        Assert.Equal(VoiceRoomState.Reconnecting, ann.Room.State);

        _game.World.Server.Commands.EndMaintenance();
        _game.PassUntil(() => ann.Room.State == VoiceRoomState.Connected, 3);
    }

    [AvaloniaFact]
    public void Texts_reach_the_others_and_the_feature_and_the_last_one_arrives_before_the_leaving()
    {
        var ann = Enter();
        var bob = Enter();
        List<string> news = [];
        List<string> toFeature = [];
        // Nobody may speak in this room, yet texts still have to get through.
        _room.LetSpeak([]);
        _room.TextSent += (sender, text) => toFeature.Add($"{sender.Id}: {text}");
        ann.Room.TextReceived += (_, _) => news.Add("own text");
        bob.Room.TextReceived += (peer, text) => news.Add($"{peer.Id}: {text}");
        bob.Room.PeerLeft += peer => news.Add($"{peer.Id} left");

        // One character more than allowed is refused as a whole. No shortened version may arrive,
        // since the news below holds a single text.
        Assert.False(ann.Room.SendText(new('x', VoiceFrame.LargestText + 1)));
        Assert.True(ann.Room.SendText("مع السلامة"));
        // Leaves in the same frame in which the text was sent. The text must still go out, and
        // before the news of leaving.
        ann.Room.Destroy();
        _game.Pass(Moment);

        Assert.Equal([$"{ann.Id}: مع السلامة", $"{ann.Id} left"], news);
        Assert.Equal(news[..1], toFeature);
    }

    [AvaloniaFact]
    public void The_others_see_twelve_pictures_a_second_until_the_camera_is_switched_off()
    {
        var ann = Enter();
        var picture = Enter().Room.Peer(ann.Id)!.Picture;
        var image = new LivePictureView { Picture = picture };
        ann.Camera.Colour = SKColors.Red;
        ann.Room.IsCameraOn = true;
        _game.Pass(5);

        // Twelve a second for five seconds make 60; two may be missing from the start.
        Assert.InRange(picture.Count, 58, 60);
        Assert.True(picture.IsLive && ann.Room.OwnPicture.IsLive);
        // The limits leave room for small shifts of colour between camera and screen.
        Assert.True(CornerOf((WriteableBitmap)image.Source!) is { Red: > 230, Green: < 30, Blue: < 30 });

        ann.Room.IsCameraOn = false;
        Assert.False(ann.Camera.IsOpen);
        // Only ann's camera is closed at once. The other side notices a little later that no
        // pictures come, and is given three seconds.
        _game.PassUntil(() => !picture.IsLive, 3);
        ann.Room.Destroy();
        _game.PassUntil(() => image.Source is null, Moment);
    }

    [AvaloniaTheory]
    [InlineData(null, null, 12, .15)]
    [InlineData(500_000, null, 6, .3)]
    [InlineData(null, 500_000, 6, .3)]
    public void On_a_slow_line_pictures_give_way_and_the_voice_stays_prompt(int? upward, int? downward, int leastPictures, double mostDelay)
    {
        const int seconds = 10;
        // Frames of 4 ms let delays of .15 s be measured finely enough.
        _game.FrameSeconds = .004;
        var ann = Enter(upward);
        var bob = Enter(downward);
        ann.Room.IsCameraOn = true;
        ann.Sing(Low);
        _game.Pass(seconds);

        int pictures = bob.Room.Peer(ann.Id)!.Picture.Count;
        // A free line must bring 119 to 120 pictures in ten seconds, a slow one 59 to 100. The
        // upper limit proves that pictures were in fact left out there.
        Assert.InRange(pictures, leastPictures * seconds - 1, (upward ?? downward) is null ? 12 * seconds : 10 * seconds);
        // Looking ten times, a tenth of a second apart, finds gaps in the voice that a single look
        // could miss.
        for (int tenth = 0; tenth < 10; tenth++)
        {
            _game.Pass(.1);
            Assert.InRange(bob.Speaker.AmplitudeOf(Low), .24, .36);
        }

        // The change of tone is a time mark: how long the new one takes to be heard is the delay
        // of the voice.
        ann.Microphone.Hertz = High;
        _game.PassUntil(() => bob.Speaker.Plays(High), mostDelay);
    }

    [AvaloniaFact]
    public void After_a_packet_that_came_late_the_voice_catches_up_again()
    {
        _game.FrameSeconds = .004;
        var ann = Enter(bitsASecond: 80_000);
        var bob = Enter();
        ann.Sing(Low);
        _game.Pass(1);

        // On this line the voice waits behind it.
        Assert.True(ann.Room.SendText(new('x', VoiceFrame.LargestText)));
        // The five seconds are for working off the delay that the long text caused. The new tone
        // must then be heard within .28 s, so the lag may not stay for good.
        _game.Pass(5);
        Assert.True(bob.Speaker.Plays(Low));

        ann.Microphone.Hertz = High;
        _game.PassUntil(() => bob.Speaker.Plays(High), .28);
    }

    [AvaloniaFact]
    public void A_resident_hums_and_writes_only_while_a_person_listens()
    {
        var account = _game.World.Server.Residents.All[0];
        var resident = _room.AddResident(account);
        resident.IsHumming = true;
        // The resident is told to hum, but the room is empty of people.
        Assert.False(resident.IsHeard);

        var ann = Enter();
        string? written = null;
        ann.Room.TextReceived += (peer, text) => written = $"{peer.Id}: {text}";
        resident.SendText("hello");
        _game.PassUntil(() => ann.Speaker.Peak > .08 && ann.Room.Peer(account.Id)!.IsSpeaking, 1);
        // The hum has to pause within five seconds and come back within two, so it is neither a
        // steady tone nor a single one.
        _game.PassUntil(() => ann.Speaker.Peak == 0, 5);
        _game.PassUntil(() => ann.Speaker.Peak > .08, 2);
        Assert.Equal($"{account.Id}: hello", written);

        ann.Room.Destroy();
        _game.PassUntil(() => !resident.IsHeard, Moment);
        var bob = Enter();
        // Bob is there to see it: disposing must take the resident out of the room, and then it is
        // no longer heard although a person listens.
        resident.Dispose();
        _game.PassUntil(() => bob.Room.Peers.Count == 0, Moment);
        Assert.False(resident.IsHeard);
    }

    [AvaloniaFact]
    public void The_viewfinder_takes_a_photo_and_holds_the_camera_only_while_it_lives()
    {
        var viewfinder = GameLoop.Add(new Viewfinder());
        // No picture has come from the camera yet, so there is no photo to give.
        Assert.Null(viewfinder.TakePhoto());
        _game.PassUntil(() => viewfinder.Picture.IsLive, Moment);
        using var photo = SKBitmap.Decode(viewfinder.TakePhoto());
        Assert.Equal((640, 480), (photo.Width, photo.Height));

        _game.Camera.State = CaptureState.Missing;
        // A picture was there a moment ago, but with the camera missing an old one may not be
        // passed off as a new photo.
        Assert.Null(viewfinder.TakePhoto());
        viewfinder.Destroy();
        Assert.False(_game.Camera.IsOpen);
    }

    static SKColor CornerOf(WriteableBitmap bitmap)
    {
        using var pixels = bitmap.Lock();
        // Reads the first pixel as one number. On a little-endian machine the bytes blue, green,
        // red, alpha become the order that SKColor expects: 0, 0, 255, 255 gives 0xFFFF0000, pure
        // red. The address is valid only while the bitmap is locked.
        return new((uint)Marshal.ReadInt32(pixels.Address));
    }

    void OfferRoom()
    {
        _room = _game.World.Server.Voice.NewRoom();
        // The function reads the field at each call and doesn't hold on to the room of this
        // moment.
        _game.World.Server.Voice.Offer("test", (_, id) => id == "room" ? _room : null);
    }

    VoiceGuest Enter(int? bitsASecond = null)
    {
        var guest = _game.EnterVoiceRoom(_game.World.Join(), "test/room", bitsASecond);
        _game.PassUntil(() => guest.Room.State == VoiceRoomState.Connected, 1);
        // Being connected is only the newcomer's own view. The extra tenth of a second lets the
        // others hear of it, since tests ask them for this peer right away.
        _game.Pass(.1);
        return guest;
    }

    /// <summary>What the game itself plays.</summary>
    sealed class Clatter : ISoundStream
    {
        public float Level { get; set; }

        public void AddTo(Span<float> block)
        {
            // Adds to what is already in the block, so voices mixed in before are kept. A constant
            // value has no pitch and can't be taken for one of the tones.
            foreach (ref float sample in block)
                sample += Level;
        }
    }
}
