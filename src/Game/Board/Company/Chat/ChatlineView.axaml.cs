/*
 * Builds one chat message in the constructor, where isOwn chooses its tone, alignment, margin and
 * the side of the face.
 */
using Avalonia;
using Avalonia.Controls;
using Avalonia.Layout;

namespace Game;

/// <summary>One line of the history. The own lines stand at the far side, in violet.</summary>
public sealed partial class ChatlineView : UserControl
{
    const double freeSide = 52;

    internal ChatlineView(Messages entry, Boardplayer? sender, bool isOwn)
    {
        InitializeComponent();
        face.showPlayer(sender?.id, sender?.picture);
        face.Ring = Palette.ToneOf((Seat)entry.locationid);
        // The warning takes the place of the name; with no known sender the name stays empty.
        senderName.Text = entry.isDoubtful ? Words.of("Perhaps not sent") : sender?.name;
        message.showLine(entry.message);
        slab.Tone = isOwn ? Tone.Mine : Tone.Card;
        slab.HorizontalAlignment = isOwn ? HorizontalAlignment.Right : HorizontalAlignment.Left;
        // The gap lies opposite the face, so long lines still show whose side they are on.
        line.Margin = isOwn ? new Thickness(freeSide, 0, 0, 0) : new Thickness(0, 0, freeSide, 0);
        DockPanel.SetDock(face, isOwn ? Dock.Right : Dock.Left);
    }
}
