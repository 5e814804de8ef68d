/*
 * Loads the markup of the rules panel, which GameRuleManager fills.
 */
using Avalonia.Controls;

namespace Game;

public sealed partial class RulesView : UserControl
{
    public RulesView() => InitializeComponent();
}
