namespace Engine;

/// <summary>Somebody else in a <see cref="VoiceRoom"/>. One who comes back after a lost connection is a new object.</summary>
public sealed class VoicePeer
{
    internal VoicePeer(string id, TimeProvider time)
    {
        Id = id;
        Voice = new(time);
    }

    /// <summary>The account's id, as the server vouches for it.</summary>
    public string Id { get; }

    /// <summary>About .05 to .3 in speech, exactly 0 in a pause. It goes on while the peer is silenced here.</summary>
    public float Level => Voice.Level;

    public bool IsSpeaking => Level > Loudness.OfFaintestSpeech;

    public LivePicture Picture { get; } = new();

    internal IncomingVoice Voice { get; }
}
