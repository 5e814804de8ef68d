namespace Forge;

/// <summary>What most models are made of.</summary>
static class Materials
{
    /// <summary>Mirrors the room. For thin rings and straps.</summary>
    public static readonly Material Gold = new(Colour.Of(0xFFC24A)) { Metal = 1 };

    /// <summary>Gold that shines a little by itself, so that it stays bright on large faces and on a dark stage.</summary>
    public static readonly Material Gilt = new(Colour.Of(0xFFAE10)) { Metal = .55f, Gloss = 2.2f, Softness = .5f, Glow = .2f };

    public static readonly Material Silver = new(Colour.Of(0xD3DBFA)) { Metal = .35f, Gloss = 1.2f };
    public static readonly Material Bronze = new(Colour.Of(0xF08A48)) { Metal = .6f, Gloss = 1 };
    public static readonly Material Bulb = new(Colour.Of(0xFFF3C4)) { Gloss = .6f, Softness = 1, Glow = .9f };
    public static readonly Material Enamel = new(Colour.Of(0xFFF8EE)) { Gloss = .7f, Softness = .5f, Glow = .18f };
    public static readonly Material Pearl = Plastic(0xFFF4F0);
    public static readonly Material Ruby = Plastic(0xFF2060, glow: .12f);
    public static readonly Material Turquoise = Plastic(0x14D2D0, glow: .1f);
    public static readonly Material Flame = Plastic(0xFFB53C, glow: .75f);

    public static Material Plastic(uint colour, float glow = 0) => new(Colour.Of(colour)) { Gloss = 1, Softness = .6f, Glow = glow };

    /// <summary>Plastic that runs from one colour to another as a value runs from one end to the other.</summary>
    public static Material Shaded(uint one, uint other, float value, float from, float to) =>
        new(Colour.Blend(Colour.Of(one), Colour.Of(other), value, from, to)) { Gloss = 1, Softness = .6f };

    /// <summary>Plastic that runs from one colour to another between two heights.</summary>
    public static Func<Vector3, Material> Lacquer(uint below, uint above, float from, float to, float gloss = 1, float glow = 0) =>
        point => Shaded(below, above, point.Y, from, to) with { Gloss = gloss, Glow = glow };
}
