/*
 * Loads the markup whose emojis and predefinedTextMessage parts Uicontroller fills with keys.
 */
using Avalonia.Controls;

namespace Game;

public sealed partial class EmojisView : UserControl
{
    public EmojisView() => InitializeComponent();
}
