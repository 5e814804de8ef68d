/*
 * Unfolds a list of options under a head key and remembers the index of the chosen one. The owner
 * calls show with the options, which chooses the first; a tap on the head runs toggle, and a tap
 * on an option runs choose, which folds the list and relabels the head. The option keys are built
 * afresh at each unfolding, so only options and chosen carry state between taps.
 */
using Avalonia;
using Avalonia.Automation;
using Avalonia.Controls;
using Avalonia.Interactivity;
using Avalonia.Layout;
using Avalonia.Media;
using Avalonia.VisualTree;

namespace Game;

/// <summary>A key that shows what is chosen, and unfolds the options below itself. The first one is chosen at first.</summary>
public sealed class Dropdown : StackPanel
{
    const double headHeight = 62;
    const double optionHeight = 54;
    const double pictureWidth = 38;
    const double gap = 6;

    readonly Key head = new() { Classes = { "card" }, Height = headHeight, Tone = Tone.Blue };
    readonly StackPanel list = new() { Spacing = gap, Margin = new Thickness(18, gap, 18, 0), IsVisible = false };
    IReadOnlyList<(string text, IImage? picture)> options = [];

    public Dropdown()
    {
        Children.Add(head);
        Children.Add(list);
        head.onTap(toggle);
    }

    public int chosen { get; private set; }

    /// <summary>Empty if there is nothing to choose from.</summary>
    public string chosenText => options.ElementAtOrDefault(chosen).text ?? "";

    /// <summary>
    /// An empty list is allowed: chosen is still 0, but ElementAtOrDefault then yields a pair of
    /// nulls, so the head has no picture and chosenText is "".
    /// </summary>
    public void show(IReadOnlyList<(string text, IImage? picture)> offered)
    {
        options = offered;
        choose(0);
    }

    static void label(Key key, string text, IImage? picture, bool unfolds)
    {
        var row = new DockPanel { HorizontalSpacing = 2 * gap };
        row.Children.Add(new Image { Width = pictureWidth, Source = picture, IsVisible = picture is not null });
        if (unfolds)
            row.Children.Add(new PathIcon { Width = 22, Data = Art.Icon("down"), [DockPanel.DockProperty] = Dock.Right });
        // The lettering has to be the last child, because a DockPanel gives its remaining space to
        // the last one; the arrow is docked before it.
        row.Children.Add(new Lettering { Classes = { "amount" }, Text = Words.of(text), HorizontalAlignment = HorizontalAlignment.Left });
        key.Padding = new Thickness(14, 0);
        key.Content = row;
        AutomationProperties.SetName(key, Words.of(text));
    }

    protected override void OnAttachedToVisualTree(VisualTreeAttachmentEventArgs e)
    {
        base.OnAttachedToVisualTree(e);
        TopLevel.GetTopLevel(this)?.AddHandler(KeyDownEvent, foldByEscape, RoutingStrategies.Tunnel);
    }

    protected override void OnDetachedFromVisualTree(VisualTreeAttachmentEventArgs e)
    {
        base.OnDetachedFromVisualTree(e);
        TopLevel.GetTopLevel(this)?.RemoveHandler(KeyDownEvent, foldByEscape);
    }

    /// <summary>Before Escape closes the page. The keyboard may be in a field beside it.</summary>
    void foldByEscape(object? sender, Avalonia.Input.KeyEventArgs press)
    {
        // The handler sits on the top level and hears keys meant for other controls, so a press is
        // left alone unless this list is really on screen and no other sheet covers its own.
        if (press.Key != Avalonia.Input.Key.Escape || !list.IsEffectivelyVisible || this.FindAncestorOfType<Layers.Sheet>() is { IsCovered: true })
            return;
        fold();
        press.Handled = true;
    }

    /// <summary>Whoever has gone through the options by keys goes on from here.</summary>
    void fold()
    {
        // Focus is checked before hiding, since a hidden list can't hold it.
        if (list.IsKeyboardFocusWithin)
            FocusRing.Return(head);
        list.IsVisible = false;
    }

    void toggle()
    {
        list.Children.Clear();
        list.IsVisible = !list.IsVisible;
        // The filter reads IsVisible after the flip, so folding builds nothing. With three options
        // and chosen 1, keys for 0 and 2 appear, and each keeps its index in options, not its row.
        foreach (var (index, option) in options.Index().Where(entry => list.IsVisible && entry.Index != chosen))
        {
            var key = new Key { Classes = { "card" }, Height = optionHeight };
            label(key, option.text, option.picture, unfolds: false);
            key.onTap(() => choose(index));
            list.Children.Add(key);
        }
    }

    void choose(int index)
    {
        // Set before the head is labelled, because chosenText reads it.
        chosen = index;
        fold();
        label(head, chosenText, options.ElementAtOrDefault(index).picture, unfolds: true);
    }
}
