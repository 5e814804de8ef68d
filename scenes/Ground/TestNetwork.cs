namespace Scenes;

/// <summary>The machine's word on its network, given by the test. It is only a word: the wire carries on as it was.</summary>
public sealed class TestNetwork : INetwork
{
    Action<bool>? _tell;

    public bool IsAvailable
    {
        get;
        set
        {
            field = value;
            _tell?.Invoke(value);
        }
    } = true;

    public Action Watch(Action<bool> tell)
    {
        _tell = tell;
        tell(IsAvailable);
        return () => _tell = null;
    }
}
