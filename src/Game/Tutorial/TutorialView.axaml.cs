/*
 * Loads the markup of the tutorial page that GamePlayTutorial mounts.
 */
using Avalonia.Controls;

namespace Game;

public sealed partial class TutorialView : UserControl
{
    public TutorialView() => InitializeComponent();
}
