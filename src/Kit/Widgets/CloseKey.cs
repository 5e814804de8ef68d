using Avalonia.Controls;
using Avalonia.Interactivity;
using Engine;

namespace Kit;

/// <summary>For a panel that is no <see cref="Tray"/>: a round key that closes it all the same.</summary>
public class CloseKey : Key
{
    public CloseKey()
    {
        Classes.Add("round");
        Icon = Art.Icon("close");
        Tone = Tone.Rose;
        KitWords.Say(this, ToolTip.TipProperty, KitWords.Close);
    }

    protected override void OnClick()
    {
        base.OnClick();
        Log.Guard(() =>
        {
            Widget.AnyKeyTapped?.Invoke();
            RaiseEvent(new RoutedEventArgs(Tray.ClosedEvent));
        });
    }
}
