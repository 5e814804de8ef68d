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
        made.last.showWritten(Chattexts.shortened(row.lastIsNotice ? Words.ofLines(row.lastMessage) : row.lastMessage));
        made.unread.Text = Badge.TextOf(row.unReadCount);
        made.bubble.Tone = row.unReadCount > 0 ? Tone.Card : Tone.Night;
        made.key.onTap(open);
        AutomationProperties.SetName(made.key, $"{row.room}: {made.last.Text}");
        return made;
    }
}
