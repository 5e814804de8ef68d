namespace Forge;

/// <summary>The low stage that the pawns of a club stand on.</summary>
sealed class Dais : Model
{
    public Dais() : base(0, 2)
    {
        Add(Lacquer(0xA0104E, 0xFF3F78, -.2f, .3f), p => Box(p.At(0, 0, -.45f), new(1.36f, .28f, .68f), .12f));
        Add(Gilt, p => Piping(Oblong(p.X, p.Z + .45f, 1.34f, .66f, .14f), p.Y - .24f, .05f));
    }
}
