using Avalonia.Input;

namespace Engine;

/// <summary>
/// Says by itself what a blind player has to hear. A screen reader says all that it is given, one after the other, so each sentence
/// waits until the ones before should be over, and what has become old by then is never said.
/// </summary>
public sealed class Announcer(IScreenReader reader) : Component
{
    const double SecondsForSentence = .3;
    const double SecondsForLetter = .055;

    readonly List<(string Text, object? Subject)> _waiting = [];
    Routine? _speaking;

    /// <param name="subject">A newer sentence on the same subject takes the place of one that still waits.</param>
    public void Say(string text, object? subject = null)
    {
        _waiting.RemoveAll(sentence => subject is not null && sentence.Subject == subject);
        _waiting.Add((text, subject));
        if (_speaking is not { IsRunning: true })
            _speaking = Run(Speak);
    }

    /// <summary>The player has to act. What still waits is said before it, but for what a newer sentence could have replaced.</summary>
    public void SayAtOnce(string text)
    {
        var unsaid = _waiting.Where(sentence => sentence.Subject is null).Select(sentence => sentence.Text);
        string all = string.Join(". ", [.. unsaid, text]);
        _waiting.Clear();
        _speaking?.Stop();
        _waiting.Add((all, null));
        _speaking = Run(Speak);
    }

    /// <summary>True if the key is meant for the screen reader, and not for the game.</summary>
    public bool Takes(KeyEventArgs key) => reader.Takes(key);

    async Task Speak()
    {
        while (_waiting.Count > 0)
        {
            string text = _waiting[0].Text;
            _waiting.RemoveAt(0);
            reader.Say(text);
            await Seconds(SecondsForSentence + text.Length * SecondsForLetter);
        }
    }
}
