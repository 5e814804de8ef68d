using Avalonia.Controls;

namespace Kit;

/// <summary>What a right click on a field offers. It is filled when it opens, in the language of that moment.</summary>
sealed class FieldMenu(TextBox field) : MenuFlyout
{
    protected override void OnOpening(System.ComponentModel.CancelEventArgs args)
    {
        Items.Clear();
        Offer(KitWords.Cut, field.CanCut, field.Cut);
        Offer(KitWords.Copy, field.CanCopy, field.Copy);
        Offer(KitWords.Paste, field.CanPaste, field.Paste);
        Offer(KitWords.SelectAll, !string.IsNullOrEmpty(field.Text), field.SelectAll);
        base.OnOpening(args);
    }

    void Offer(string english, bool isPossible, Action action)
    {
        var item = new MenuItem { IsEnabled = isPossible };
        KitWords.Say(item, MenuItem.HeaderProperty, english);
        item.Click += (_, _) => action();
        Items.Add(item);
    }
}
