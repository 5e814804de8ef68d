using Wire;

namespace Engine;

// What the player sends. A device is open only while it is switched on and the server has let the player in.
public sealed partial class VoiceRoom
{
    ICapture? _microphone;
    ICapture? _camera;
    OutgoingVoice? _ownVoice;

    /// <summary>Off at first. Muting closes the device, so nothing leaves the machine.</summary>
    public bool IsMicrophoneOn
    {
        get;
        set
        {
            field = value;
            OpenOrCloseDevices();
        }
    }

    public bool IsCameraOn
    {
        get;
        set
        {
            field = value;
            OpenOrCloseDevices();
        }
    }

    /// <summary>An open camera starts anew when it changes.</summary>
    public CameraFormat PictureFormat
    {
        get;
        set
        {
            if (field != value)
                Close(ref _camera);
            field = value;
            OpenOrCloseDevices();
        }
    } = CameraFormat.Call;

    /// <summary>With headphones there is no echo to hold back, so even a soft word gets through while another speaks.</summary>
    public bool UsesHeadphones { get; set; }

    public CaptureState MicrophoneState => _microphone?.State ?? CaptureState.Closed;

    /// <summary>Of what the others get to hear, measured like <see cref="VoicePeer.Level"/>.</summary>
    public float OwnLevel => MicrophoneState == CaptureState.Open ? _ownVoice!.Level : 0;

    public bool IsSpeaking => OwnLevel > Loudness.OfFaintestSpeech;

    public LivePicture OwnPicture { get; } = new() { IsMirrored = true };

    static void Close(ref ICapture? device)
    {
        device?.Dispose();
        device = null;
    }

    void OpenOrCloseDevices()
    {
        bool isInside = State is VoiceRoomState.Connected or VoiceRoomState.Reconnecting;
        if (isInside && IsMicrophoneOn)
            _microphone ??= OpenMicrophone();
        else
            Close(ref _microphone);

        if (isInside && IsCameraOn)
        {
            _camera ??= Devices.Camera.Open(PictureFormat, SendPicture);
        }
        else
        {
            Close(ref _camera);
            OwnPicture.Clear();
        }
    }

    ICapture OpenMicrophone()
    {
        _ownVoice = new(Loop.Time, () => UsesHeadphones ? 0 : Devices.Speaker.Level, Send);
        return Devices.Microphone.Open(_ownVoice.Hear);
    }

    void SendPicture(byte[] jpeg)
    {
        var frame = new VoiceFrame(VoiceFrameKind.Picture, jpeg);
        if (!frame.IsTooLarge)
            Send(frame);
        OwnPicture.Put(jpeg);
    }
}
