/*
 * Draws the widgets for rankings, clubs and calls through KitScenes.Show. Pictures and the gift
 * film are read from art/documents, four folders above the program, so these files must exist
 * where the scenes run.
 */
using Avalonia.Media.Imaging;

namespace Scenes;

/// <summary>The Kit's widgets for rankings, clubs and calls.</summary>
public static class SocialKitScenes
{
    // The program lies in artifacts/bin/<project>/<form>.
    static readonly string Documents = Path.Combine(AppContext.BaseDirectory, "../../../../art/documents");

    [Scene("kit-ranks")]
    static void Ranks(Testgame game) => KitScenes.Show(game, new RankSheet());

    [Scene("kit-miles")]
    static void Miles(Testgame game) => KitScenes.Show(game, new MilesMap { Cover = .45 });

    [Scene("kit-calls-and-clubs")]
    static void CallsAndClubs(Testgame game)
    {
        var sheet = new CallSheet();
        sheet.Framed.Picture = PictureOf("club-poets");
        sheet.Framed.Frame = PictureOf("card-moon");
        string film = File.ReadAllText(Path.Combine(Documents, "reel-rise.json"));
        // The film names its pictures itself; only "gift" is replaced, by gift-palace, and any
        // other name is loaded as it stands.
        sheet.Gift.Film = Film.Read(film, name => PictureOf(name == "gift" ? "gift-palace" : name));
        sheet.Gift.Play();
        // The film is already playing, and 2.5 s carry it on by 50 frames at the default rate.
        KitScenes.Show(game, sheet, seconds: 2.5);
    }

    static Bitmap PictureOf(string name) => new(Path.Combine(Documents, $"{name}.webp"));
}
