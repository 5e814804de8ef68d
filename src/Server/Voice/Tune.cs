using Wire;

namespace Server;

/// <summary>
/// A tune that begins anew when it is over: a frame for every 20 ms, and null in the pauses. It is sung only as far as somebody hears it,
/// since a whole one takes a processor for most of a second. For any thread.
/// </summary>
public sealed class Tune(IEnumerable<VoiceFrame?> song)
{
    readonly List<VoiceFrame?> _sung = [];
    readonly IEnumerator<VoiceFrame?> _rest = song.GetEnumerator();
    bool _isWhole;

    public VoiceFrame? this[int packet]
    {
        get
        {
            lock (_sung)
            {
                while (_sung.Count <= packet && !_isWhole)
                    SingOn();
                return _sung[packet % _sung.Count];
            }
        }
    }

    void SingOn()
    {
        _isWhole = !_rest.MoveNext();
        if (!_isWhole)
            _sung.Add(_rest.Current);
    }
}
