using Avalonia;
using Avalonia.Controls;

namespace Game;

/// <summary>How the players stand on the versus panel.</summary>
public enum Lineup
{
    /// <summary>Three or four, each in their corner of the board.</summary>
    table,
    duel,
    teams,
}

public sealed partial class VersusView : UserControl
{
    static readonly Thickness potBelowArches = new(0, 464, 0, 0);

    public VersusView() => InitializeComponent();

    /// <summary>Call it when the cards show their seats: the arches take their colours.</summary>
    public void arrange(Lineup lineup)
    {
        bool isTable = lineup == Lineup.table;
        tableLight.IsVisible = isTable;
        arena.IsVisible = !isTable;
        sides.IsVisible = !isTable;
        pot.Margin = isTable ? default : potBelowArches;
        place(bottomLeft, isTable ? nearRow : ourSide, lineup);
        var neighboursSide = lineup == Lineup.teams ? ourSide : theirSide;
        place(bottomRight, isTable ? nearRow : neighboursSide, lineup);
        place(topLeft, isTable ? farRow : theirSide, lineup);
        place(topRight, isTable ? farRow : theirSide, lineup);
        ourArch.Tone = bottomLeft.card.Tone;
        theirArch.Tone = theirSide.Children.OfType<SeatcardView>().FirstOrDefault(seat => seat.IsVisible)?.card.Tone ?? Tone.Deep;
    }

    static void place(SeatcardView seat, Panel home, Lineup lineup)
    {
        seat.fit(lineup);
        if (seat.Parent == home)
            return;
        ((Panel)seat.Parent!).Children.Remove(seat);
        home.Children.Add(seat);
    }
}
