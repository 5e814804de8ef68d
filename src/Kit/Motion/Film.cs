using System.Text.Json;
using Avalonia;
using Avalonia.Media;

namespace Kit;

/// <summary>How a gift plays: pictures and their poses in time, and nothing else. Layers are drawn first to last.</summary>
/// <param name="Seconds">Length of the play.</param>
/// <param name="Poster">The moment that is shown while it rests.</param>
public sealed record Film(double Seconds, double Poster, Film.Layer[] Layers)
{
    const int MostLayers = 16;
    const int MostCopies = 24;
    const double LongestSeconds = 6;

    /// <summary>The description comes from a server, so what it may ask of the screen is bounded.</summary>
    public static Film Read(string json, Func<string, IImage> pictureOf)
    {
        using var document = JsonDocument.Parse(json);
        var film = document.RootElement;
        var layers = film.GetProperty("layers").EnumerateArray().Take(MostLayers).Select(layer => LayerOf(layer, pictureOf));
        return new Film(Math.Min(NumberOf(film, "seconds"), LongestSeconds), NumberOf(film, "poster"), [.. layers]);
    }

    static Layer LayerOf(JsonElement layer, Func<string, IImage> pictureOf) => new(
        pictureOf(layer.GetProperty("picture").GetString() ?? ""),
        [.. layer.GetProperty("poses").EnumerateArray().Select(PoseOf)],
        (int)Math.Clamp(NumberOf(layer, "copies"), 1, MostCopies),
        NumberOf(layer, "spread"),
        NumberOf(layer, "delay"));

    static double NumberOf(JsonElement owner, string key) => owner.TryGetProperty(key, out var number) ? number.GetDouble() : 0;

    static Pose PoseOf(JsonElement row) =>
        new(row[0].GetDouble(), row[1].GetDouble(), row[2].GetDouble(), row[3].GetDouble(), row[4].GetDouble(), row[5].GetDouble());

    /// <summary>At a time: place from the middle and size, both in sides of the stage; degrees of turn; opacity.</summary>
    public readonly record struct Pose(double At, double X, double Y, double Size, double Turn, double Opacity);

    /// <summary>Copies are strewn as far as the spread, each later than the one before by the delay.</summary>
    public sealed record Layer(IImage Picture, Pose[] Poses, int Copies, double Spread, double Delay)
    {
        /// <summary>The first copy lies to the right, and each further one further out.</summary>
        public Vector OffsetOf(int copy) => Circle.Towards(.25 + copy * Circle.GoldenAngle) * Spread * Math.Sqrt((copy + 1.0) / Copies);

        /// <summary>None before the first pose and after the last.</summary>
        public Pose? PoseAt(double seconds)
        {
            int next = Array.FindIndex(Poses, pose => pose.At > seconds);
            if (next < 1)
                return null;

            var from = Poses[next - 1];
            var to = Poses[next];
            double part = (seconds - from.At) / (to.At - from.At);
            double Eased(double start, double end) => double.Lerp(start, end, part * part * (3 - 2 * part));
            return new Pose(
                seconds,
                Eased(from.X, to.X),
                Eased(from.Y, to.Y),
                Eased(from.Size, to.Size),
                Eased(from.Turn, to.Turn),
                Eased(from.Opacity, to.Opacity));
        }
    }
}
