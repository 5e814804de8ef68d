using Avalonia.Media;

namespace Game;

/// <summary>One of the eight gifts: what it costs, how it flies, and what it does for how many seconds once it has arrived.</summary>
public sealed record Giftkind(int index, string tag, Func<string> name, Action<Giftbrush> effect, double seconds)
{
    const int gemPrice = 2;
    const int coinPrice = 50;

    /// <summary>By their numbers on the wire.</summary>
    public static readonly IReadOnlyList<Giftkind> all =
    [
        new(0, "rose", () => Words.of("Rose"), Gifteffects.rose, 7) { spins = true, impactSound = Clip.Star },
        new(1, "donkey", () => Words.of("Donkey"), Gifteffects.donkey, 7) { flightSound = Clip.Bray },
        new(2, "cloud", () => Words.of("Rain cloud"), Gifteffects.cloud, 7) { flightSound = Clip.Thunder },
        new(3, "bucket", () => Words.of("Bucket of water"), Gifteffects.bucket, 7) { impactSound = Clip.Splash },
        new(4, "tomato", () => Words.of("Tomato"), Gifteffects.tomato, 3.5) { spins = true, impactSound = Clip.Splat, soundsEarly = true },
        new(5, "egg", () => Words.of("Egg"), Gifteffects.egg, 3.1) { spins = true, impactSound = Clip.Crack, soundsEarly = true },
        new(6, "chapal", () => Words.of("Slipper"), Gifteffects.chapal, 3.9) { spins = true, impactSound = Clip.Slaps },
        new(7, "bomb", () => Words.of("Bomb"), Gifteffects.bomb, 6) { spins = true, impactSound = Clip.Boom, soundsEarly = true },
    ];

    public bool spins { get; init; }

    /// <summary>Shorter than the shortest flight, so it is over on arrival.</summary>
    public Clip flightSound { get; init; } = Clip.Whoosh;

    public Clip? impactSound { get; init; }

    /// <summary>The impact is heard just before it is seen.</summary>
    public bool soundsEarly { get; init; }

    public bool costsGems => index is 1 or 3;

    public int price => costsGems ? gemPrice : coinPrice;

    /// <summary>The name of its picture.</summary>
    public string currency => costsGems ? "gem" : "coin";

    public IImage picture => Art.Picture($"gift-{index}");
}
