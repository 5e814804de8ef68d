using Avalonia.Controls;

namespace Game;

/// <summary>A conversation: the partner above, the talk on the wall, the field below.</summary>
public sealed partial class TalkView : UserControl
{
    public TalkView() => InitializeComponent();

    public void showPresence(Presence presence)
    {
        chatIcon.Presence = presence;
        whereabouts.IsVisible = presence != Presence.Unknown;
        whereabouts.Foreground = presence == Presence.Lobby ? Inks.Online : presence == Presence.Playing ? Inks.Lamp : Inks.Lilac;
        whereabouts.say(presence == Presence.Lobby ? "In the lobby" : presence == Presence.Playing ? "At a board" : "Away");
    }
}
