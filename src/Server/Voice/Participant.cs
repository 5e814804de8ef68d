using Wire;

namespace Server;

/// <summary>Somebody in a <see cref="RelayRoom"/>: a person's connection or a resident's voice.</summary>
public abstract class Participant(Account account, RelayRoom room)
{
    volatile bool _maySpeak;

    public Account Account => account;

    internal RelayRoom Room => room;

    internal ushort Number { get; set; }

    internal VoiceFrame Introduction => VoiceFrame.WithText(VoiceFrameKind.Joined, account.Id, Number);

    private protected bool MaySpeak => _maySpeak;

    /// <summary>Somebody has come or gone, or the speakers have changed.</summary>
    internal virtual void Refresh(bool maySpeak) => _maySpeak = maySpeak;
}
