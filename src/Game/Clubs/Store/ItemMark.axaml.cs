using Avalonia.Controls;

namespace Game;

/// <summary>A lock on what the club has not bought, a tick on what it uses, and nothing on the rest.</summary>
public sealed partial class ItemMark : UserControl
{
    public ItemMark() => InitializeComponent();

    public bool isInUse { get; private set; }

    public void show(ServerThemesData item)
    {
        isInUse = item.isPurchased && item.isSelected;
        IsVisible = isInUse || !item.isPurchased;
        mark.Tone = isInUse ? Tone.Go : Tone.Deep;
        sign.Data = Art.Icon(isInUse ? "check" : "lock");
    }
}
