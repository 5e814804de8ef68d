namespace Server;

/// <summary>In the order of their numbers on the wire.</summary>
public enum Emoji
{
    Laughing,
    InLove,
    Cool,
    Crying,
    Angry,
    Shocked,
    Applause,
    ThumbsUp,
    Please,
    Party,
    Sleepy,
    Thinking,
    Tongue,
    Mischief,
    Amazed,
    RollingEyes,
    Kiss,
    Strong,
    Fire,
    Confetti,
}
