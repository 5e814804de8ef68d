/*
 * Makes the rows for the system room and for friend requests out of their stored rooms. Each
 * factory picks the picture, tone and news; the private constructor fills what both share, and
 * saying adds name and news and returns the same row, so the calls chain.
 */
using Avalonia.Automation;
using Avalonia.Controls;

namespace Game;

/// <summary>One of the two rows that head the thread list.</summary>
public sealed partial class NoticeRow : UserControl
{
    NoticeRow(ChatThreadRowModel row, string pictureName, Tone tone, Action open)
    {
        InitializeComponent();
        picture.Source = Art.Picture(pictureName);
        time.say(TextBlock.TextProperty, () => Chattexts.GetTime(row.updatedAt));
        key.Tone = tone;
        key.Badge = Badge.TextOf(row.unReadCount);
        key.onTap(open);
    }

    public static NoticeRow ofSystem(ChatThreadRowModel row, Action open)
    {
        // The key's spoken name is made from this whole letter, while the row shows only the
        // shortened one.
        string letter = Words.ofLines(row.lastMessage);
        var made = new NoticeRow(row, "bell", Tone.Violet, open).saying("System", Chattexts.shortened(letter));
        AutomationProperties.SetName(made.key, $"{Words.of("System")}: {Chattexts.spoken(letter)}");
        return made;
    }

    public static NoticeRow ofRequests(ChatThreadRowModel row, Action open) => new NoticeRow(row, "invitation", Tone.Teal, open)
        .saying("Friend Requests", row.unReadCount > 0 ? Words.of("Waiting for your answer") : Words.of("No Friend Requests"));

    NoticeRow saying(string name, string news)
    {
        title.say(Lettering.TextProperty, () => Words.of(name));
        key.sayName(name);
        last.Text = news;
        return this;
    }
}
