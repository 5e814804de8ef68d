namespace Scenes;

public sealed partial class Testgame
{
    public NotingSpeaker Speaker => field ??= new(Time);

    public NotingReader ScreenReader { get; } = new();

    public TestMicrophone Microphone => field ??= new(Time);

    public TestCamera Camera => field ??= new(Time);

    /// <summary>Puts a scripted player into a voice room, with devices of their own and over their own wire.</summary>
    /// <param name="bitsASecond">What their line carries each way; without it there is no limit.</param>
    public VoiceGuest EnterVoiceRoom(ScriptedPlayer player, string room, int? bitsASecond = null)
    {
        using var scope = new ContextScope(_thread);
        var speaker = new NotingSpeaker(Time);
        var microphone = new TestMicrophone(Time);
        var camera = new TestCamera(Time);
        var web = new Web(GameLoop.Current, player.Wire.Http, async (address, stop) =>
        {
            var socket = await player.Wire.Dial(address, stop);
            return bitsASecond is { } limit ? new SlowSocket(socket, limit, Time) : socket;
        });
        var address = new VoiceAddress(World.Address.ToString, () => player.Token, room);
        var voiceRoom = GameLoop.AddForRun(new VoiceRoom(address) { Devices = new(web, speaker, microphone, camera) });
        return new(player, voiceRoom, speaker, microphone, camera);
    }
}

/// <summary>Another player's machine in a call or a voice room.</summary>
public sealed record VoiceGuest(ScriptedPlayer Player, VoiceRoom Room, NotingSpeaker Speaker, TestMicrophone Microphone, TestCamera Camera)
{
    public string Id => Player.Id;

    /// <summary>Switches the microphone on, with this tone in front of it.</summary>
    public void Sing(double hertz)
    {
        Microphone.Hertz = hertz;
        Room.IsMicrophoneOn = true;
    }
}
