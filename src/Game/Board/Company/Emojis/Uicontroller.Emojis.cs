/*
 * Builds and opens the panel of emojis and quick messages, and sends the chosen emoji. Each kind
 * of key has its own limit, ownEmojis and ownLines, so one row can be disabled while the other
 * still works. A chosen emoji is sent and also shown here at once, because the player's own ones
 * don't come back from the server.
 */
using Avalonia;
using Avalonia.Controls;

namespace Game;

// The panel with the emojis and the quick messages.
public sealed partial class Uicontroller
{
    Tablepanel<EmojisView> sendEmojisPnael = null!;

    public void showEmoji(int seat, int index)
    {
        // The index must lie within Emojikind.all; the listener checks the received ones, and the
        // keys only give valid ones.
        speech[seat].showEmoji(index);
        Sounds.sounds.playEmojiSound(Emojikind.all[index].sound);
    }

    EmojisView buildEmojisPanel()
    {
        var panel = new EmojisView();
        panel.emojis.Children.AddRange(Emojikind.keys(sendEmoji));
        foreach (var (index, line) in Chatlines.predefinedMessages.Index())
        {
            var key = new Key { Classes = { "small" }, FontSize = 18, Padding = new Thickness(8, 0), Tone = Tone.Violet };
            // The key shows the result of wordsOf, but the press passes the index, and the line
            // itself is what gets sent.
            key.say(ContentControl.ContentProperty, () => Chatlines.wordsOf(line));
            key.onTap(() => onPredefinedMessagesSend(index), clicks: false);
            panel.predefinedTextMessage.Children.Add(key);
        }

        return panel;
    }

    void openEmoijisPanel()
    {
        closeCompanyPanels();
        sendEmojisPnael.open();
        showEmojisPanel();
        FocusRing.Lead(Client.window, sendEmojisPnael.view);
        connection.CallFireBase("emoji_button_pressed");
    }

    /// <summary>The keys wait until the others would see what they send.</summary>
    void showEmojisPanel()
    {
        sendEmojisPnael.view.emojis.IsEnabled = !ownEmojis.isUsedUp;
        sendEmojisPnael.view.predefinedTextMessage.IsEnabled = !ownLines.isUsedUp;
    }

    void closeEmoijisPanel() => sendEmojisPnael.close();

    void sendEmoji(int index)
    {
        // The panel is checked first, so a press on a closed panel doesn't count against the
        // limit.
        if (!sendEmojisPnael.isOpen || !ownEmojis.letsThrough())
            return;
        closeEmoijisPanel();
        state.send("sendEmoji", Json.write(new Emojis(ownSeat, index), Boardrecords.Default.Emojis));
        speech[ownSeat].hideLine();
        showEmoji(ownSeat, index);
        connection.CallFireBase($"emoji_number_{index}_sent", "send_emoji");
    }

    public sealed record Emojis(int senderLocationId, int emojiIndex);
}
