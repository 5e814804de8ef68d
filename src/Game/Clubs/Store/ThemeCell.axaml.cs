using Avalonia.Controls;
using Avalonia.Media;

namespace Game;

/// <summary>A theme in the store, seen through an arch.</summary>
public sealed partial class ThemeCell : UserControl
{
    public ThemeCell(ServerThemesData item, IImage? theme)
    {
        InitializeComponent();
        picture.Source = theme;
        itemName.Text = Words.of(item.itemName);
        mark.show(item);
        key.Tone = mark.isInUse ? Tone.Gold : Tone.Violet;
    }
}
