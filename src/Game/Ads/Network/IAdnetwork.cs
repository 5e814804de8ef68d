namespace Game;

/// <summary>What the game needs of an advertising network. Every answer comes on the game's thread, and never within the call.</summary>
public interface IAdnetwork
{
    bool canRequestAds { get; }

    /// <param name="done">Gets the error, if there was one.</param>
    void gatherConsent(Action<string?> done);

    void initialize(Action done);

    /// <param name="answer">Gets the ad, or else why there is none. So it is with the other formats.</param>
    void loadRewarded(Action<IFullpagead?, string?> answer);

    void loadInterstitial(Action<IFullpagead?, string?> answer);

    void loadNative(Action<Nativead?, string?> answer);

    /// <summary>The banner shows once it has loaded, and until the result is disposed.</summary>
    /// <param name="loaded">Gets the error, if there was one.</param>
    IDisposable createBanner(Bannerplace place, Action<string?> loaded);
}

/// <summary>A loaded ad that fills the window. It can be shown once.</summary>
public interface IFullpagead
{
    bool canShow { get; }

    void show(Adevents events);
}

/// <summary>A shown ad either fails or closes. A reward may be reported before the close or after it.</summary>
public sealed record Adevents(Action closed, Action<string> failed, Action? earned = null);

public enum Bannerplace
{
    fullWidth,
    bottomCentre,
    bottomRight,
}

/// <summary>An ad that the game lays out itself. Texts are English, pictures are names.</summary>
/// <param name="pictures">The first is the main one.</param>
public sealed record Nativead(string headline, string icon, IReadOnlyList<string> pictures, double rating, string price, string store);
