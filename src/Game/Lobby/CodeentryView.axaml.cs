/*
 * Loads its markup on construction; Codelinks reads the typed text.
 */
using Avalonia.Controls;

namespace Game;

public sealed partial class CodeentryView : UserControl
{
    public CodeentryView() => InitializeComponent();
}
