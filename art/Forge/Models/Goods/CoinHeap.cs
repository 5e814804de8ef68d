namespace Forge;

/// <summary>A mound of coins, laid out like the seeds of a sunflower and leaning outwards.</summary>
sealed class CoinHeap : Solid
{
    readonly (Vector3 Place, Quaternion ToOwn)[] _coins;
    readonly float _size;
    readonly float _reach;

    /// <param name="count">Number of coins.</param>
    /// <param name="radius">Of the ground that they lie on.</param>
    /// <param name="height">Of the mound in its middle.</param>
    /// <param name="size">Of one coin.</param>
    /// <param name="seed">Chooses one of many heaps.</param>
    /// <param name="depth">Below 1 for an oblong ground, as in a chest.</param>
    public CoinHeap(int count, float radius, float height, float size, int seed, float depth = 1)
    {
        var random = new Random(seed);
        _size = size;
        _reach = radius + size;
        _coins = [.. Enumerable.Range(0, count).Select(PlaceCoin)];

        (Vector3, Quaternion) PlaceCoin(int i)
        {
            float part = Sqrt((i + .5f) / count);
            float angle = i * GoldenAngle + random.NextSingle() * .5f;
            float lift = height * (1 - part * part) + (random.NextSingle() - .5f) * size * .25f;
            var place = new Vector3(part * radius * Cos(angle), lift, part * radius * Sin(angle) * depth);

            float lean = .25f + .55f * random.NextSingle();
            float tilt = lean * Sin(angle) + .15f * (random.NextSingle() - .5f);
            return (place, Turn.Y(-random.NextSingle() * 6) * Turn.Z(lean * Cos(angle)) * Turn.X(-tilt));
        }
    }

    public override float Radius => _reach * 1.2f;

    public override float DistanceFrom(Vector3 point)
    {
        float far = point.Length() - _reach * 1.3f;
        return far > .5f ? far : Nearest(point).Distance;
    }

    public override Material MaterialAt(Vector3 point, Vector3 normal) => Coin.MaterialOfLying(Nearest(point).Own);

    (float Distance, Vector3 Own) Nearest(Vector3 point)
    {
        var nearest = (Distance: 1e9f, Own: point);
        foreach (var (place, toOwn) in _coins)
        {
            var own = (point - place) / _size;
            float far = own.Length() - .52f;
            if (far <= .25f)
                own = Vector3.Transform(own, toOwn);

            float distance = (far > .25f ? far + .03f : Coin.DistanceFromLying(own)) * _size;
            if (distance < nearest.Distance)
                nearest = (distance, own);
        }

        return nearest;
    }
}
