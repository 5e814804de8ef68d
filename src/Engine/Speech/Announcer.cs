using Avalonia.Input;

namespace Engine;

/// <summary>How much a sentence matters. What matters more is said first.</summary>
public enum Weight
{
    /// <summary>What comes up on the page, or somebody says.</summary>
    Talk,

    /// <summary>How the game goes on.</summary>
    News,

    /// <summary>The player has to act, or has come to another page: whatever the screen reader is reading is cut off.</summary>
    Call,
}

/// <summary>
/// Says by itself what a blind player has to hear. A screen reader says all that it is given, one after the other, so each sentence
/// waits here until the ones before should be over, and what has become old by then is never said.
/// </summary>
public sealed class Announcer(IScreenReader reader) : Component
{
    const double SecondsForSentence = .6;
    const double SecondsForLetter = .06;

    /// <summary>What is over this soon is not cut off: as long as it takes to say who rolled what.</summary>
    const double Patience = 2.5;

    /// <summary>A reader falls silent at a key, and says first where that has led.</summary>
    const double SecondsAfterKey = .5;

    readonly List<Sentence> _waiting = [];
    Routine? _speaking;

    /// <summary>When the reader should have said all that it was given.</summary>
    DateTimeOffset _end;

    /// <summary>Was given to the reader, and nothing after it.</summary>
    Sentence? _last;

    double SecondsLeft => Math.Max(0, (_end - GameLoop.Now).TotalSeconds);

    bool IsNextDue => SecondsLeft == 0 || _waiting is [{ Weight: Weight.Call }, ..];

    /// <param name="subject">A newer sentence on the same subject takes the place of one that still waits.</param>
    public void Say(string text, object? subject = null, Weight weight = Weight.Talk)
    {
        var sentence = new Sentence(text, subject, weight);
        _waiting.RemoveAll(sentence.Replaces);
        Queue(sentence);
        if (_speaking is not { IsRunning: true })
            _speaking = Run(Speak);
    }

    /// <summary>What still waits to be said on this subject is no longer so.</summary>
    public void Forget(object subject) => _waiting.RemoveAll(sentence => sentence.Subject == subject);

    /// <summary>The game whose news still wait to be said is over.</summary>
    public void ForgetNews() => _waiting.RemoveAll(sentence => sentence.Weight == Weight.News);

    /// <summary>The reader has found this on the page, and reads it out by itself.</summary>
    public void NoteReading(string text)
    {
        _end = GameLoop.Now.AddSeconds(SecondsLeft + SecondsForSentence + text.Length * SecondsForLetter);
        _last = null;
    }

    /// <summary>True if the key is meant for the screen reader, and not for the game.</summary>
    public bool Takes(KeyEventArgs key)
    {
        if (key.RoutedEvent == InputElement.KeyDownEvent)
            FallSilent(SecondsAfterKey);
        return reader.Takes(key);
    }

    async Task Speak()
    {
        while (_waiting.Count > 0)
        {
            await Until(() => IsNextDue, atMost: SecondsLeft);
            if (!IsNextDue || _waiting is not [var next, ..])
                continue;
            _waiting.RemoveAt(0);
            bool cutsIn = SecondsLeft > Patience && _last is not { Weight: Weight.Call };
            if (cutsIn)
                MakeWayFor(next);
            reader.Say(next.Text, cutsIn);
            NoteReading(next.Text);
            _last = next;
        }
    }

    /// <summary>A sentence that is cut off is said anew, unless it is old by now.</summary>
    void MakeWayFor(Sentence call)
    {
        if (_last is not null && !call.Replaces(_last))
            Queue(_last);
        FallSilent(0);
    }

    void Queue(Sentence sentence) =>
        _waiting.Insert(_waiting.FindLastIndex(other => other.Weight >= sentence.Weight) + 1, sentence);

    void FallSilent(double within)
    {
        _end = GameLoop.Now.AddSeconds(Math.Min(SecondsLeft, within));
        _last = null;
    }

    sealed record Sentence(string Text, object? Subject, Weight Weight)
    {
        public bool Replaces(Sentence older) => Subject is not null && Subject == older.Subject;
    }
}
