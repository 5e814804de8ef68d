/*
 * Loads its layout from XAML and adds no behaviour.
 */
using Avalonia.Controls;

namespace Game;

public sealed partial class ChatlessonView : UserControl
{
    public ChatlessonView() => InitializeComponent();
}
