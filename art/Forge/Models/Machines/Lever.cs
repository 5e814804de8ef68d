namespace Forge;

/// <summary>The arm of the slot reel, with its hinge at the lower end.</summary>
sealed class Lever : Model
{
    public Lever() : base(0, .8f)
    {
        Add(Gilt, p => Piping(Line(new(p.X, p.Y), new(0, -.42f), new(.06f, .36f)), p.Z, .035f));
        Add(Gilt, p => Box(p.At(-.06f, -.44f), new(.13f, .11f, .1f), .06f));
        Add(Lacquer(0xD4104E, 0xFF3B57, .3f, .55f, glow: .06f), p => Ball(p.At(.06f, .42f), .13f));
    }
}
