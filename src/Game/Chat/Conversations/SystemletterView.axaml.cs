using Avalonia.Controls;

namespace Game;

/// <summary>One letter of the game. Its first line is its headline.</summary>
public sealed partial class SystemletterView : UserControl
{
    internal SystemletterView(Chatmessage message)
    {
        InitializeComponent();
        string[] lines = Words.ofLines(message.message).Split('\n', 2);
        headline.Text = lines[0];
        more.Text = lines.ElementAtOrDefault(1);
        more.IsVisible = lines.Length > 1;
        time.say(TextBlock.TextProperty, () =>
            $"{Chattexts.nameOf(Chattexts.dayOf(message.updatedAt))}  {Chattexts.clockOf(message.updatedAt)}");
    }
}
