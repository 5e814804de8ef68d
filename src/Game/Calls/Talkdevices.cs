namespace Game;

/// <summary>
/// May this machine hear and see the player? The one answer for calls, conferences, club rooms and photos. Whoever uses a device asks
/// in each frame, so nothing that ends the player's time here can leave one open.
/// </summary>
public static class Talkdevices
{
    /// <summary>The player is signed in here and nowhere else, and the server can be reached. Otherwise no talk goes on.</summary>
    public static bool mayTalk =>
        !connection.isSignedInElsewhere && !tracker.dontMakeConection && Checkinternetconnectivity.instance.isInternetActive;

    /// <summary>And the keys that close the devices can be reached.</summary>
    public static bool mayOpen => mayTalk && !Adstep.isOnScreen && !ErrorFromServer.errorFromServer.holdsPlayer;

    /// <summary>The one place that opens microphone and camera for a talk.</summary>
    public static void use(VoiceRoom room, bool microphone, bool camera = false)
    {
        room.IsMicrophoneOn = mayOpen && microphone && Devicesettings.allowsMicrophone;
        room.IsCameraOn = mayOpen && camera && Devicesettings.allowsCamera;
        room.UsesHeadphones = Devicesettings.usesHeadphones;
    }

    /// <summary>The sentence for a microphone that does not work. Listening goes on.</summary>
    public static string? troubleOf(VoiceRoom? room) => room?.MicrophoneState switch
    {
        CaptureState.Missing => "No microphone was found.",
        CaptureState.Muted => "The microphone is muted on this computer.",
        CaptureState.Blocked => "The microphone is in use or not allowed.",
        _ => null,
    };
}
