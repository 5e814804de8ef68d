/*
 * Checks the movement of panels and the sound of taps frame by frame. Game time only advances
 * through Pass, so a moment in the middle of an animation can be examined exactly. The first two
 * tests open and close the settings, and the last one counts the clips given to the speaker.
 */
using Avalonia.Controls;
using Avalonia.Input;
using Avalonia.Media;
using Avalonia.VisualTree;

namespace Game.Tests;

public class MotionTests
{
    [AvaloniaFact]
    public void A_ribbon_follows_its_tray_each_time_and_a_closing_tray_only_shrinks_a_little()
    {
        using var game = Testgame.AtHome();
        // Short frames make the steps of the animation visible to the checks below.
        game.FrameSeconds = .02;
        game.Window.Show();
        // The second round catches an animation that works only on the first opening.
        for (int round = 0; round < 2; round++)
        {
            Settings.settings.openSettings();
            game.Window.UpdateLayout();
            game.Pass(.06);
            var panel = game.Window.layers.Top!.View;
            var ribbon = panel.GetVisualDescendants().OfType<Control>().Single(part => part.Name == "PART_Ribbon");
            // After 0.06 seconds, three frames, the panel is on its way in and the ribbon has not
            // begun.
            Assert.True(panel.Opacity > 0 && ribbon.Opacity == 0);
            game.Pass(.4);
            // At rest no transform may be left on either of them.
            Assert.Equal((1, null, null), (ribbon.Opacity, ribbon.RenderTransform, panel.RenderTransform));

            game.Press(PhysicalKey.Escape);
            // Allows ten frames, 0.2 seconds, for closing. A missing transform counts as full
            // size.
            for (int frame = 0; frame < 10 && game.Window.layers.Top is not null; frame++)
            {
                Assert.InRange((panel.RenderTransform as ScaleTransform)?.ScaleX ?? 1, .92, 1);
                game.Pass(.02);
            }

            Assert.Null(game.Window.layers.Top);
        }
    }

    [AvaloniaFact]
    public void A_panel_that_is_opened_again_while_it_closes_stays_usable()
    {
        using var game = Testgame.AtHome();
        game.TapEach("Settings");
        Settings.settings.closeSettings();
        // Stops in the middle of closing. If the closing ran on to its end, it would take the
        // reopened panel away.
        game.Pass(.1);
        Settings.settings.openSettings();
        game.Pass(1);
        Assert.True(game.CanTap("Music"));
    }

    [AvaloniaTheory]
    [InlineData("Buy coins")]
    [InlineData("Buy an XP booster")]
    [InlineData("Shop")]
    [InlineData("Settings", "Close")]
    public void Each_tap_clicks_once(params string[] keys)
    {
        using var game = Testgame.AtHome();
        // Drops the sounds made on the way home. "Settings" and "Close" must then give exactly two
        // clips.
        game.Speaker.Played.Clear();
        game.TapEach(keys);
        Assert.Equal(keys.Length, game.Speaker.Played.Count(clip => clip == Clip.Tap));
    }
}
