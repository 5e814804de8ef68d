using Avalonia.Controls;

namespace Game;

/// <summary>A line of talk in a room, with what it quotes.</summary>
public sealed partial class RoomtalkRow : UserControl
{
    public RoomtalkRow() => InitializeComponent();
}
