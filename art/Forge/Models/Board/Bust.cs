namespace Forge;

/// <summary>The shoulders under a living portrait: those of a pawn.</summary>
sealed class Bust : Model
{
    public Bust(uint below, uint above) : base(.42f, 1.4f)
    {
        Add(Lacquer(below, above, 0, .7f), p => Join(Ellipsoid(p.At(0, -.12f), new(.98f, .80f, .62f)), Ball(p.At(0, .58f), .32f), .25f));
        Add(Gilt, p => Ring(p.At(0, .70f), .36f, .085f));
        Add(Gilt, p => StandingStar(p.At(0, .30f, .55f), .10f, .05f));
    }
}
