using Avalonia.Controls;
using Avalonia.VisualTree;

namespace Game;

/// <summary>
/// A panel over the lower part of the board. It holds nobody: the own seat, its die and its clock stay in sight and within reach,
/// and on the own turn its head says so.
/// </summary>
public sealed class Tablepanel<TView> where TView : Control
{
    readonly Component owner;
    readonly Key barKey;
    readonly PanelAnimManager<TablecardView> card;
    int? shownSeconds;

    /// <param name="barKey">Is lit while the panel is open.</param>
    public Tablepanel(Component owner, Key barKey, Func<string> title, Func<TView> build, Action takeTurn)
    {
        this.owner = owner;
        this.barKey = barKey;
        card = new(owner, Level.OnPage, () =>
        {
            var made = new TablecardView();
            made.title.say(Lettering.TextProperty, title);
            made.floor.Child = build();
            made.turnKey.onTap(takeTurn, clicks: false);
            return made;
        })
        {
            onDismiss = close,
        };
    }

    /// <summary>False from the moment it begins to close, so that a second tap on one of its keys sends nothing.</summary>
    public bool isOpen => card.isOpen;

    public TView view => (TView)card.view.floor.Child!;

    public void open()
    {
        card.open();
        barKey.Tone = Tone.Gold;
    }

    public void close()
    {
        if (card.isOpen && card.view.IsKeyboardFocusWithin)
        {
            FocusRing.Return(barKey);
            barKey.FindAncestorOfType<TableView>()?.leadKeysToTurn();
        }

        card.close();
        barKey.ClearValue(Key.ToneProperty);
    }

    /// <param name="seconds">Left to the own seat; none while it has nothing to do.</param>
    public void showTurn(int? seconds)
    {
        if (!isOpen || seconds == shownSeconds)
            return;
        var key = card.view.turnKey;
        key.IsVisible = seconds is not null;
        key.say("Your turn! {0}", seconds);
        owner.Run(() => shownSeconds is null ? key.Pop() : key.Swell());
        shownSeconds = seconds;
    }
}
