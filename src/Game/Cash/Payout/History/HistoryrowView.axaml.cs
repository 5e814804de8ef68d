/*
 * Builds one row of the withdrawal history from an entry, with its look decided by status and
 * reason, and hands the reason to the caller when its key is tapped.
 */
using Avalonia.Controls;

namespace Game;

/// <summary>One withdrawal: green when it is paid, rose when it has a reason, and dark while it waits.</summary>
public sealed partial class HistoryrowView : UserControl
{
    public HistoryrowView() => InitializeComponent();

    public static HistoryrowView of(Transactionhistory entry, Action<string> showReason)
    {
        bool isPaid = entry.status == "approved";
        bool hasReason = !string.IsNullOrEmpty(entry.reason);
        var view = new HistoryrowView();
        // Payment outranks a reason: an approved entry with a reason is still teal, though its
        // reason key shows.
        view.ground.Tone = isPaid ? Tone.Teal : hasReason ? Tone.Rose : Tone.Night;
        view.picture.Source = Art.Picture(isPaid ? "cash-2" : hasReason ? "blocked" : "hourglass");
        view.amount.Text = entry.amount;
        view.points.Text = Words.of("{0} NP", Withdrawmanager.getNPInKM(entry.nuzoPoints));
        view.date.Text = entry.date;
        view.status.Text = Words.of(entry.status);
        view.accountNumber.Text = entry.accountNumber;
        view.accountNumber.IsVisible = isPaid && entry.accountNumber is not null;
        view.reasonKey.IsVisible = hasReason;
        // The reason can't be null on a tap, because the key is visible only when there is a
        // reason text.
        view.reasonKey.onTap(() => showReason(entry.reason!));
        return view;
    }
}
