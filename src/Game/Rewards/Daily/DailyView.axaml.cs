using Avalonia.Controls;

namespace Game;

/// <summary>A week of gifts: six cards, and the great one of the seventh day below them.</summary>
public sealed partial class DailyView : UserControl
{
    const int columns = 3;
    const int lastDay = 6;

    public DailyView() => InitializeComponent();

    /// <summary>The result is today's card; null when all days are taken.</summary>
    public DaycardView? papulateDataOnDailyRewardsPanel(IEnumerable<Nuzocashdailyreward> week)
    {
        DaycardView? today = null;
        foreach (var (index, day) in week.Take(lastDay + 1).Index())
        {
            var card = DaycardView.of(index + 1, day.rewards, isGreat: index == lastDay);
            if (today is null && day.hasCollected)
                card.markTaken();
            else
                today ??= card;

            Grid.SetRow(card, index / columns);
            Grid.SetColumn(card, index % columns);
            Grid.SetColumnSpan(card, index == lastDay ? columns : 1);
            days.Children.Add(card);
        }

        today?.markToday();
        todayKey.IsVisible = today is not null;
        return today;
    }
}
