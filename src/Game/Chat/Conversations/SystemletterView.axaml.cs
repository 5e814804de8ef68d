using Avalonia.Automation;
using Avalonia.Controls;

namespace Game;

/// <summary>One letter of the game. Its first line is its headline. The keyboard comes to it, so that a screen reader says it.</summary>
public sealed partial class SystemletterView : UserControl
{
    internal SystemletterView(Chatmessage message)
    {
        InitializeComponent();
        string text = Words.ofLines(message.message);
        string[] lines = text.Split('\n', 2);
        AutomationProperties.SetName(this, text);
        headline.Text = lines[0];
        more.Text = lines.ElementAtOrDefault(1);
        more.IsVisible = lines.Length > 1;
        time.say(TextBlock.TextProperty, () =>
            $"{Chattexts.nameOf(Chattexts.dayOf(message.updatedAt))}  {Chattexts.clockOf(message.updatedAt)}");
    }
}
