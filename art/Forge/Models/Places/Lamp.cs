/*
 * Builds the eight-sided lamp by folding each point into one side, so a pane, rib or roof is
 * described once. WidthAt says how far the sides stand from the axis at a height; Panes, Ribs and
 * the hoops in Frame follow it, while Roofs has a width of its own.
 */
namespace Forge;

/// <summary>The lamp of the terrace: eight glowing panes between gold ribs, with a roof and a ring to hang it by.</summary>
sealed class Lamp : Model
{
    const float PaneHeight = .48f;

    static readonly Material Brass = new(Colour.Of(0xE89A2C)) { Metal = 1 };
    static readonly Vector3 Cool = Colour.Of(0xE8461E);
    static readonly Vector3 Hot = Colour.Of(0xFFB52E);
    static readonly Vector3 Starlight = Colour.Of(0xFFFBE0);

    public Lamp() : base(.17f, 1.4f)
    {
        Add(Glass, Panes);
        Add(Brass, Frame);
    }

    static Material Glass(Vector3 point)
    {
        float along = FoldSides(point.X, point.Z, sides: 8).Along;
        // Abs puts a star above and below the middle of each pane, sixteen in all.
        if (Star(along, Abs(point.Y) - .235f, .075f, .01f) < 0)
            return new Material(Starlight) { Gloss = .8f, Softness = 1, Glow = 1 };

        // Heat is 1 at the middle and about .60 at the pane's ends, so the glow falls from .59 to
        // .42.
        float heat = Exp(-point.Y * point.Y * 2.2f);
        return new Material(Vector3.Lerp(Cool, Hot, heat)) { Gloss = .8f, Softness = 1, Glow = .42f * (.4f + heat) };
    }

    /// <summary>Widest in the middle.</summary>
    static float WidthAt(float height) => height < 0 ? .50f + height * .28f : .50f - height * .42f;

    static float Panes(Vector3 point)
    {
        float side = FoldSides(point.X, point.Z, sides: 8).Out;
        return Max((side - WidthAt(point.Y) + .03f) * .85f, Abs(point.Y) - PaneHeight);
    }

    static float Frame(Vector3 point)
    {
        var (side, along) = FoldSides(point.X, point.Z, sides: 8);
        float nearest = Min(Ribs(side, along, point.Y), Roofs(side, point.Y));
        foreach (float height in (ReadOnlySpan<float>)[0, PaneHeight, -PaneHeight])
            nearest = Min(nearest, Max(Abs(point.Y - height) - .03f, side - WidthAt(height) - .03f) - .012f);

        // Knobs above and below, and the ring.
        nearest = Min(nearest, Ball(point - new Vector3(0, .95f, 0), .085f));
        nearest = Min(nearest, Ball(point - new Vector3(0, -.80f, 0), .075f));
        // Swapping y and z stands the ring upright.
        return Min(nearest, Ring(new Vector3(point.X, point.Z, point.Y - 1.12f), .095f, .026f));
    }

    static float Ribs(float side, float along, float height)
    {
        float width = WidthAt(height);
        // The factor .414 is tan(22.5°), half a side's length for a width of 1. The corner thus
        // lies at .207 where the width is .50, and only the strip beside it is kept.
        return Max(Max(Abs(side - width + .015f) - .025f, width * .414f - Abs(along) - .035f), Abs(height) - PaneHeight - .01f) * .8f;
    }

    static float Roofs(float side, float height)
    {
        // The eaves at .40 stand out over the panes, which are only about .30 wide at the top; the
        // roof narrows to about .08 at its cut.
        float above = Max(Max((side - .40f + (height - PaneHeight) * .72f) * .8f, PaneHeight - height), height - .92f);
        float below = Max(Max((side - .40f - (height + PaneHeight) * .9f) * .75f, height + PaneHeight), -height - .78f);
        return Min(above, below) - .01f;
    }
}
