namespace Kit;

/// <summary>Names of the pictures of a die in one skin; without a skin, of the plain one.</summary>
public readonly record struct DieArt(string? Skin)
{
    public const int RollingPictures = 10;

    public string AtRest => Skin is null ? "die-hero" : $"skin-{Skin}";

    string Prefix => Skin is null ? "" : $"{Skin}-";

    /// <summary>For a name that comes from outside: a skin that has no pictures here is the plain die.</summary>
    public static DieArt Of(string? skin) =>
        new DieArt(skin?.ToLowerInvariant()) is var art && Art.HasPicture(art.Face(6)) ? art : default;

    public string Face(int value) => $"{Prefix}die-{Math.Clamp(value, 1, 6)}";

    public string Rolling(int picture) => $"{Prefix}roll-{picture % RollingPictures}";
}
