using Avalonia;
using Avalonia.Animation.Easings;
using Avalonia.Controls;
using Avalonia.Media;

namespace Game;

/// <summary>The conjurer's stage: cards to pick from, then the picked one alone. The cards really go where they are seen to go.</summary>
public sealed partial class MagicpicksView : UserControl
{
    public const int mostCards = 6;

    const int columns = 3;
    const double riseSeconds = .3;
    const double secondsBetweenRises = .04;
    const double swapSeconds = .45;
    const double growSeconds = .4;
    const double swapBend = 46;

    static readonly Pose inTheHat = new(x: 0, y: 340, tilt: 0, size: 0);

    /// <summary>Where each card lies, by its number in the deal.</summary>
    readonly List<Pose> places = [];

    public MagicpicksView() => InitializeComponent();

    public List<Key> holders { get; } = [];

    /// <summary>The cards rise from the hat, face down, into rows that are bent like a hand of cards.</summary>
    public async Task lay(Component owner, IReadOnlyList<Prize> prizes)
    {
        waiting.IsVisible = false;
        foreach (var (number, prize) in prizes.Index())
        {
            var holder = new Key { Classes = { "bare" }, Content = dress(new MagicCard(), prize), IsEnabled = false };
            holder.sayName("Card {0}", number + 1);
            holders.Add(holder);
            cards.Children.Add(holder);
            places.Add(placeOf(number, prizes.Count));
        }

        var spring = new BackEaseOut();
        double whole = riseSeconds + secondsBetweenRises * (prizes.Count - 1);
        await owner.Tween(whole, part =>
        {
            foreach (var (number, holder) in holders.Index())
            {
                double risen = Math.Clamp((part * whole - number * secondsBetweenRises) / riseSeconds, 0, 1);
                inTheHat.towards(places[number], spring.Ease(risen)).putOn(holder);
            }
        });
    }

    public void turnAll(bool faceUp) => holders.ForEach(holder => ((MagicCard)holder.Content!).Turn(faceUp));

    /// <summary>Two cards change places, each on its own side of the way.</summary>
    public async Task swap(Component owner, int one, int other)
    {
        var from = places[one];
        var to = places[other];
        places[one] = to;
        places[other] = from;
        holders.ForEach(holder => holder.ZIndex = holder == holders[one] || holder == holders[other] ? 1 : 0);
        await owner.Tween(swapSeconds, part =>
        {
            double bend = swapBend * Math.Sin(part * Math.PI);
            from.towards(to, part).shifted(bend).putOn(holders[one]);
            to.towards(from, part).shifted(-bend).putOn(holders[other]);
        }, new CubicEaseInOut());
    }

    public void showpickoneCard()
    {
        pickoneCard.IsVisible = true;
        _ = pickoneCard.Pop();
        holders.ForEach(holder => holder.IsEnabled = true);
    }

    /// <summary>The picked card turns while it grows to the middle.</summary>
    public async Task showPicked(Component owner, int number, Prize prize)
    {
        dress(pickedCard, prize);
        deal.IsVisible = false;
        closemagicPickButton.IsVisible = false;
        light.Tone = Tone.Gold;
        picked.IsVisible = true;
        _ = pickedCard.Turn(faceUp: true);
        var small = places[number] with { size = cards.Width / pickedPlace.Width };
        var great = new Pose(x: 0, y: 0, tilt: -.07, size: 1);
        await owner.Tween(growSeconds, part => small.towards(great, part).putOn(pickedPlace), new CubicEaseOut());
    }

    /// <summary>The purses take the title's place, so that the prize has somewhere to fly.</summary>
    public void showTaken(Prize prize)
    {
        dress(pickedCard, prize);
        _ = pickedCard.Swell();
        keys.IsVisible = false;
        title.IsVisible = false;
        purses.IsVisible = true;
    }

    static Pose placeOf(int number, int count)
    {
        int row = number / columns;
        int inRow = Math.Min(columns, count - row * columns);
        double side = number % columns - (inRow - 1) / 2.0;
        double level = count > columns ? row - .5 : 0;
        return new(x: side * 157, y: level * 220 + Math.Abs(side) * 12, tilt: side * .11, size: 1);
    }

    static MagicCard dress(MagicCard card, Prize prize)
    {
        card.Picture = prize.Picture;
        card.Text = prize.Text;
        Slab.SetTone(card, prize.Tone);
        return card;
    }

    /// <summary>From the middle of the deal.</summary>
    readonly record struct Pose(double x, double y, double tilt, double size)
    {
        public Pose towards(Pose goal, double part) => new(
            double.Lerp(x, goal.x, part),
            double.Lerp(y, goal.y, part),
            double.Lerp(tilt, goal.tilt, part),
            double.Lerp(size, goal.size, part));

        public Pose shifted(double by) => this with { x = x + by, y = y + by };

        public void putOn(Control card) => card.RenderTransform =
            new MatrixTransform(Matrix.CreateScale(size, size) * Matrix.CreateRotation(tilt) * Matrix.CreateTranslation(x, y));
    }
}
