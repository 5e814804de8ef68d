namespace Engine;

// What the player hears. Nobody else learns of it, and it holds when a peer leaves and comes back.
public sealed partial class VoiceRoom : ISoundStream
{
    readonly Dictionary<string, float> _volumes = [];

    /// <summary>Of all voices together, from 0 to 1.</summary>
    public float Volume
    {
        get;
        set
        {
            field = Math.Clamp(value, 0, 1);
            ApplyVolumes();
        }
    } = 1;

    public float VolumeOf(string peerId) => _volumes.GetValueOrDefault(peerId, 1);

    /// <summary>0 silences the peer, 1 is the usual.</summary>
    public void SetVolume(string peerId, float volume)
    {
        _volumes[peerId] = Math.Clamp(volume, 0, 1);
        ApplyVolumes();
    }

    void ISoundStream.AddTo(Span<float> block)
    {
        foreach (var peer in _peers)
            peer.Voice.AddTo(block);
    }

    void ApplyVolumes()
    {
        foreach (var peer in _peers)
            peer.Voice.Volume = Volume * VolumeOf(peer.Id);
    }
}
