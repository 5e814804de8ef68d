/*
 * Keeps a gift key and a mute key beside one seat's face. The constructor puts both, hidden, on
 * the shared layer; Uicontroller connects their taps and calls show to refresh them. Visibility
 * and place are set on each call, the icon, tone and tips only when the name or the mute state
 * changes.
 */
using Avalonia.Controls;

namespace Game;

/// <summary>The two small keys at the foot of another player's face: throw a gift, and mute the chat.</summary>
public sealed class Seatkeys
{
    const double besideMiddle = 23;
    const double belowMiddle = 14;

    readonly SeatPanel seat;
    (string name, bool isMuted)? shown;

    public Seatkeys(SeatPanel seat, Canvas layer)
    {
        this.seat = seat;
        layer.Children.AddRange([giftButton, mutechatButton]);
    }

    public Key giftButton { get; } = smallKey("gift");

    public Key mutechatButton { get; } = smallKey("chat");

    public void show(bool isOtherPlayer, bool takesGifts, bool isMuted)
    {
        mutechatButton.IsVisible = isOtherPlayer;
        giftButton.IsVisible = takesGifts;
        place(giftButton, besideMiddle);
        place(mutechatButton, -besideMiddle);
        // The name counts too, because the tips contain it when another player takes the seat.
        if (shown == (seat.name, isMuted))
            return;
        shown = (seat.name, isMuted);
        mutechatButton.Icon = Art.Icon(isMuted ? "chat-off" : "chat");
        mutechatButton.Tone = isMuted ? Tone.Rose : Tone.Violet;
        mutechatButton.say(ToolTip.TipProperty, () => isMuted ? Words.of("Unmute {0}", seat.name) : Words.of("Mute {0}", seat.name));
        giftButton.say(ToolTip.TipProperty, () => Words.of("A gift for {0}", seat.name));
    }

    static Key smallKey(string icon) =>
        new() { Classes = { "pin" }, Tone = Tone.Violet, Icon = Art.Icon(icon), IsVisible = false };

    void place(Key key, double fromFace)
    {
        // Centres the key on its offset, mirrored for right seats. With the face at 100 and a
        // width of 30, the gift key starts at 108 on the left side, at 62 on the right.
        Canvas.SetLeft(key, seat.faceMiddle.X + (seat.isRight ? -fromFace : fromFace) - key.Width / 2);
        Canvas.SetTop(key, seat.faceMiddle.Y + belowMiddle);
    }
}
