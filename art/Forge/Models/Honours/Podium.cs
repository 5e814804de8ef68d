namespace Forge;

/// <summary>What prizes and winners stand on: lacquered drums between two metal rings.</summary>
static class Podium
{
    const int Bulbs = 22;

    /// <summary>One wide drum with bulbs round it, and the star let into its top.</summary>
    public static Model ForPrize(uint below, uint above, uint top)
    {
        var side = Lacquer(below, above, -.26f, 0, glow: .15f);
        var podium = new Model(-.14f, 1.25f) { { Bulb, p => Ball(p.Round(Bulbs).At(0, -.135f, .965f), .04f) } };
        AddDrum(podium, new(0, -.26f, 0), 1, .26f, Gilt, p => p.Y < -.02f ? side(p) : InlaidTop(p, top, above));
        return podium;
    }

    /// <summary>Three drums: the first place in the middle, the second on the left.</summary>
    public static Model ForWinners()
    {
        var podium = new Model(.48f, 2.1f);
        AddDrum(podium, new(0, 0, .10f), .60f, 1, Gilt, Lacquer(0xA0104E, 0xFF3F78, 0, 1, gloss: .8f));
        AddDrum(podium, new(-1.13f, 0, 0), .55f, .85f, Silver, Lacquer(0x1B2FB0, 0x2F8CFF, 0, .85f, gloss: .8f));
        AddDrum(podium, new(1.13f, 0, 0), .55f, .74f, Bronze, Lacquer(0x3A1FA8, 0x8A55F5, 0, .74f, gloss: .8f));
        return podium;
    }

    static void AddDrum(Model model, Vector3 foot, float radius, float height, Material metal, Func<Vector3, Material> skin)
    {
        model.Add(skin, p => Disc((p - foot).At(0, height / 2), radius - .03f, height / 2, .03f));
        model.Add(metal, p => Ring((p - foot).At(0, height - .01f), radius - .035f, .036f));
        model.Add(metal, p => Ring(p - foot, radius - .01f, .04f));
    }

    static Material InlaidTop(Vector3 p, uint middle, uint edge)
    {
        bool isInlay = Abs(Star(p.X, p.Z, .56f, .03f)) < .014f;
        var floor = Colour.Blend(Colour.Of(middle), Colour.Of(edge), FromAxis(p), .15f, 1.05f);
        return new Material(isInlay ? Colour.Of(0xFFD86A) : floor * .7f) { Gloss = .2f, Softness = .3f };
    }
}
