namespace Engine;

/// <summary>Every sound there is. None is a file: they are synthesised by their recipes.</summary>
public enum Clip
{
    Tap,
    Turn,
    Dice,
    Step1,
    Step2,
    Step3,
    Step4,
    Step5,
    Step6,
    Capture,
    Home,
    Coins,
    LevelUp,
    Warning,
    Message,
    Arrow,
    Undo,
    Left,
    Notice,
    Drop,
    Star,
    Cheer,
    Pop,
    Whoosh,
    Thunder,
    Bray,
    Splat,
    Crack,
    Boom,
    Slaps,
    Splash,
    Ringing,
    Tune,

    // What the emojis say. These are made when they are first played.
    Laugh,
    Love,
    Cool,
    Sob,
    Grumble,
    Gasp,
    Applause,
    ThumbsUp,
    Plea,
    Party,
    Snore,
    Hum,
    Raspberry,
    Chuckle,
    Wow,
    Sigh,
    Kiss,
    Strength,
    Flame,
    Confetti,
}

public interface ISpeaker
{
    /// <summary>How loud all that it plays is now, from 0 to 1.</summary>
    float Level { get; }

    /// <summary>Returns at once. A loop plays until it is stopped.</summary>
    void Play(Clip clip, bool loops = false);

    void Stop(Clip clip);

    /// <summary>The stream plays until it is removed.</summary>
    void Add(ISoundStream stream);

    void Remove(ISoundStream stream);
}

/// <summary>Sound that is made while it plays, such as the voices of a call.</summary>
public interface ISoundStream
{
    /// <summary>Adds its next samples, left and right by turns. It is called on the sound's thread and must never wait.</summary>
    void AddTo(Span<float> block);
}

public sealed class SilentSpeaker : ISpeaker
{
    public float Level => 0;

    public void Play(Clip clip, bool loops = false) { }

    public void Stop(Clip clip) { }

    public void Add(ISoundStream stream) { }

    public void Remove(ISoundStream stream) { }
}
