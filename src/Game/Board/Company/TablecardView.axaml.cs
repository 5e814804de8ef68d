using Avalonia.Controls;

namespace Game;

public sealed partial class TablecardView : UserControl
{
    public TablecardView() => InitializeComponent();

    /// <summary>As a lesson shows it: on the darkened board, and with no way out but through the lesson.</summary>
    public static Boardveil forLesson(Func<string> title, Control content)
    {
        var card = new TablecardView { Margin = default };
        card.title.say(Lettering.TextProperty, title);
        card.floor.Child = content;
        card.closeKey.IsVisible = false;
        return new Boardveil(card);
    }
}
