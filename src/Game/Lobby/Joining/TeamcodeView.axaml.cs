/*
 * Tells the player how long a partner's seat stays free before a computer player takes it, or that
 * it is kept; repeated calls with the same values return early without touching the text.
 */
using Avalonia.Controls;

namespace Game;

public sealed partial class TeamcodeView : UserControl
{
    (int? seconds, bool isKept) shown;

    public TeamcodeView() => InitializeComponent();

    public void showWait(int? secondsUntilResident, bool isSeatKept)
    {
        if (shown == (secondsUntilResident, isSeatKept))
            return;
        shown = (secondsUntilResident, isSeatKept);
        // With neither a countdown nor a kept seat the line is hidden, whatever text is set below.
        seatText.IsVisible = secondsUntilResident is not null || isSeatKept;
        if (secondsUntilResident is { } seconds)
            seatText.say("In {0} s a computer player takes the seat. Copy the code to keep it free.", seconds);
        else
            seatText.say("The seat is kept for your partner.");
    }
}
