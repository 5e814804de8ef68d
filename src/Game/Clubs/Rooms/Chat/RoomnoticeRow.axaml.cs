using Avalonia.Controls;

namespace Game;

/// <summary>The welcome to a room, or its owner's announcement.</summary>
public sealed partial class RoomnoticeRow : UserControl
{
    public RoomnoticeRow() => InitializeComponent();
}
