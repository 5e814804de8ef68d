/*
 * Runs the emoji lesson from the tapped button to the start of auto play. setUpEmoji enables the
 * button; openEmoijisPanel moves the hint to tongueKey inside the panel, and Showemoji closes the
 * panel, shows the large emoji for 1.5 seconds and then calls startAutoPlay. The hint and the
 * panel share the one tongueKey, so the hand points at the very key that answers.
 */
using Avalonia;
using Avalonia.Controls;
using Avalonia.Controls.Primitives;

namespace Game;

// The fourth board: of all emojis only the one with the tongue answers.
public sealed partial class GamePlayTutorial
{
    const int emojisInRow = 5;
    const int tongueEmoji = 12;
    const double emojiSize = 56;
    const double otherEmojiOpacity = .4;
    const double emojiSeconds = 1.5;

    readonly PanelAnimManager<Boardveil> sendEmojisPnael;
    readonly Key tongueKey = new() { Classes = { "bare" } };

    static Image emoji(int number, double opacity) =>
        new() { Source = Art.Picture($"emoji-{number}"), Width = emojiSize, Opacity = opacity };

    void openEmoijisPanel()
    {
        table.bar.emojisButton.IsEnabled = false;
        hint = tongueKey;
        instruct("Now Tap on tongue emoji to show");
        sendEmojisPnael.open();
    }

    void Showemoji()
    {
        // Disabled at once, so that a second tap cannot start auto play twice.
        tongueKey.IsEnabled = false;
        hint = null;
        sendEmojisPnael.close();
        view.ShockingEmoJi.IsVisible = true;
        Sounds.sounds.playEmojiSound(Emojikind.all[tongueEmoji].sound);
        Run(view.ShockingEmoJi.Pop);
        After(emojiSeconds, () =>
        {
            view.ShockingEmoJi.IsVisible = false;
            startAutoPlay();
        });
    }

    Boardveil buildEmojiPanel()
    {
        tongueKey.Content = emoji(tongueEmoji, 1);
        tongueKey.sayName("Tongue emoji");
        tongueKey.onTap(Showemoji, clicks: false);
        var emojis = new UniformGrid { Columns = emojisInRow, RowSpacing = 12, Margin = new Thickness(14) };
        // Index 12 in rows of 5 puts the key third in the third row.
        for (int number = 0; number < Emojikind.all.Count; number++)
            emojis.Children.Add(number == tongueEmoji ? tongueKey : emoji(number, otherEmojiOpacity));
        return TablecardView.forLesson(() => Words.of("Emojis"), emojis);
    }
}
