using Avalonia.Controls;

namespace Game;

/// <summary>The key that declines an offer comes a moment after it. The view keeps its place free, so that nothing jumps.</summary>
static class Nothanks
{
    const double secondsToLook = 2;
    const double secondsToAppear = .2;

    public static void showLater(Component owner, Control key)
    {
        key.IsVisible = false;
        owner.Run(async () =>
        {
            await owner.Seconds(secondsToLook);
            key.IsVisible = true;
            await owner.Tween(secondsToAppear, part => key.Opacity = part);
        });
    }

    /// <summary>Escape may do what the key does.</summary>
    public static bool isUsable(Control key) => key is { IsVisible: true, IsEffectivelyEnabled: true };
}
