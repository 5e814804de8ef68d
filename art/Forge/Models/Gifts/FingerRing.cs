namespace Forge;

/// <summary>A gold ring with two rubies, and four claws for a gem.</summary>
sealed class FingerRing : Model
{
    public FingerRing() : base(.26f, 1.4f)
    {
        Add(Gilt, p => Plate(Abs(Circle(p.X, p.Y, .54f)) - .07f, p.Z, .13f, .06f));
        Add(Gilt, p => Rod(p.Round(4), new(0, .56f, .08f), new(0, .96f, .45f), .06f, .04f));
        Add(Ruby, p => Ball(p.Paired().At(.40f, .48f, .04f), .11f));
    }
}
