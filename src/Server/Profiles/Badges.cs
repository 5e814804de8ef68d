/*
 * Works out which honours an account has earned and paints their pictures. The constructor hooks
 * into profile cards, which get the ids of earned badges, and into the rules, which tell clients
 * where the pictures are. Serve answers requests for those pictures and has Paint draw them anew
 * each time. The table All feeds both sides, so an id on a card is also a file name that Serve
 * knows.
 */
using SkiaSharp;

namespace Server;

/// <summary>Honours for what a player has done. They follow from counters that only grow, so none is stored and none is lost.</summary>
public sealed class Badges
{
    const string Folder = "/badges/";

    /// <summary>Another text makes every client fetch the pictures anew.</summary>
    const string Edition = "1";

    const int Side = 160;
    const int Corners = 16;

    /// <summary>
    /// The order matters: cards list the earned badges from the end of this table. One win in ten
    /// games gives "games-10", then "first-win". Each id also names an embedded emblem, so a new
    /// entry needs its picture under "Badges/".
    /// </summary>
    static readonly Badge[] All =
    [
        new("first-win", 0xFF3D9BFF, account => account.Stats.GamesWon >= 1),
        new("captures-20", 0xFFFF5C8A, account => account.Stats.PawnsKilled >= 20),
        new("games-10", 0xFF3CCB5F, account => account.Stats.GamesPlayed >= 10),
        new("private-3", 0xFF8A63F5, account => account.Stats.PrivateWon >= 3),
        new("team-5", 0xFF22C7BE, account => account.Stats.TeamWon >= 5),
        new("level-10", 0xFFFFB627, account => account.Level >= 10),
        new("wins-25", 0xFF8A63F5, account => account.Stats.GamesWon >= 25),
        new("games-100", 0xFF22C7BE, account => account.Stats.GamesPlayed >= 100),
        new("captures-500", 0xFF3D9BFF, account => account.Stats.PawnsKilled >= 500),
        new("wins-250", 0xFFFF5C8A, account => account.Stats.GamesWon >= 250),
    ];

    public Badges(GameServer server)
    {
        server.Web.GetFile(Folder + "*", Serve);
        server.Profiles.WritingCard += (account, _, card) =>
            card.Section("stats")["badges"] = Json.List(All.Where(badge => badge.IsEarned(account)).Reverse().Select(badge => badge.Id));
        server.Rules.Writing += (reader, rules) =>
        {
            rules["badgesBaseUrl"] = reader.Link(Folder);
            rules["badgesUpdatedAt"] = Edition;
        };
    }

    /// <summary>
    /// The name must equal a listed id plus ".png", so Paint only ever looks up emblems from the
    /// table.
    /// </summary>
    WebAnswer Serve(WebCall call) => Array.Find(All, badge => badge.Id + ".png" == call.File) is { } badge
        ? new(WebAnswer.Ok, "image/png", Paint(badge))
        : WebAnswer.NotFound;

    static byte[] Paint(Badge badge)
    {
        const float Middle = Side / 2f;
        using var surface = SKSurface.Create(new SKImageInfo(Side, Side));
        var canvas = surface.Canvas;
        // Puts the origin in the centre, which the star's corners and the emblem's place are
        // reckoned from.
        canvas.Translate(Middle, Middle);
        new SKColor(badge.Colour).ToHsl(out float hue, out float saturation, out float light);
        // Lightness runs from 0 to 100 here: the face is 12 lighter at the top and 14 darker at
        // the bottom.
        SKColor[] shades = [SKColor.FromHsl(hue, saturation, light + 12), SKColor.FromHsl(hue, saturation, light - 14)];
        using var shine = SKShader.CreateLinearGradient(new(0, -Middle), new(0, Middle), shades, SKShaderTileMode.Clamp);
        using var rim = new SKPaint { IsAntialias = true, Color = SKColors.White };
        using var face = new SKPaint { IsAntialias = true, Shader = shine };
        // The white star reaches 78 pixels and the face painted over it 68, which leaves a rim.
        // The order can't be swapped.
        PaintStar(canvas, Middle - 2, rim);
        PaintStar(canvas, Middle - 12, face);

        using var file = typeof(Badges).Assembly.GetManifestResourceStream("Badges/" + badge.Id);
        using var emblem = SKImage.FromEncodedData(file);
        // A square of 80 pixels from -40 to 40, half the picture's side.
        canvas.DrawImage(emblem, SKRect.Create(-Side / 4f, -Side / 4f, Middle, Middle), new SKSamplingOptions(SKCubicResampler.Mitchell));
        using var picture = surface.Snapshot();
        using var png = picture.Encode();
        return png.ToArray();
    }

    /// <summary>Two squares, one turned by half a right angle.</summary>
    static void PaintStar(SKCanvas canvas, float reach, SKPaint paint)
    {
        // Where the sides of two such squares cross: cos 45° / cos 22.5° is about 0.765.
        const float NotchReach = .765f;
        using var star = new SKPath();
        // Sixteen corners lie 22.5° apart; even ones are the eight tips, odd ones the notches
        // between them.
        star.AddPoly([.. Enumerable.Range(0, Corners).Select(corner =>
        {
            var (sine, cosine) = MathF.SinCos(corner * MathF.Tau / Corners);
            float distance = corner % 2 == 0 ? reach : reach * NotchReach;
            return new SKPoint(sine * distance, cosine * distance);
        })]);
        canvas.DrawPath(star, paint);
    }

    sealed record Badge(string Id, uint Colour, Func<Account, bool> IsEarned);
}
