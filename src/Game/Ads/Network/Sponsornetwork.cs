using Avalonia.Controls;
using Avalonia.Layout;

namespace Game;

/// <summary>What the operator can have the sponsor breaks do wrong, to see how the game takes it.</summary>
public enum Adtrouble
{
    none,
    notReady,
    failsToOpen,
}

/// <summary>The game's own advertising network. It shows features of the game, needs no line, and learns nothing about the player.</summary>
public sealed class Sponsornetwork : Component, IAdnetwork
{
    const string noFill = "noFill";
    const double standardBannerWidth = 400;
    const double houseRating = 5;
    const string adsShownKey = "sponsorAdsShown";

    public static Sponsornetwork instance { get; private set; } = null!;

    public Adtrouble trouble { get; set; }

    /// <summary>Nothing leaves the machine, so there is nothing to consent to.</summary>
    public bool canRequestAds => true;

    public void gatherConsent(Action<string?> done) => After(0, () => done(null));

    public void initialize(Action done) => After(0, done);

    public void loadRewarded(Action<IFullpagead?, string?> answer) => load(new Sponsorbreak(this, isRewarded: true), answer);

    public void loadInterstitial(Action<IFullpagead?, string?> answer) => load(new Sponsorbreak(this, isRewarded: false), answer);

    public void loadNative(Action<Nativead?, string?> answer) =>
        load(new Nativead(Housead.vip.headline, "die-hero", Housead.vip.pictures, houseRating, price: "", store: "Shop"), answer);

    public IDisposable createBanner(Bannerplace place, Action<string?> loaded)
    {
        var banner = new Banner(place);
        load(banner, (ad, error) =>
        {
            ad?.show(nextAd());
            loaded(error);
        });
        return banner;
    }

    /// <summary>They take turns, also from one start of the game to the next, so that none comes twice in a row.</summary>
    internal static Housead nextAd()
    {
        int next = Device.Preferences.GetInt(adsShownKey) % Housead.all.Count;
        Device.Preferences.SetInt(adsShownKey, next + 1);
        return Housead.all[next];
    }

    protected override void Created()
    {
        instance = this;
        Signals.remoteConfig.Listen(this, remote => trouble = remote["sponsorTrouble"].Text switch
        {
            "notReady" => Adtrouble.notReady,
            "failsToOpen" => Adtrouble.failsToOpen,
            _ => Adtrouble.none,
        });
    }

    void load<T>(T ad, Action<T?, string?> answer) where T : class => After(0, () =>
    {
        if (trouble == Adtrouble.notReady)
            answer(null, noFill);
        else
            answer(ad, null);
    });

    sealed class Banner(Bannerplace place) : IDisposable
    {
        readonly Viewbox frame = new()
        {
            Width = place == Bannerplace.fullWidth ? Layers.PageWidth : standardBannerWidth,
            HorizontalAlignment = place == Bannerplace.bottomRight ? HorizontalAlignment.Right : HorizontalAlignment.Center,
            VerticalAlignment = VerticalAlignment.Bottom,
        };

        bool isGone;

        public void show(Housead ad)
        {
            if (isGone)
                return;

            var strip = new AdstripView { Width = Layers.PageWidth, [Sharp.IsCachedProperty] = true };
            strip.show(ad);
            frame.Child = strip;
            Client.window.layers.Show(frame, Level.OnPage);
        }

        public void Dispose()
        {
            isGone = true;
            Client.window.layers.Hide(frame);
        }
    }
}
