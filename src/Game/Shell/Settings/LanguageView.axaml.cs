/*
 * Loads the language panel's markup; LocalizationManager fills and reads its choices.
 */
using Avalonia.Controls;

namespace Game;

public partial class LanguageView : UserControl
{
    public LanguageView() => InitializeComponent();
}
