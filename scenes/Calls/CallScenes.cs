using Rules;

namespace Scenes;

static class CallScenes
{
    [Scene("call-1-permission")]
    static void Permission(Testgame game)
    {
        Sit(game);
        // Without a stored answer the player counts as not yet asked. Question builds on this,
        // while Refused leaves the answer as it is.
        Device.Preferences.Delete(Devicesettings.answerKey);
        game.Pass(.6);
    }

    [Scene("call-1-question")]
    static void Question(Testgame game)
    {
        Permission(game);
        Tap(game, "Video call");
    }

    [Scene("call-1-refused")]
    static void Refused(Testgame game) => Tap(Sit(game), "Video call");

    [Scene("call-1-settings")]
    static void Settings(Testgame game) => Tap(Tap(Sit(game), "Video call"), "Settings");

    /// <summary>
    /// Differs from Refused just by AllowDevices, which has to come before the tap.
    /// </summary>
    [Scene("call-2-calling")]
    static void Calling(Testgame game) => Tap(Sit(game).AllowDevices(), "Video call");

    [Scene("call-2-invited")]
    static void Invited(Testgame game) => Sit(game).Hear("callRequested", """{"callerLocationId":2}""").Pass(.6);

    [Scene("call-2-declined")]
    static void Declined(Testgame game)
    {
        Calling(game);
        game.Hear("callRejected", """{"receiverLocationId":2}""").Pass(.6);
    }

    [Scene("call-3-talking")]
    static void Talking(Testgame game)
    {
        game.Camera.State = CaptureState.Missing;
        Tap(Sit(game).CallResident(), "Mute my microphone");
        // There is a peer once the call stands, so CallResident must come first. The wait ends
        // when the other side is heard speaking.
        game.PassUntil(() => game.Call.peer!.IsSpeaking);
    }

    [Scene("call-3-no-microphone")]
    static void NoMicrophone(Testgame game)
    {
        game.Microphone.State = CaptureState.Missing;
        Sit(game).CallResident();
    }

    [Scene("call-3-enlarged")]
    static void Enlarged(Testgame game)
    {
        Talking(game);
        Tap(game, "Enlarge the video");
    }

    [Scene("call-3-details")]
    static void Details(Testgame game) => Tap(Tap(Sit(game).CallResident(), "Enlarge the video"), "Picture details");

    [Scene("call-3-dropped")]
    static void Dropped(Testgame game)
    {
        game.Camera.State = CaptureState.Missing;
        var other = game.GoHome().AllowDevices().GiveVideoCredit().SitDownWithPerson(seat: 2);
        Tap(game, "Video call");
        var guest = game.EnterBoardRoom(other);
        game.Pass(2.5);
        // The guest's room is destroyed without a goodbye, after 2.5 seconds of talk, and the last
        // second shows how the player's side takes it.
        game.Act(guest.Room.Destroy);
        game.Pass(1);
    }

    [Scene("call-4-conference")]
    static void Conference(Testgame game)
    {
        game.Microphone.Hertz = 400;
        game.GoHome().AllowDevices().SitDown(players: 4).Pass(4);
        // The label contains the name of whoever sits at seat 3, so it is put together from the
        // board and the same words that the key uses.
        game.Tap(Words.of("Silence {0}", State.board.playerAt(3)!.name));
        game.Pass(.5);
    }

    [Scene("call-4-prompt")]
    static void Prompt(Testgame game)
    {
        game.GoHome().SitDown(players: 4, seat: 1);
        Device.Preferences.Delete(Devicesettings.answerKey);
        game.PassUntil(() => game.Sees("Tap here to talk with the others"));
        game.Pass(.5);
    }

    [Scene("call-4-no-microphone")]
    static void ConferenceWithoutMicrophone(Testgame game)
    {
        game.Microphone.State = CaptureState.Missing;
        game.GoHome().AllowDevices().SitDown(players: 4).Pass(4);
    }

    [Scene("call-4-result")]
    static void EarlyResult(Testgame game)
    {
        game.GoHome().AllowDevices().SitDown(players: 4).Pass(4);
        game.Finish().Pass(3);
    }

    [Scene("call-4-conference-video")]
    static void ConferenceWithVideo(Testgame game)
    {
        game.GoHome().AllowDevices();
        // Stored before the player sits down, so that the conference begins with video possible.
        Device.Preferences.SetInt(Devicesettings.conferenceVideoKey, 1);
        game.SitDown(players: 4, isTeam: true).Pass(2);
        Tap(game, "Switch my camera on");
    }

    /// <summary>
    /// Rows 1 and 3 are empty because the two players sit at 0 and 2.
    /// </summary>
    static Testgame Sit(Testgame game) => game.GoHome().GiveVideoCredit().SitDown().Arrange(new Turn(0), [[5, 20, 57], [], [30, 41], []]);

    /// <summary>
    /// Returns the game so that taps can be nested. They run from the inside out: in Settings,
    /// Video call is tapped first and Settings .7 seconds later.
    /// </summary>
    static Testgame Tap(Testgame game, string name)
    {
        game.Tap(name);
        game.Pass(.7);
        return game;
    }
}
