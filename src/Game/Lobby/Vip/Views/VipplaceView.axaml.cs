/*
 * Wraps a VipseatView with the extras of the waiting room. Each show call passes the player on to
 * the inner seat, which remembers who sits there, and sets tone and keys by whether that player is
 * the own one. The bubble is opened by showBubble and closed by its timer or by a change of
 * player.
 */
using System.Globalization;
using Avalonia.Controls;

namespace Game;

/// <summary>A seat of the waiting room, with its bubble, the host's key that removes a guest and the own key for phrases.</summary>
public sealed partial class VipplaceView : UserControl
{
    const int longestName = 9;
    const int keptLetters = 7;

    public VipplaceView()
    {
        InitializeComponent();
        seat.freeSeatButton.Tone = Tone.Night;
        seat.freeSeatButton.sayName("Empty");
    }

    public void show(VipBoardPlayerRow? player, bool isHostsSeat, bool mayRemove)
    {
        // Must come before seat.show, which overwrites the player compared here; a refresh with
        // the same player leaves an open bubble alone.
        if (player?._id != seat.player?._id)
            chatBubble.IsVisible = false;
        seat.show(player, isHostsSeat, player is null ? null : shortened(player.name));
        niche.Tone = player switch
        {
            null => Tone.Deep,
            { isOwn: true } => Tone.Blue,
            _ => Tone.Rose,
        };
        removeButton.IsVisible = mayRemove && player is { isOwn: false };
        removeButton.sayName("Remove {0}", player?.name);
        chatButton.IsVisible = player is { isOwn: true };
    }

    public void showBubble(string text)
    {
        bubbleText.say(text);
        chatBubble.IsVisible = true;
        chatBubble.Pop();
    }

    /// <summary>
    /// A late timer can't close the bubble of somebody who has since taken the seat.
    /// </summary>
    public void disableMessageBubble(string playerId) => chatBubble.IsVisible &= seat.player?._id != playerId;

    /// <summary>
    /// Counts text elements, so a combined emoji is not cut apart: nine stay whole, ten become the
    /// first seven and " ...".
    /// </summary>
    static string shortened(string name) =>
        new StringInfo(name) is { LengthInTextElements: > longestName } letters
            ? letters.SubstringByTextElements(0, keptLetters) + " ..."
            : name;
}
