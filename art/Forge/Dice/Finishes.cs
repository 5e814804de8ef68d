/*
 * Lists the dice skins and works out the colour of each from the point alone, in the die's own
 * frame. Finish calls a coat only where neither a pip nor the cage covers the body. Most coats
 * turn a distance, a wave or a pattern from Grain into a part from 0 to 1, and Between mixes two
 * colours by it. Flat patterns start from the place on the nearest face, the others run through
 * the solid and so meet at the edges.
 */
namespace Forge;

/// <summary>The dice of the shop. Each must differ from all others at 40 units: in colour, and in pattern or shape.</summary>
static class Finishes
{
    static readonly uint[] Sweets = [0xFF3B57, 0xFF9500, 0xFFDD33, 0x1FC05A, 0x1F9CFF, 0x8A55F0];

    /// <summary>
    /// Each read builds the finishes anew. What an entry leaves out comes from Finish: round pips,
    /// sunk into a softly rounded body.
    /// </summary>
    public static IEnumerable<Finish> All =>
    [
        new("melon", Melon, Glossy(0x2A0F1E)) { PipShape = Seed },
        new("candy", Candy, Glossy(0xE0104E)) { PipShape = Heart, HasRaisedPips = true },
        new("wood", Wood, Matt(0x3A1608)),
        new("tiger", Tiger, Glossy(0xFFFFFF, .2f)) { HasRaisedPips = true },
        new("cake", Cake, Glossy(0xFFF6E8, .15f)) { HasRaisedPips = true },
        new("honey", Honey, Glossy(0x4A1E00)) { PipShape = place => FoldSides(place.X, place.Y, sides: 6).Out - 1 },
        new("pitch", Pitch, Glossy(0xFFFFFF, .15f)) { HasRaisedPips = true },
        new("rainbow", Rainbow, Glossy(0xFFFFFF, .3f)) { HasRaisedPips = true },
        new("frost", Frost, Glossy(0x1238B8)) { Body = Finish.Bevelled, PipShape = Diamond },
        new("mosaic", Mosaic, Gilt) { PipShape = StarPip, HasRaisedPips = true },
        new("marble", Marble, Glossy(0x1B0D49)) { Body = own => Box(own, new Vector3(.5f), .06f) },
        new("lava", Lava, Glossy(0xFFD23C, 1.2f)),
        new("neon", Neon, Glossy(0xFF3FD0, 1.5f)) { Body = own => Box(own, new Vector3(.5f), .08f) },
        new("galaxy", Galaxy, Glossy(0xFFF3B0, .9f)) { PipShape = StarPip },
        new("emerald", Emerald, Glossy(0xFFF0A0, .45f)) { Body = Finish.Bevelled, HasRaisedPips = true },
        new("sultan", Sultan, Glossy(0xFFF6E8, .2f)) { Cage = Gilt, HasRaisedPips = true },
    ];

    /// <summary>
    /// Narrows the pip towards one end: X counts 1.7 times at Y = -1 but once at Y = 1. The factor
    /// .7 makes up for the steeper distance that this stretching brings.
    /// </summary>
    static float Seed(Vector2 place) => (place with { X = place.X * (1.35f - .35f * Math.Clamp(place.Y, -1, 1)) }).Length() * .7f - .8f;

    static float StarPip(Vector2 place) => Star(place.X, place.Y, .86f, .08f);

    static float Diamond(Vector2 place) => (Abs(place.X) + Abs(place.Y) - 1.14f) * .707f;

    /// <summary>
    /// The arms go from the middle outwards and their order matters: flesh up to .02 inside the
    /// square, a pale line to .015 outside it, then the striped rind.
    /// </summary>
    static Material Melon(Vector3 own) => SquareOnFace(own, .385f, .14f) switch
    {
        < -.02f => Between(0xFF2848, 0xFF6070, Grain.Clouds(own * 14)),
        < .015f => Glossy(0xF0FFC8),
        _ => Between(0x067A30, 0x4CD040, Evening.Step(-.3f, .3f, Sin((own.X + own.Y + own.Z) * 24 + Grain.Clouds(own * 9) * 4))),
    };

    static Material Candy(Vector3 own) => Between(0xFFFFFF, 0xFF8CC0, Evening.Step(-.1f, .1f, Sin((own.X + own.Y * 1.2f + own.Z) * 15)));

    static Material Wood(Vector3 own)
    {
        // The rings' axis passes X = -.7, outside the die, so faces show arcs rather than full
        // circles. Clouds change more slowly along Z, which draws the grain out that way.
        float rings = new Vector2(own.X + .7f, own.Y + own.Z * .25f + .2f).Length() * 44 + Grain.Clouds(own * new Vector3(4, 4, 1)) * 9;
        return Between(0xE09A4E, 0x9C5220, Pow(Sin(rings) * .5f + .5f, 2.5f)) with { Gloss = .4f };
    }

    static Material Tiger(Vector3 own)
    {
        float across = own.X * .8f + own.Y * .7f - own.Z * .6f;
        // The sine alone hardly reaches the dark range from .92 to 1.04; the second clouds lift it
        // there by varying amounts, so stripes swell, thin out and break off.
        float stripe = Sin(across * 21 + Grain.Clouds(own * 3) * 8) + Grain.Clouds(own * 4 + Vector3.One);
        return Between(0xFF8410, 0x24100C, Evening.Step(.92f, 1.04f, stripe)) with { Gloss = .35f };
    }

    static Material Cake(Vector3 own)
    {
        // The icing's edge waves between Y = -.35 and -.05. The angle is multiplied by whole
        // numbers, so that the wave closes where Atan2 jumps from PI to -PI.
        if (own.Y > -.20f + .10f * Sin(Atan2(own.X, own.Z) * 11) + .05f * Sin(Atan2(own.X, own.Z) * 4))
            return Between(0x4E2210, 0x7A3C1C, Grain.Clouds(own * 22)) with { Gloss = .2f };

        var (toSeed, _, chance) = Grain.Cells(own * 11);
        // Chance picks one of the last four sweets: 3.99 keeps the index from 2 to 5, even for a
        // chance of 1.
        return Glossy(toSeed < .3f ? Sweets[2 + (int)(chance * 3.99f)] : 0xFF6CB0);
    }

    static Material Honey(Vector3 own)
    {
        var place = Finish.OnFace(own) * 4.6f;
        var cell = new Vector2(1, 1.732f);
        Vector2 Within(Vector2 at) => Vector2.Abs(new(IEEERemainder(at.X, cell.X), IEEERemainder(at.Y, cell.Y)));
        float Hexagon(Vector2 at) => Max(at.X, at.X * .5f + at.Y * .866f);
        // Hexagons in staggered rows are two grids, the second shifted by half a cell. Within
        // gives the offset from the nearest centre of a grid, and the smaller result belongs to
        // the cell that holds the point. It is 0 at the centre and .5 on the wall, so wax begins
        // at .43.
        float outwards = Min(Hexagon(Within(place)), Hexagon(Within(place + cell / 2)));
        return outwards > .43f ? Glossy(0xFFE680) : Between(0xFFB400, 0xE86A00, outwards / .43f) with { Glow = .15f };
    }

    static Material Pitch(Vector3 own) => Abs(Finish.Outwards(own) - .395f) < .013f
        ? Matt(0xFFFFFF)
        : Between(0x0C9A3C, 0x3CC848, Evening.Step(-.1f, .1f, Sin(Finish.OnFace(own).Y * 24))) with { Gloss = .1f };

    static Material Rainbow(Vector3 own)
    {
        // The upper limit of 4.999 keeps the colour after the band within Sweets. The middle of
        // the die has band 2.81, which is past .75 of its way and so shows Sweets[3] unmixed.
        float band = Math.Clamp((own.Y * .9f + own.X * .75f + own.Z * .1f + .72f) * 3.9f, 0, Sweets.Length - 1.001f);
        return Between(Sweets[(int)band], Sweets[(int)band + 1], Evening.Step(.25f, .75f, band % 1)) with { Glow = .1f };
    }

    static Material Frost(Vector3 own)
    {
        var (_, toWall, chance) = Grain.Cells(own * 3.2f);
        // Rime lies along cell walls and the edges of faces. The stronger one counts, not their
        // sum, so the part stays below 1.
        float rime = Max(Evening.Step(.05f, 0, toWall) * .8f, Evening.Step(.3f, .48f, Finish.Outwards(own)) * .7f);
        return Between(0x3CB8FF, 0xF0FCFF, Max(rime, chance * .35f)) with { Gloss = 1.4f, Glow = .14f };
    }

    static Material Mosaic(Vector3 own)
    {
        var place = Finish.OnFace(own);
        float star = Star(place.X, place.Y, .335f, .005f);
        bool isJoint = Abs(star) < .016f || Abs(star - .075f) < .012f;
        if (isJoint)
            return Glossy(0xFFFFFF);
        // The suffix u is needed: a choice between two plain literals would be an int, which
        // doesn't turn into a uint by itself.
        return Glossy(star < 0 ? 0x1230A8u : 0x10C0C8u);
    }

    static Material Marble(Vector3 own)
    {
        // The sine passes through 0 along thin sheets, which the clouds bend; there the veins are
        // gilt.
        float vein = Abs(Sin((own.X + own.Y * .6f - own.Z * .8f) * 4 + Grain.Clouds(own * 2.6f) * 8));
        return vein < .11f ? Gilt : Between(0xA8A0C8, 0xFFFFFF, Evening.Step(0, .7f, vein));
    }

    static Material Lava(Vector3 own)
    {
        // The bounds run downwards, so heat is full within .01 of a cell's wall and gone at .13.
        // Clouds shift the point first, which makes the cracks crooked.
        float heat = Evening.Step(.13f, .01f, Grain.Cells(own * 3.4f + Vector3.One * Grain.Clouds(own * 6) * .4f).ToWall);
        return Between(0x2C161C, 0xFF4A08, heat) with { Gloss = .3f, Glow = heat * 1.3f };
    }

    static Material Neon(Vector3 own)
    {
        float tube = Abs(SquareOnFace(own, .405f, .09f));
        // A bright core about the outline of the square, and round it a faint halo that ends at
        // .09.
        float light = Max(Evening.Step(.024f, .014f, tube), .2f * Evening.Step(.09f, 0, tube));
        return Between(0x140A34, 0x30F4FF, light) with { Glow = light * 1.4f };
    }

    static Material Galaxy(Vector3 own)
    {
        if (Grain.Cells(own * 13).ToSeed < .115f)
            return Glossy(0xFFFFFF, 1);

        float cloud = Grain.Clouds(own * 2.4f + new Vector3(5));
        // Both halves have the same blue at .5, so no seam shows between them.
        var sky = cloud < .5f ? Between(0x0C0848, 0x2A3CE0, Evening.Step(.3f, .5f, cloud)) : Between(0x2A3CE0, 0xC024B0, (cloud - .5f) * 4);
        return sky with { Glow = .18f };
    }

    static Material Emerald(Vector3 own)
    {
        // The cube leaves most cells dim: a chance of .5 adds only .075. The rim lights up near
        // .37, where the bevel of this body begins.
        float fire = Pow(Grain.Cells(own * 3).Chance, 3) * .6f + Evening.Step(.36f, .38f, Finish.Outwards(own)) * .4f;
        return Between(0x005A2C, 0x10F080, fire) with { Gloss = .6f, Glow = .3f };
    }

    static Material Sultan(Vector3 own) => Between(0xE0124A, 0x6A0630, Finish.Outwards(own) * 2.2f) with { Gloss = .2f, Softness = 1 };

    static float SquareOnFace(Vector3 own, float halfSide, float round)
    {
        var place = Finish.OnFace(own);
        return Square(place.X, place.Y, halfSide, round);
    }

    static Material Matt(uint colour) => new(Colour.Of(colour)) { Softness = .3f };

    static Material Glossy(uint colour, float glow = 0) => new(Colour.Of(colour)) { Gloss = .8f, Softness = .4f, Glow = glow };

    /// <summary>
    /// Only the tint is mixed; gloss and softness are those of Glossy, and glow is 0 until a coat
    /// sets it.
    /// </summary>
    static Material Between(uint one, uint other, float part) =>
        Glossy(one) with { Tint = Colour.Blend(Colour.Of(one), Colour.Of(other), part, 0, 1) };
}
