using Avalonia;
using Avalonia.Controls;
using Avalonia.Input;
using Avalonia.Interactivity;
using Avalonia.VisualTree;

namespace Game;

// What the table hears from the whole window: Space and Enter roll or end auto play, and a tap beside the bubble closes it.
public sealed partial class TableView
{
    const string knowsKeyPreference = "rolledbykey";
    const double secondsBetweenWords = 2;
    const double secondsOfWriting = 10;

    TopLevel? window;

    /// <summary>Whoever types on when the chat has closed doesn't mean to play with the next blank.</summary>
    Countdown typing;

    /// <summary>Since the last letter in a field. Later a letter is a slip of somebody who plays by keys.</summary>
    Countdown writing;

    /// <summary>Nothing was clicked or written since the keyboard was in use, so the focus follows the turn.</summary>
    bool playsByKeys;

    bool hasOfferedRoll;
    bool wasCovered;

    bool canEndAuto => bar.autoSwitch is { IsEffectivelyEnabled: true, IsEffectivelyVisible: true };

    /// <summary>A panel or a question lies over it.</summary>
    public bool isCovered => this.FindAncestorOfType<Layers.Sheet>() is { IsCovered: true };

    bool canLeadKeys => playsByKeys && !isCovered && window?.FocusManager.GetFocusedElement() is not TextBox;

    /// <summary>The first roll of a game names its key, until the player has used that once.</summary>
    public void hintAtRollKey()
    {
        bool canRoll = seat(ownSeat).die.canRoll;
        if (canRoll && !hasOfferedRoll)
            bar.keyHint.IsVisible = !Device.Preferences.Has(knowsKeyPreference);
        bar.keyHint.IsVisible &= canRoll;
        hasOfferedRoll |= canRoll;
    }

    /// <summary>While the player plays by keys, the focus follows what is to be done. False if it can't.</summary>
    public bool leadKeysTo(Control control) => canLeadKeys && FocusRing.Set(control, isShown: true);

    /// <summary>
    /// Without a ring, for Space rolls from anywhere. But a key that was reached by Tab would take Space for itself. Only at the start a
    /// screen reader names the die: later that would cut off what the others have rolled.
    /// </summary>
    public void leadKeysToDie() => leadKeysQuietlyTo(window?.FocusManager.GetFocusedElement() is null ? seat(ownSeat).die : rest);

    /// <summary>A panel gives the keyboard back to the key that has opened it. In the own turn the game takes it from there.</summary>
    public void leadKeysToTurn()
    {
        if (seat(ownSeat).die.canRoll)
            leadKeysToDie();
        else
            focusFirstOf(board.Pawns.Index().Where(each => each.Item.IsEnabled).Select(each => each.Index));
    }

    public void followCover()
    {
        bool isUncovered = wasCovered && !isCovered;
        wasCovered = isCovered;
        if (isUncovered)
            leadKeysToTurn();
    }

    protected override void OnAttachedToVisualTree(VisualTreeAttachmentEventArgs e)
    {
        base.OnAttachedToVisualTree(e);
        window = TopLevel.GetTopLevel(this);
        window?.AddHandler(KeyDownEvent, rollByKey, RoutingStrategies.Tunnel);
        window?.AddHandler(TextInputEvent, noteTyping, RoutingStrategies.Tunnel);
        window?.AddHandler(PointerPressedEvent, followPress, RoutingStrategies.Tunnel);
        window?.AddHandler(PointerReleasedEvent, endAutoByDie, RoutingStrategies.Tunnel);
    }

    protected override void OnDetachedFromVisualTree(VisualTreeAttachmentEventArgs e)
    {
        base.OnDetachedFromVisualTree(e);
        window?.RemoveHandler(KeyDownEvent, rollByKey);
        window?.RemoveHandler(TextInputEvent, noteTyping);
        window?.RemoveHandler(PointerPressedEvent, followPress);
        window?.RemoveHandler(PointerReleasedEvent, endAutoByDie);
    }

    static bool isSteeredByKeys(Control control) => control.IsEffectivelyEnabled && FocusRing.IsOn(control);

    /// <summary>
    /// A text field keeps its keys, and so does a key that was reached by Tab; one that was only clicked does not. But Space ends auto play
    /// from any key: a screen reader says so.
    /// </summary>
    void rollByKey(object? sender, KeyEventArgs e)
    {
        var die = seat(ownSeat).die;
        bool isForAuto = canEndAuto && e.Key == Avalonia.Input.Key.Space;
        bool isTaken = e.Source is TextBox || (!isForAuto && e.Source is Button focused && focused != die && isSteeredByKeys(focused));
        bool plays = !isCovered && e.Key is Avalonia.Input.Key.Space or Avalonia.Input.Key.Enter;
        playsByKeys = !Client.window.layers.IsPointedAt;
        if (e.Key == Avalonia.Input.Key.Tab && rest.IsFocused)
            die.Focus(); // From there Tab goes on.
        e.Handled |= plays && typing.IsRunning && e.Source is not TextBox;
        if (e.Key is Avalonia.Input.Key.Escape or Avalonia.Input.Key.Tab or Avalonia.Input.Key.Enter)
            typing = default;
        if (e.Handled || !plays || isTaken)
            return;
        bool canRoll = die is { canRoll: true, IsEffectivelyVisible: true };
        if (canRoll)
            pressDie();
        else if (canEndAuto)
            bar.autoSwitch.press();
        else
            askForRing();
        e.Handled = canRoll || canEndAuto || e.Key == Avalonia.Input.Key.Space;
    }

    /// <summary>Whoever has clicked so far sees first which pawn would move. With nothing to do, they still have the next choice to click.</summary>
    void askForRing()
    {
        playsByKeys = true;
        leadKeysToTurn();
        clock.After(0, () => playsByKeys = !Client.window.layers.IsPointedAt);
    }

    void leadKeysQuietlyTo(Control control)
    {
        if (canLeadKeys)
            control.Focus();
    }

    void noteTyping(object? sender, TextInputEventArgs e)
    {
        if (e.Source is TextBox)
            writing = Countdown.Of(secondsOfWriting);
        else if (!writing.IsRunning || string.IsNullOrWhiteSpace(e.Text))
            return;
        playsByKeys = false;
        typing = Countdown.Of(secondsBetweenWords);
    }

    void pressDie()
    {
        Device.Preferences.SetInt(knowsKeyPreference, 1);
        seat(ownSeat).die.press();
    }

    /// <summary>A screen reader says at once what gets the keyboard, and cuts off all else. So the own news come with the pawn's name.</summary>
    void focusFirstOf(IEnumerable<int> pawnIds)
    {
        if (!pawnIds.Any() || !canLeadKeys)
            return;
        int first = pawnIds.FirstOrDefault(id => pawn(id).IsFocused, pawnIds.Min());
        if (FocusRing.IsOn(pawn(first)))
            return;
        namePawn(first, [.. ownNews]);
        ownNews.Clear();
        Device.Announcer.Forget(course);
        FocusRing.Set(pawn(first), isShown: true);
    }

    void followPress(object? sender, PointerPressedEventArgs e)
    {
        playsByKeys = false;
        typing = default;
        if (e.Source == bubble || bubble.IsVisualAncestorOf(e.Source as Visual))
            return;
        if (bubble.IsKeyboardFocusWithin && bubblePawn is { } id)
            pawn(id).Focus(NavigationMethod.Pointer);
        closeBubble();
    }

    /// <summary>Auto play may have begun just before, or while the button was down.</summary>
    void endAutoByDie(object? sender, PointerReleasedEventArgs e)
    {
        var die = seat(ownSeat).die;
        if (canEndAuto && !isCovered && !die.canRoll && new Rect(die.Bounds.Size).Contains(e.GetPosition(die)))
            bar.autoSwitch.press();
    }
}
