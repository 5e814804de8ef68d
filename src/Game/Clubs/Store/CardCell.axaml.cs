using Avalonia.Controls;
using Avalonia.Media;

namespace Game;

/// <summary>A card frame in the store, with its name in the place of a club.</summary>
public sealed partial class CardCell : UserControl
{
    public CardCell(ServerThemesData item, IImage? frame)
    {
        InitializeComponent();
        card.Picture = Clubsdatamanager.dummy;
        card.Text = Words.of(item.itemName);
        if (frame is not null)
            card.Frame = frame;
        mark.show(item);
    }
}
