/*
 * Shows the rules in a panel with a tab for each mode and a last one for teams. The text lies in
 * static tables, and gameTypes joins them so that an entry's index is also the index of its tab.
 * Both ways to a page, open with a mode and a tap on a tab, end in OnChangePanel, which clears the
 * page and builds its rows anew.
 */
using Avalonia;
using Avalonia.Controls;
using Avalonia.Controls.Primitives;
using Avalonia.Layout;
using Avalonia.Media;
using Rules;

namespace Game;

/// <summary>The rules, a page for each kind of game.</summary>
public sealed class GameRuleManager
{
    /// <summary>
    /// Has to stand above gameTypes: static fields are initialized in the order of the text, and
    /// linesOf spreads this table while gameTypes is being filled. Further down it would still be
    /// null then.
    /// </summary>
    static readonly (string picture, string text)[] everyGame =
    [
        ("swords", "Land on a rival's pawn to send it back to its nest, and roll again."),
        ("star", "Pawns on a star are safe, and so are two pawns of one colour on one square."),
        ("die-hero", "A six lets you roll again. A third six in a row ends your turn."),
        ("hourglass", "When your time runs out, the game plays for you until you take over again."),
    ];

    /// <summary>
    /// Read directly by the initializer of gameTypes, so it has to stand above that as well.
    /// </summary>
    static readonly (string picture, string text)[] teams =
    [
        ("handshake", "Partners sit opposite each other and never capture each other's pawns."),
        ("trophy", "The team wins when both partners have finished."),
        ("friends", "Once you have finished, your rolls move your partner's pawns."),
        ("money", "The winners share the prize."),
    ];

    /// <summary>The modes in their order, and the teams.</summary>
    static readonly (Func<string> title, (string picture, string text)[] lines)[] gameTypes =
    [
        .. Gametype.all.Select(mode => ((Func<string>)(() => Gametype.titleOf(mode)), linesOf(Gametype.modeOf(mode)))),
        (() => Words.of("Teams"), teams),
    ];

    readonly PanelAnimManager<RulesView> panel;

    public GameRuleManager(Component owner) => panel = new(owner, Level.Question, build) { onDismiss = () => EnablePanel(false) };

    public void open(string modeType)
    {
        // The mode's number serves as the tab's index, which holds only while Gametype.all lists
        // the modes in the order of the enum. The page is filled before the panel is shown.
        OnChangePanel((int)Gametype.modeOf(modeType));
        EnablePanel(true);
    }

    public void EnablePanel(bool isEnable) => panel.show(isEnable);

    /// <summary>
    /// A mode without an arm here throws, and as gameTypes calls this for each mode in its
    /// initializer, the whole class would then be unusable.
    /// </summary>
    static (string picture, string text)[] linesOf(Mode mode) => mode switch
    {
        Mode.Classic =>
        [
            ("trophy", "Be the first to bring all four pawns home."),
            ("die-6", "It takes a six to leave the nest."),
            ("house", "Home must be hit exactly. Each pawn that arrives earns another roll."),
            .. everyGame,
        ],
        Mode.Arrow =>
        [
            ("trophy", "Be the first to bring all four pawns home."),
            ("bolt", "Land on the tail of an arrow to glide to its head, and roll again."),
            ("die-6", "It takes a six to leave the nest."),
            ("house", "Home must be hit exactly. Each pawn that arrives earns another roll."),
            .. everyGame,
        ],
        Mode.Quick =>
        [
            ("trophy", "Be the first to bring one pawn home."),
            ("rocket", "One pawn starts on the track. The others need a six."),
            ("lock", "Your way home is locked until you have captured a pawn. Until then you go round."),
            ("bolt", "Land on the tail of an arrow to glide to its head, and roll again."),
            .. everyGame,
        ],
    };

    static Slab rowOf((string picture, string text) line)
    {
        var sentence = new TextBlock { TextWrapping = TextWrapping.Wrap, VerticalAlignment = VerticalAlignment.Center, FontSize = 16 };
        sentence.say(line.text);
        var row = new DockPanel { Margin = new Thickness(12, 7), HorizontalSpacing = 12 };
        row.Children.AddRange([new Image { Width = 46, Height = 46, Source = Art.Picture(line.picture) }, sentence]);
        return new Slab { Tone = Tone.Card, Lip = 5, Shade = .5, CornerRadius = new CornerRadius(22), Child = row };
    }

    RulesView build()
    {
        var made = new RulesView();
        foreach (var (title, _) in gameTypes)
        {
            var tab = new TabStripItem();
            tab.say(ContentControl.ContentProperty, title);
            made.tabs.Items.Add(tab);
        }

        // Subscribed only after the tabs are in, so that a selection made while they are added
        // can't reach OnChangePanel, which needs the view that is still being built here.
        made.tabs.SelectionChanged += (_, _) => OnChangePanel(made.tabs.SelectedIndex);
        return made;
    }

    void OnChangePanel(int val)
    {
        // A tab strip without a selection reports -1.
        if (val < 0 || val >= gameTypes.Length)
            return;
        var view = panel.view;
        // If this changes the selection, SelectionChanged calls the method once more from within.
        // That inner call finds the index already set and goes no deeper; the outer one then
        // clears the page again, so no row appears twice.
        view.tabs.SelectedIndex = val;
        view.page.Children.Clear();
        view.page.Children.AddRange(gameTypes[val].lines.Select(rowOf));
        view.scroller.ScrollToHome();
    }
}
