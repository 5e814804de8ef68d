using Avalonia.Controls;

namespace Game;

/// <summary>The three modes, one of them marked.</summary>
public sealed partial class ModepickerView : UserControl
{
    string marked = "";

    public ModepickerView()
    {
        InitializeComponent();
        foreach (var (key, mode) in keys)
        {
            key.IsCheckedChanged += (_, _) =>
            {
                if (key.IsChecked == true && mode != marked)
                    Log.Guard(() => picked?.Invoke(marked = mode));
            };
        }
    }

    /// <summary>The player has chosen another mode.</summary>
    public event Action<string>? picked;

    (RadioButton key, string mode)[] keys =>
        [(buttonClassic, Gametype.classic), (buttonArrow, Gametype.arrow), (buttonQuick, Gametype.quick)];

    /// <summary>Locks the other modes.</summary>
    public void allow(Func<string, bool> isOpen)
    {
        foreach (var (key, mode) in keys)
            key.IsEnabled = isOpen(mode);
    }

    public void mark(string modeType)
    {
        marked = modeType;
        foreach (var (key, mode) in keys)
            key.IsChecked = mode == modeType;
    }
}
