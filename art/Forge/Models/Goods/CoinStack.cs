/*
 * Repeats one coin shape up the Y axis without storing the coins: ToCoin carries a point into the
 * frame of a numbered coin, NearestCoins measures the two around the point, and Skin colours by
 * the nearest. The count must be at least 1, or Math.Clamp throws.
 */
namespace Forge;

/// <summary>Thick, polished coins on top of each other, each a little off the one below. They still read as coins when small.</summary>
sealed class CoinStack : Model
{
    const float Thicker = 1.35f;
    /// <summary>
    /// Just over a coin's thickness, 2 * .062 * 1.35 = .1674, so neighbours almost touch.
    /// </summary>
    const float Step = .168f;

    readonly int _count;

    public CoinStack(int count) : base((count - 1) * Step / 2, .6f + (count - 1) * Step / 2)
    {
        _count = count;
        Add(Skin, NearestCoins);
    }

    float NearestCoins(Vector3 point)
    {
        // At Y = .25, .25 / .168 = 1.49 picks coins 1 and 2. Past either end, the clamp turns both
        // into the last coin there.
        int below = (int)Floor(point.Y / Step);
        return Min(Coin.DistanceFromLying(ToCoin(point, below)), Coin.DistanceFromLying(ToCoin(point, below + 1)));
    }

    Material Skin(Vector3 point)
    {
        var own = ToCoin(point, (int)Round(point.Y / Step));
        if (Coin.IsField(own))
            return Gilt with { Tint = Colour.Of(0xF06A00), Gloss = .6f };

        bool isGroove = Abs(own.Y) < .036f && Sin(Atan2(own.X, own.Z) * 30) > .3f;
        return Gilt with { Tint = Colour.Of(isGroove ? 0xE87800u : 0xFFBC10u), Metal = .35f, Gloss = 1.4f };
    }

    Vector3 ToCoin(Vector3 point, int number)
    {
        int coin = Math.Clamp(number, 0, _count - 1);
        return new(point.X - .035f * Sin(coin * 2.4f), (point.Y - coin * Step) / Thicker, point.Z - .03f * Sin(coin * 1.7f));
    }
}
