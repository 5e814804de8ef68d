using Avalonia;
using Avalonia.Controls;
using Avalonia.Controls.Primitives;

namespace Kit;

/// <summary>
/// A tray without ribbon: one picture, one sentence, two keys. The green key stands at the far side and takes Enter:
/// that is yes, unless yes is rose and costs something. Content stands above the keys.
/// </summary>
public class Question : Asking
{
    Control? _noKey;

    protected override void OnApplyTemplate(TemplateAppliedEventArgs e)
    {
        base.OnApplyTemplate(e);
        _noKey = e.NameScope.Find<Control>("PART_NoKey");
        OrderKeys();
    }

    protected override void OnPropertyChanged(AvaloniaPropertyChangedEventArgs change)
    {
        base.OnPropertyChanged(change);
        if (change.Property == YesToneProperty)
            OrderKeys();
    }

    void OrderKeys()
    {
        if (_noKey?.Parent is Panel keys)
            keys.Children.Move(keys.Children.IndexOf(_noKey), YesTone == Tone.Rose ? 1 : 0);
    }
}
