using SkiaSharp;

namespace Forge;

/// <summary>
/// A letter as its font keeps it: a number of outlines, a box, and each outline as a list of points on the curve and off it.
/// Or else it only names the letters that it is made of.
/// </summary>
static class LetterOutlines
{
    const int BoxStart = 2, BoxEnd = 10;
    const int IsOnCurve = 1, IsByte = 2, IsSameOrPositive = 16, Overlaps = 64;
    const int PartsOverlap = 4;

    public static bool AreOfOthers(byte[] letter) => letter[0] > sbyte.MaxValue;

    /// <summary>The drawing library merges the pieces of marked letters by itself, but only for large ones, and fills some of their holes.</summary>
    public static byte[] WithoutMark(byte[] letter)
    {
        if (AreOfOthers(letter))
        {
            letter[BoxEnd] &= unchecked((byte)~PartsOverlap);
            return letter;
        }

        int hints = BoxEnd + (2 * letter[1]);
        int flags = hints + 2 + (letter[hints] << 8) + letter[hints + 1];
        letter[flags] &= unchecked((byte)~Overlaps);
        return letter;
    }

    /// <summary>The box stays, as the letter's place is reckoned from it.</summary>
    public static byte[] Write(SKPath shape, byte[] letter)
    {
        List<byte> ends = [], flags = [], across = [], up = [];
        int x = 0, y = 0;
        foreach (var outline in Read(shape))
        {
            foreach (var (place, isOnCurve) in outline)
            {
                (int newX, int newY) = ((int)Round(place.X), (int)Round(-place.Y));
                flags.Add((byte)((isOnCurve ? IsOnCurve : 0) | Step(across, newX - x) | (Step(up, newY - y) << 1)));
                (x, y) = (newX, newY);
            }

            int last = flags.Count - 1;
            ends.AddRange([(byte)(last >> 8), (byte)last]);
        }

        return [0, (byte)(ends.Count / 2), .. letter[BoxStart..BoxEnd], .. ends, 0, 0, .. flags, .. across, .. up];
    }

    /// <summary>Returns what the flags say of it.</summary>
    static int Step(List<byte> steps, int step)
    {
        if (step == 0)
            return IsSameOrPositive;
        if (Math.Abs(step) > byte.MaxValue)
        {
            steps.AddRange([(byte)(step >> 8), (byte)step]);
            return 0;
        }

        steps.Add((byte)Math.Abs(step));
        return step > 0 ? IsByte | IsSameOrPositive : IsByte;
    }

    static List<List<(SKPoint Place, bool IsOnCurve)>> Read(SKPath shape)
    {
        var outlines = new List<List<(SKPoint, bool)>>();
        using var parts = shape.CreateRawIterator();
        using var way = new SKPathMeasure(shape);
        var places = new SKPoint[4];
        for (var part = parts.Next(places); part != SKPathVerb.Done; part = parts.Next(places))
        {
            switch (part)
            {
                case SKPathVerb.Move:
                    outlines.Add([]);
                    break;
                case SKPathVerb.Line:
                    outlines[^1].Add((places[1], true));
                    break;
                case SKPathVerb.Quad:
                    outlines[^1].AddRange([(places[1], false), (places[2], true)]);
                    break;
                case SKPathVerb.Close:
                    LeaveOutMiddles(outlines[^1]);
                    if (!HasInkOnItsRight(shape, way))
                        outlines[^1].Reverse();
                    way.NextContour();
                    break;
                default:
                    throw new NotSupportedException($"No letter has a {part}.");
            }
        }

        return outlines;
    }

    /// <summary>Half-way between two points off the curve there is always one on it, which the font doesn't name.</summary>
    static void LeaveOutMiddles(List<(SKPoint Place, bool IsOnCurve)> outline)
    {
        for (int i = outline.Count - 1; i >= 0; i--)
        {
            var (before, after) = (outline[(i + outline.Count - 1) % outline.Count], outline[(i + 1) % outline.Count]);
            var bend = before.Place + after.Place - outline[i].Place - outline[i].Place;
            if (outline[i].IsOnCurve && !before.IsOnCurve && !after.IsOnCurve && bend.Length < .5f)
                outline.RemoveAt(i);
        }
    }

    /// <summary>So every outline has to run, those of holes too. Near a corner a place can mislead, but not most.</summary>
    static bool HasInkOnItsRight(SKPath shape, SKPathMeasure way)
    {
        const int places = 9;
        return Enumerable.Range(0, places).Count(IsInked) > places / 2;

        bool IsInked(int i) => way.GetPositionAndTangent(way.Length * i / places, out var place, out var ahead)
            && shape.Contains(place.X - ahead.Y, place.Y + ahead.X);
    }
}
