/*
 * Checks that the exclamation mark ending a right-to-left sentence is drawn to the left of the
 * character before it, whether that is a Latin letter, a digit or an Arabic letter.
 */
using Avalonia.Controls;
using Avalonia.Media;

namespace Game.Tests;

public class SentenceEndTests
{
    [AvaloniaTheory]
    [InlineData("شكرًا يا Zainab!")]
    [InlineData("شكرًا يا Zainab! 😊")]
    [InlineData("المستوى 14!")]
    [InlineData("شكرًا يا زينب!")]
    public void The_signs_at_the_end_of_an_Arabic_sentence_stand_at_its_left(string sentence)
    {
        using var game = new Testgame();
        var text = new TextBlock { FlowDirection = FlowDirection.RightToLeft };
        KitScenes.Show(game, new StackPanel { Children = { text } });
        text.showWritten(sentence);
        game.Window.UpdateLayout();

        // In "14!" the mark must stand left of the 4. It is searched for, because an emoji may
        // follow it.
        Assert.True(LeftOf(sentence.IndexOf('!')) < LeftOf(sentence.IndexOf('!') - 1));

        double LeftOf(int letter) => text.TextLayout.HitTestTextPosition(letter).Left;
    }
}
