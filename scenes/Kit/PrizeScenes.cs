/*
 * Draws the prize widgets, most of them filled from the one list in Prizes. The wheel, meter and
 * reel are set to a fixed state and go through ShowOnStage, which centres them on a stage; the two
 * sheets go straight to KitScenes.Show. That call launches the game.
 */
using Avalonia.Controls;
using Avalonia.Layout;

namespace Scenes;

/// <summary>The Kit's widgets for prizes and games of chance.</summary>
public static class PrizeScenes
{
    /// <summary>
    /// Built anew at each access, so scenes share no Prize objects. The order matters: Stage takes
    /// the first three, and Reel relies on index 3.
    /// </summary>
    static Prize[] Prizes =>
    [
        new(Art.Picture("stacks-1"), "500", Tone.Blue),
        new(Art.Picture("gems-1"), "5", Tone.Violet),
        new(Art.Picture("boosters-1"), "1", Tone.Teal),
        new(Art.Picture("stacks-2"), "2K", Tone.Blue),
        new(Art.Picture("credits-1"), "3", Tone.Rose),
        new(Art.Picture("gems-2"), "20", Tone.Violet),
        new(Art.Picture("gems-3"), "50", Tone.Violet),
        new(Art.Picture("stacks-3"), "10K", Tone.Green),
    ];

    [Scene("kit-stage")]
    static void Stage(Testgame game)
    {
        var sheet = new StageSheet();
        sheet.Tiles.Children.AddRange(Prizes.Take(3).Select(PrizeTile.Of));
        KitScenes.Show(game, sheet);
    }

    [Scene("kit-prizes")]
    static void Sheet(Testgame game) => KitScenes.Show(game, new PrizeSheet());

    [Scene("kit-wheel")]
    static void Wheel(Testgame game)
    {
        var wheel = new Kit.Wheel { Angle = 110 };
        wheel.Show(Prizes);
        ShowOnStage(game, wheel);
    }

    [Scene("kit-meter")]
    static void Meter(Testgame game)
    {
        var meter = new Kit.Meter { Value = .7 };
        meter.Show(Prizes);
        ShowOnStage(game, meter);
    }

    [Scene("kit-reel")]
    static void Reel(Testgame game)
    {
        var reel = new Kit.Reel { Text = "2K" };
        reel.Show(Prizes);
        // Counted from zero, prize 3 is the 2K one, the same as the reel's Text; change the two
        // together.
        reel.Position = 3;
        ShowOnStage(game, reel);
    }

    static void ShowOnStage(Testgame game, Control machine)
    {
        machine.VerticalAlignment = VerticalAlignment.Center;
        KitScenes.Show(game, new Kit.Stage { Scenery = new Glory(), Content = machine });
    }
}
