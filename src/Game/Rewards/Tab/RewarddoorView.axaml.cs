/*
 * Draws one reward door: of sets what stays the same, and refresh, called repeatedly by the
 * Rewards tab, copies what changes.
 */
using Avalonia.Controls;

namespace Game;

/// <summary>An arch with a picture in it, and a plate below that tells how things stand.</summary>
public sealed partial class RewarddoorView : UserControl
{
    public RewarddoorView() => InitializeComponent();

    public static RewarddoorView of(Rewarddoor door)
    {
        var view = new RewarddoorView();
        view.title.say(door.title);
        view.key.sayName(door.title);
        view.key.onTap(door.open);
        view.picture.Source = Art.Picture(door.picture);
        return view;
    }

    public void refresh(Rewarddoor door)
    {
        // A hidden door is asked for nothing more, so its other values may be out of date until it
        // shows again.
        IsVisible = door.isShown();
        if (!IsVisible)
            return;

        key.IsEnabled = door.isOpen();
        arch.Tone = key.IsEnabled ? door.tone : Tone.Deep;
        detail.Text = door.detail();
        // An empty detail hides the whole plate, not just its text.
        plate.IsVisible = detail.Text != "";
        badge.Text = Badge.TextOf(door.badge());
    }
}
