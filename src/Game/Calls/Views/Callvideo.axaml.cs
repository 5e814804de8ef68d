/*
 * Draws one player's frame: the live picture while there is one, else the portrait. showOwn and
 * showPeer differ only in where picture and speech come from, and both end in show. What was last
 * written is remembered, so callers can repeat the calls in every frame while texts and art are
 * renewed only on a change.
 */
using Avalonia;
using Avalonia.Controls;

namespace Game;

/// <summary>One player in a frame of their colour: what their camera sees, or else their living portrait.</summary>
public sealed partial class Callvideo : UserControl
{
    /// <summary>What the muted mark needs beside a caption.</summary>
    const double markWidth = 40;

    /// <summary>
    /// 3599 seconds, shown as 59:59; from 3600 on the clock stays hidden.
    /// </summary>
    const int longestOnClock = 60 * 60 - 1;

    (int seat, string name, Language language)? shownPlayer;
    (string? english, string name) shownCaption;
    /// <summary>
    /// Its initial 0 is never a shown value, so the first visible second is always written.
    /// </summary>
    int shownSeconds;

    public Callvideo() => InitializeComponent();

    public void showOwn(TableView table, VoiceRoom? room) => show(table, table.ownSeat, room?.OwnPicture, room?.IsSpeaking == true);

    public void showPeer(TableView table, int seat, VoicePeer? peer) => show(table, seat, peer?.Picture, peer?.IsSpeaking == true);

    public void showCaption(string? english, string name = "")
    {
        caption.IsVisible = english is not null;
        // Hiding leaves the text in place, so the same caption can return by visibility alone.
        if (english is null || shownCaption == (english, name))
            return;
        shownCaption = (english, name);
        captionText.say(english, name);
        captionText.FlowDirection = Callkeys.readingDirection;
        captionText.Margin = new Thickness(0, 0, frame.IsMuted ? markWidth : 0, 0);
    }

    /// <summary>The last hour of the credit, as a clock.</summary>
    public void showCredit(int seconds)
    {
        clock.IsVisible = seconds is > 0 and <= longestOnClock;
        if (!clock.IsVisible || seconds == shownSeconds)
            return;
        shownSeconds = seconds;
        // 65 seconds become 1:05.
        clockText.Text = $"{seconds / 60}:{seconds % 60:00}";
    }

    void show(TableView table, int seat, LivePicture? picture, bool isTalking)
    {
        var panel = table.seat(seat);
        if (camera.Picture != picture)
            camera.Picture = picture;
        camera.IsVisible = picture is { IsLive: true };
        portrait.IsVisible = !camera.IsVisible;
        portrait.IsTalking = isTalking;
        portrait.Picture = panel.face.Head;
        vipBorder.IsVisible = panel.isVip && caption.IsVisible && seat != table.ownSeat;
        // Everything above may change from frame to frame; what follows depends only on seat, name
        // and language. The language is part of the key because "You" is translated when it is
        // written.
        if (shownPlayer == (seat, panel.name, Words.language))
            return;
        shownPlayer = (seat, panel.name, Words.language);
        frame.Text = seat == table.ownSeat ? Words.of("You") : SeatPanel.shortened(panel.name);
        portrait.Shoulders = Art.Picture((Seat)seat == Seat.Green ? "bust-green" : "bust-blue");
        Slab.SetTone(frame, Palette.ToneOf((Seat)seat));
    }
}
