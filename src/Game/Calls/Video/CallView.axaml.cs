using Avalonia;
using Avalonia.Controls;

namespace Game;

/// <summary>
/// All panels of a call. The videos lie on the two nests that a game of two leaves empty, keys and notices where those seats
/// would be: no square and no die is ever hidden.
/// </summary>
public sealed partial class CallView : UserControl
{
    /// <summary>On the board, clockwise from the bottom left like the seats.</summary>
    static readonly Point[] nests = [new(16, 312), new(16, 16), new(312, 16), new(312, 312)];

    (string? english, string name) shownNotice;

    public CallView() => InitializeComponent();

    /// <summary>Puts itself on the table, below the bubble in which a value is chosen.</summary>
    public CallView(TableView table, int peerSeat) : this()
    {
        int[] emptySeats =
        [
            .. Enumerable.Range(1, Rules.Seats.Count - 1)
                .Select(step => (table.ownSeat + step) % Rules.Seats.Count)
                .Where(seat => seat != peerSeat),
        ];
        place(table, emptySeats[0], peerVideo, peerKeys, notice);
        place(table, emptySeats[1], ownVideo, ownKeys);
        ClipToBounds = false;
        table.corners.Children.Add(this);
    }

    public void showPhase(Callphase phase, bool isEnlarged = false)
    {
        bool isInvited = phase == Callphase.invited;
        bool isConnected = phase == Callphase.connected;
        bool isInRoom = phase != Callphase.idle && !isInvited;
        reveal(peerVideo, phase != Callphase.idle && !isEnlarged);
        reveal(ownVideo, isInRoom && !isEnlarged);
        reveal(peerKeys, isInvited || isConnected);
        reveal(ownKeys, isInRoom);
        reveal(enlarged, isEnlarged);
        acceptKey.IsVisible = isInvited;
        declineKey.IsVisible = isInvited;
        peerSoundKey.IsVisible = isConnected;
        peerEnlargeKey.IsVisible = isConnected && !isEnlarged;
        ownEnlargeKey.IsVisible = !isEnlarged;
    }

    public void showNothing()
    {
        showPhase(Callphase.idle);
        showNotice(null);
    }

    /// <summary>Without a text the notice goes.</summary>
    public void showNotice(string? english, string? picture = null, string name = "")
    {
        reveal(notice, english is not null);
        if (english is null || shownNotice == (english, name))
            return;
        shownNotice = (english, name);
        noticeText.say(english, name);
        noticePicture.IsVisible = picture is not null;
        noticePicture.Source = picture is null ? null : Art.Picture(picture);
        notice.Child!.FlowDirection = Callkeys.readingDirection;
    }

    /// <summary>A video lies under the pawns, whose heads reach into the nest beside their square.</summary>
    static void place(TableView table, int emptySeat, Control video, params Control[] slabs)
    {
        ((Panel)video.Parent!).Children.Remove(video);
        table.board.Children.Insert(table.board.Children.IndexOf(table.board.Pawns[0]), video);
        var nest = nests[table.board.Layout.CornerOf((Seat)emptySeat)];
        Canvas.SetLeft(video, nest.X);
        Canvas.SetTop(video, nest.Y);
        foreach (var slab in slabs)
        {
            Canvas.SetLeft(slab, Canvas.GetLeft(table.seat(emptySeat)));
            Canvas.SetTop(slab, Canvas.GetTop(table.seat(emptySeat)));
        }
    }

    static void reveal(Control part, bool isShown)
    {
        bool appears = isShown && !part.IsVisible;
        part.IsVisible = isShown;
        if (appears)
            _ = part.Pop();
    }
}
