/*
 * Builds one station of the level road. The static of creates the view, lets showStation set
 * everything that depends on the level's distance from the player's own, and then fills in the die
 * and the other prizes. The look is fixed when built, so a change of level needs new stations.
 */
using Avalonia.Controls;
using Avalonia.Controls.Shapes;
using Avalonia.Layout;

namespace Game;

/// <summary>One level on the road: its bend, its star, and what it pays. The own pawn stands on the own level.</summary>
public sealed partial class LevelstationView : UserControl
{
    public LevelstationView() => InitializeComponent();

    /// <param name="isFar">The stations lie on the two sides of the page by turns.</param>
    public static LevelstationView of(RewardsInfo stop, int ownLevel, bool isFar)
    {
        var view = new LevelstationView();
        var die = state.diceOf(stop.diceID);
        view.showStation(stop.LevelNo, ownLevel, isFar, hasDie: die is not null);
        view.dice.IsVisible = die is not null;
        view.dice.Source = die is null ? null : Art.Picture(DieArt.Of(die.imageName).AtRest);
        // Dice are left out here because the die has its own picture above.
        var prizes = stop.items.Where(reward => reward.diceId is null).Select(reward => reward.asPrize()!).ToList();
        // Exactly one prize gets the large layout, even beside a die; two or more get small ones,
        // and none leaves the card without any.
        view.items.Children.AddRange(prizes is [var only] ? [onlyItem(only)] : prizes.Select(item));
        return view;
    }

    static StackPanel item(Prize prize)
    {
        var light = new Ellipse { Classes = { "halo" }, Width = 96 };
        var picture = new Panel { Height = 74, Children = { light, new Image { Source = prize.Picture } } };
        var amount = new Lettering { Classes = { "name", "bright" }, Text = prize.Text };
        return new StackPanel { VerticalAlignment = VerticalAlignment.Center, Children = { picture, amount } };
    }

    /// <summary>A prize that has the card to itself is larger, with its amount beside it.</summary>
    static StackPanel onlyItem(Prize prize)
    {
        var light = new Ellipse { Classes = { "halo" } };
        var picture = new Panel { Width = 130, Height = 100, Children = { light, new Image { Source = prize.Picture } } };
        var amount = new Lettering { Classes = { "prize", "bright" }, Text = prize.Text };
        return new StackPanel { Classes = { "row" }, Children = { picture, amount } };
    }

    void showStation(int level, int ownLevel, bool isFar, bool hasDie)
    {
        bool isReached = level <= ownLevel;
        // Counted in stations from this one's start: on own level 5, station 5 gets .5, station 4
        // gets 1.5 and station 6 gets -.5. The walked road thus ends midway through the own
        // station.
        road.Content = new Road { IsFar = isFar, Walked = (double)ownLevel - level + .5 };
        station.HorizontalAlignment = isFar ? HorizontalAlignment.Right : HorizontalAlignment.Left;
        number.Text = $"{level}";
        Slab.SetTone(number, isReached ? Tone.Gold : hasDie ? Tone.Rose : Tone.Blue);
        reachedMark.IsVisible = isReached;
        aheadMark.IsVisible = !isReached;
        light.IsVisible = level == ownLevel;
        pawn.IsVisible = level == ownLevel;
        // The wide margin of 124 is on the side where the star stands, so the card leaves room for
        // it.
        card.Margin = isFar ? new(22, 6, 124, 0) : new(124, 6, 22, 0);
        // The order matters: a die colours the card gold only while the level is still ahead. On
        // the own level the card is rose with or without one.
        card.Tone = level < ownLevel ? Tone.Night : level == ownLevel ? Tone.Rose : hasDie ? Tone.Gold : Tone.Violet;
        shine.IsVisible = hasDie && !isReached;
    }
}
