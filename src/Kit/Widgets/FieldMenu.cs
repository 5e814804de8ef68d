using System.ComponentModel;
using Avalonia.Controls;

namespace Kit;

/// <summary>What a right click on a field offers. Its lines take their words when it opens, in the language of that moment.</summary>
sealed class FieldMenu : MenuFlyout
{
    readonly List<(MenuItem Item, string English, Func<bool> IsPossible)> _lines = [];

    public FieldMenu(TextBox field)
    {
        Offer(KitWords.Cut, () => field.CanCut, field.Cut);
        Offer(KitWords.Copy, () => field.CanCopy, field.Copy);
        Offer(KitWords.Paste, () => field.CanPaste, field.Paste);
        Offer(KitWords.SelectAll, () => !string.IsNullOrEmpty(field.Text), field.SelectAll);
    }

    protected override void OnOpening(CancelEventArgs args)
    {
        foreach (var (item, english, isPossible) in _lines)
        {
            KitWords.Say(item, MenuItem.HeaderProperty, english);
            item.IsEnabled = isPossible();
        }

        base.OnOpening(args);
    }

    void Offer(string english, Func<bool> isPossible, Action action)
    {
        var item = new MenuItem();
        item.Click += (_, _) => action();
        Items.Add(item);
        _lines.Add((item, english, isPossible));
    }
}
