namespace Game;

/// <summary>A component that exists once in the clubs scene.</summary>
public abstract class Clubpart<TSelf> : Component where TSelf : Clubpart<TSelf>
{
    protected Clubpart()
    {
        instance = (TSelf)this;

        // Pictures and views of a visit must not stay in memory through a static.
        WhenDestroyed(() => instance = null!);
    }

    /// <summary>Only while the scene lives. Components end in the reverse of their order in <see cref="Clubsfeature"/>.</summary>
    public static TSelf instance { get; private set; } = null!;

    protected static Clubsconnection line => Clubsconnection.instance;

    protected static Clubsdatamanager data => Clubsdatamanager.instance;

    /// <summary>None outside a room.</summary>
    protected static Clubsdata? room => Clubchatmanager.instance.chatdata;

    protected static void tell(string message, string picture = "speech") =>
        Genericbanner.banner.hideNotificationBanner(message, picture: picture);

    /// <summary>Shows the sentence that came with an answer.</summary>
    protected static void tellMessageOf(Payload answer, string picture = "speech")
    {
        if (answer["message"].OnlyText is { Length: > 0 } message)
            tell(message, picture);
    }
}
