/*
 * Offers a radio button for each mode and reports the player's pick. The field marked tells a tap
 * from a change made by mark: only a key whose mode differs from it raises picked.
 */
using Avalonia.Controls;

namespace Game;

/// <summary>The modes, one of them marked.</summary>
public sealed partial class ModepickerView : UserControl
{
    readonly List<(RadioButton key, string mode)> keys = [.. Gametype.all.Select(mode => (keyOf(mode), mode))];
    string marked = "";

    public ModepickerView()
    {
        InitializeComponent();
        row.Children.AddRange(keys.Select(each => each.key));
        foreach (var (key, mode) in keys)
        {
            key.IsCheckedChanged += (_, _) =>
            {
                // The new mode is stored as the event is raised; without a subscriber the argument
                // is not evaluated and marked keeps its old value.
                if (key.IsChecked == true && mode != marked)
                    Log.Guard(() => picked?.Invoke(marked = mode));
            };
        }
    }

    /// <summary>The player has chosen another mode.</summary>
    public event Action<string>? picked;

    /// <summary>Locks the other modes.</summary>
    public void allow(Func<string, bool> isOpen)
    {
        foreach (var (key, mode) in keys)
            key.IsEnabled = isOpen(mode);
    }

    public void mark(string modeType)
    {
        // Has to come before the loop: checking the key raises IsCheckedChanged, which would
        // otherwise pass for a pick by the player.
        marked = modeType;
        foreach (var (key, mode) in keys)
            key.IsChecked = mode == modeType;
    }

    static RadioButton keyOf(string mode)
    {
        var key = new RadioButton();
        key.say(ContentControl.ContentProperty, () => Gametype.titleOf(mode));
        Shows.SetPicture(key, Gametype.pictureOf(mode));
        return key;
    }
}
