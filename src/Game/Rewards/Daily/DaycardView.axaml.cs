/*
 * Builds and restyles one card of the week. DailyView creates each card through of, which leaves
 * it as a day to come, and then calls markTaken or markToday where that fits. Dailyrewards listens
 * to today's key and calls markTaken once the gift is taken, so a card may pass through all three
 * looks.
 */
using Avalonia.Automation;
using Avalonia.Controls;
using Avalonia.Layout;

namespace Game;

/// <summary>One day's gift: still to come in its own colour, golden today, dark once it is taken.</summary>
public sealed partial class DaycardView : UserControl
{
    const double takenOpacity = .45;

    public DaycardView() => InitializeComponent();

    public IReadOnlyList<Rewarditem> items { get; private init; } = [];

    int number { get; init; }

    public static DaycardView of(int number, IReadOnlyList<Rewarditem> items, bool isGreat)
    {
        var card = new DaycardView { items = items, number = number };
        // Items without a prize drop out here, so the tone, the pictures and the choice of
        // lettering below follow the prizes, while the amounts of none or several are made from
        // all items.
        var prizes = items.Select(item => item.asPrize()).OfType<Prize>().ToList();
        card.day.say("Day {0}", number);
        card.nameKey("To come");
        card.chest.IsVisible = isGreat;
        card.face.Tone = prizes is [var first, ..] ? first.Tone : Tone.Violet;
        card.pictures.Children.AddRange(prizes.Select(prize => new Image { Source = prize.Picture }));
        if (prizes is [var only])
            card.amounts.Children.Add(new Lettering { Classes = { isGreat ? "prize" : "amount", "bright" }, Text = only.Text });
        else
            card.amounts.Children.AddRange(items.Select(item => item.asAmount(fontSize: 16)).OfType<Control>());
        // Comes last because it counts the pictures added above and replaces the tone taken from
        // the first prize.
        if (isGreat)
            card.dressAsGreat();
        return card;
    }

    public void markToday()
    {
        // Lifts the card over its neighbours in the grid, which would otherwise be drawn by their
        // order.
        ZIndex = 1;
        day.say("Today");
        nameKey("Ready");
        key.IsHitTestVisible = true;
        light.IsVisible = true;
        frame.Tone = Tone.Gold;
        face.Tone = Tone.Gold;
        Idle.SetMotion(key, IdleMotion.Beckon);
    }

    /// <summary>
    /// Also undoes what markToday has set: the light, the taps and the beckoning. The heading
    /// stays, so a gift taken just now still reads "Today".
    /// </summary>
    public void markTaken()
    {
        nameKey("Taken");
        key.IsHitTestVisible = false;
        light.IsVisible = false;
        shine.IsVisible = false;
        takenMark.IsVisible = true;
        frame.Tone = Tone.Deep;
        face.Tone = Tone.Night;
        // The parts are dimmed one by one, as dimming the whole card would fade the taken mark
        // too.
        pictures.Opacity = takenOpacity;
        chest.Opacity = takenOpacity;
        amounts.Opacity = takenOpacity;
        Idle.SetMotion(key, IdleMotion.None);
    }

    /// <summary>The keyboard comes to each day, for who can only hear what it holds.</summary>
    void nameKey(string state) => key.say(AutomationProperties.NameProperty, () =>
        $"{Words.of("Day {0}", number)}. {Rewarditem.inWords(items)}. {Words.of(state)}");

    /// <summary>The open chest stands at the near end, and the prizes beside it.</summary>
    void dressAsGreat()
    {
        // Several prizes get 290 of width instead of 170, and the chest moves out from a margin of
        // 70 to 24 to make room.
        bool hasSeveral = pictures.Children.Count > 1;
        frame.Tone = Tone.Gold;
        face.Tone = Tone.Violet;
        pictures.HorizontalAlignment = HorizontalAlignment.Right;
        pictures.Width = hasSeveral ? 290 : 170;
        pictures.Margin = hasSeveral ? new(0, 0, 16, 0) : new(0, -30, 70, 0);
        chest.Margin = new(hasSeveral ? 24 : 70, -6, 0, -6);
    }
}
