/*
 * Draws the Kit's elements one scene at a time, each over a freshly launched client. A scene
 * builds its view, with text from Say and faces from FaceOf, and hands it to Show, which launches
 * the game, lays the view over the window and runs frames. Popups go through ShowOverPage, which
 * calls Show for a page first and then puts the popup on top. The game must therefore come in
 * unlaunched.
 */
using Avalonia.Controls;
using Avalonia.Input;

namespace Scenes;

/// <summary>The Kit alone: its elements, its solid pieces and each page pattern.</summary>
public static class KitScenes
{
    /// <summary>
    /// FaceOf picks by remainder, so with these eight heads player 1 gets the beard and player 8
    /// starts again at the woman.
    /// </summary>
    static readonly string[] Heads = ["woman", "beard", "scarf", "turban", "fox", "girl", "man-dark", "panda"];

    /// <summary>Lays a view over a game that has just been launched, in its direction of reading.</summary>
    public static T Show<T>(Testgame game, T view, double seconds = .15) where T : Control
    {
        // Window is null until Launch has run, so this has to come first.
        game.Launch();
        // Children are drawn in order, so the wall lies behind the view and hides the page below.
        game.Window.layers.Show(new Panel { Children = { new Wall(), view }, [Layers.IsStillProperty] = true }, Level.Alert);
        game.Window.Show();
        game.Window.UpdateLayout();
        // At the default frame of .05 s, .15 s makes three frames.
        game.Pass(seconds);
        return view;
    }

    [Scene("kit-sheet")]
    static void Sheet(Testgame game) => Show(game, new KitSheet()).FocusedField.Focus();

    /// <summary>
    /// Six seconds are 120 frames at the default rate. Focus is given as if by the Tab key, so that
    /// the key shows its keyboard focus, which a plain Focus call need not do.
    /// </summary>
    [Scene("kit-widgets")]
    static void Widgets(Testgame game) => Show(game, new WidgetSheet(), seconds: 6).FocusedKey.Focus(NavigationMethod.Tab);

    [Scene("kit-pieces")]
    static void Pieces(Testgame game) => Show(game, new PieceSheet());

    [Scene("kit-room")]
    static void Room(Testgame game)
    {
        var rows = new Rows();
        // The amounts fall by 97 a place, from 49,903 at place 1 to 1,500 at place 500, so a
        // longer list would reach negative amounts after place 515.
        rows.Show(Enumerable.Range(1, 500), place => new ListRow
        {
            Place = $"{place}",
            Lead = FaceOf(place),
            Text = Say($"Player {place}", $"اللاعب {place}"),
            Content = new Amount { Picture = Art.Picture("star"), Text = $"{50_000 - place * 97:N0}" },
        });
        var help = new Kit.Key { Classes = { "round" }, Icon = Art.Icon("question"), [ToolTip.TipProperty] = "How it works" };
        Show(game, new Kit.Room { Title = Say("Rankings", "الترتيب"), House = House.Honour, Action = help, Content = rows });
    }

    [Scene("kit-tab-page")]
    static void TabPage(Testgame game)
    {
        string[] pictures = ["stacks-1", "coins-2", "pot", "chest", "chest-open", "vault"];
        var rows = new Rows { Columns = 3, Spacing = 14 };
        // Twelve packages go twice round the six pictures. Number 2 is busy and number 4 carries
        // the label, so both special states are seen beside plain ones.
        rows.Show(Enumerable.Range(0, 12), number => new Kit.Package
        {
            Picture = Art.Picture(pictures[number % pictures.Length]),
            Text = $"{5 + number * 23}K",
            Price = $"${number * 5}.99",
            Label = number == 4 ? Say("Best value", "أفضل قيمة") : null,
            IsBusy = number == 2,
        });
        Show(game, new Kit.TabPage { House = House.Shop, Content = rows });
    }

    [Scene("kit-tray")]
    static void Tray(Testgame game)
    {
        var rows = new Rows { Columns = 7, Height = 300, Padding = default };
        // The 28 names fill four rows of seven; the eighth gift opens the second row, followed by
        // emojis.
        string[] names = [.. Enumerable.Range(0, 8).Select(i => $"gift-{i}"), .. Enumerable.Range(0, 20).Select(i => $"emoji-{i}")];
        rows.Show(names, name => new Image { Height = 60, Source = Art.Picture(name) });
        ShowOverPage(game, new Kit.Tray { Header = Say("Gifts", "الهدايا"), Ribbon = Tone.Gold, Content = rows });
    }

    [Scene("kit-question")]
    static void Question(Testgame game) => ShowOverPage(game, new Kit.Question
    {
        Picture = Art.Picture("door"),
        Text = Say("Leave the game? Your bet of 2,500 coins is lost.", "هل تغادر اللعبة؟ ستخسر رهانك."),
        NoText = Say("Leave", "غادر"),
        YesText = Say("Stay", "ابق"),
    });

    [Scene("kit-cover")]
    static void Cover(Testgame game) => ShowOverPage(game, new Kit.Cover { Text = Say("Connecting, please wait", "جار الاتصال") });

    [Scene("kit-banner")]
    static void Banner(Testgame game) => Show(game, new Kit.Banner
    {
        Lead = FaceOf(1),
        Title = Say("Omar", "عمر"),
        Text = Say("challenges you to a game of Blitz", "يتحداك في لعبة سريعة"),
        NoText = Say("Later", "لاحقاً"),
        YesText = Say("Play", "العب"),
    });

    [Scene("kit-toast")]
    static void Toast(Testgame game)
    {
        // The client must be running before the banner is called, so the terrace is shown first.
        Show(game, new Terrace());
        Genericbanner.banner.hideNotificationBanner(Say("Not enough coins for this bet", "عملاتك لا تكفي لهذا الرهان"), picture: "coin");
        game.Pass(1);
    }

    /// <summary>
    /// Views are built before Show launches the client, so the language comes from the static
    /// FirstLanguage, which has to be set before the scene runs. Any language but Arabic gives the
    /// English text.
    /// </summary>
    static string Say(string english, string arabic) => Testgame.FirstLanguage == Language.arabic ? arabic : english;

    static Face FaceOf(int number) => new() { PlayerId = $"{number}", Picture = Art.Picture($"head-{Heads[number % Heads.Length]}") };

    static void ShowOverPage(Testgame game, Control popup)
    {
        Show(game, new PieceSheet());
        // The popup shares the Alert level with the page, and lies over it because it is added
        // later.
        game.Window.layers.Show(popup, Level.Alert);
        game.Pass(.5);
    }
}
