using Avalonia.Controls;

namespace Game;

/// <summary>One line about the player, to be changed: the name or the bio.</summary>
public sealed partial class TexteditorView : UserControl
{
    public TexteditorView() => InitializeComponent();
}
