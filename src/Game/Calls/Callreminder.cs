using Avalonia.Controls;
using Avalonia.Layout;

namespace Game;

/// <summary>Says on the set-up panel of a game that one can talk at its table.</summary>
sealed class Callreminder : Component
{
    Chip? videoCallReminderPanel;

    protected override void Created() => Gametypehandler.handler!.opened += remind;

    void remind(GametypeView view)
    {
        if (videoCallReminderPanel is null)
        {
            videoCallReminderPanel = new Chip { Picture = Art.Picture("video"), HorizontalAlignment = HorizontalAlignment.Center };
            videoCallReminderPanel.say("See and hear each other at the table");
            ((Panel)view.Content!).Children.Add(videoCallReminderPanel);
        }

        // The panel of a private game fills the page by itself.
        videoCallReminderPanel.IsVisible = !view.privateInTeams.IsVisible;
        Run(() => videoCallReminderPanel.Pop());
    }
}
