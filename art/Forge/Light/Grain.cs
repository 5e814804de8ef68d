namespace Forge;

/// <summary>Patterns that run through a solid, always the same at the same point.</summary>
static class Grain
{
    /// <summary>0 to 1, by chance.</summary>
    public static float Chance(Vector3 cell)
    {
        double wave = Math.Sin(Vector3.Dot(cell, new Vector3(12.9898f, 78.233f, 37.719f))) * 43758.5453;
        return (float)(wave - Math.Floor(wave));
    }

    /// <summary>Soft clouds, 0 to 1.</summary>
    public static float Clouds(Vector3 point) => Smooth(point) * .57f + Smooth(point * 2.1f) * .29f + Smooth(point * 4.3f) * .14f;

    /// <summary>Cells round scattered seeds: the way to the nearest seed and to the cell's wall, and the cell's own chance.</summary>
    public static (float ToSeed, float ToWall, float Chance) Cells(Vector3 point)
    {
        float first = Far;
        float second = Far;
        float chance = 0;
        for (int i = 0; i < 27; i++)
        {
            var cell = CellOf(point) + new Vector3(i % 3 - 1, i / 3 % 3 - 1, i / 9 - 1);
            var seed = cell + new Vector3(Chance(cell), Chance(cell + new Vector3(17)), Chance(cell + new Vector3(43)));
            float distance = Vector3.Distance(point, seed);
            second = Min(second, Max(first, distance));
            if (distance < first)
            {
                first = distance;
                chance = Chance(seed);
            }
        }

        return (first, second - first, chance);
    }

    static Vector3 CellOf(Vector3 point) => new(Floor(point.X), Floor(point.Y), Floor(point.Z));

    static float Smooth(Vector3 point)
    {
        var corner = CellOf(point);
        var part = point - corner;
        part *= part * (new Vector3(3) - 2 * part);
        float Row(int y, int z) => float.Lerp(Chance(corner + new Vector3(0, y, z)), Chance(corner + new Vector3(1, y, z)), part.X);
        return float.Lerp(float.Lerp(Row(0, 0), Row(1, 0), part.Y), float.Lerp(Row(0, 1), Row(1, 1), part.Y), part.Z);
    }
}
