/*
 * Builds the list row of one conversation from its stored room, through the factory alone.
 */
using Avalonia.Automation;
using Avalonia.Controls;

namespace Game;

/// <summary>A thread as the last thing said: bright while it is unread, quiet after.</summary>
public sealed partial class ThreadRow : UserControl
{
    ThreadRow() => InitializeComponent();

    public static ThreadRow of(ChatThreadRowModel row, Action open)
    {
        var made = new ThreadRow();
        made.face.showPlayer(row.partnerId, row.image);
        made.partner.Text = row.room;
        made.time.say(TextBlock.TextProperty, () => Chattexts.GetTime(row.updatedAt));
        // The store sets lastIsNotice for a notice and for a message whose emoji is 0 or more.
        // Only those go through Words.ofLines; other messages keep the words as written.
        string lastMessage = row.lastIsNotice ? Words.ofLines(row.lastMessage) : row.lastMessage;
        made.last.showWritten(Chattexts.shortened(lastMessage));
        made.unread.Text = Badge.TextOf(row.unReadCount);
        made.bubble.Tone = row.unReadCount > 0 ? Tone.Card : Tone.Night;
        made.key.onTap(open);
        AutomationProperties.SetName(made.key, $"{row.room}: {Chattexts.spoken(lastMessage)}");
        made.key.Explain(() => made.unread.Text);
        return made;
    }
}
