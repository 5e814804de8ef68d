using Avalonia.Controls;

namespace Game;

/// <summary>The local store's page: what is bought, for how much, and that the money is not real.</summary>
public sealed partial class PaymentView : UserControl
{
    public PaymentView() => InitializeComponent();

    public void show(Storeentry entry, string price, bool beginsWithTrial)
    {
        picture.Source = Art.Picture(entry.picture);
        title.Text = entry.title();
        payKey.Content = beginsWithTrial ? Words.of("Start the free trial") : Words.of("Pay {0}", price);
        terms.IsVisible = entry.isSubscription;
        terms.Text = beginsWithTrial
            ? Words.of("{0} free, then {1} a week until you cancel.", StoreManager.timeText(entry.trialSeconds), price)
            : Words.of("{0} a week until you cancel.", price);
    }
}
