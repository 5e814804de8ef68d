/*
 * Loads its markup and adds no logic of its own.
 */
using Avalonia.Controls;

namespace Game;

public sealed partial class ChatView : UserControl
{
    public ChatView() => InitializeComponent();
}
