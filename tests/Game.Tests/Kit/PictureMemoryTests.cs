/*
 * Follows one SizedPicture through the images that show it, counting how often its decoder runs
 * and watching when its pixels are disposed. Each step changes the page and then calls Draw, since
 * the picture is only expected to react once a frame has been rendered.
 */
using Avalonia;
using Avalonia.Controls;
using Avalonia.Headless;
using Avalonia.Media.Imaging;

namespace Game.Tests;

public class PictureMemoryTests
{
    /// <summary>
    /// At 4 bytes a pixel this is 8 MiB.
    /// </summary>
    static readonly PixelSize Huge = new(1024, 2048);

    [AvaloniaFact]
    public void A_large_picture_is_decoded_once_for_all_who_show_it_freed_after_the_last_and_decoded_again_when_it_returns()
    {
        using var game = new Testgame();
        List<WatchedBitmap> decoded = [];
        var picture = new SizedPicture(Huge.ToSize(1), _ =>
        {
            decoded.Add(new());
            return decoded[^1];
        });
        var page = KitScenes.Show(game, new Panel { Children = { new Image { Source = picture }, new Image { Source = picture } } });
        Draw(game);

        page.Children.RemoveAt(0);
        Draw(game);
        // Single proves that both images share one decoding; it must live on while the second
        // still shows it.
        Assert.False(Assert.Single(decoded).Freed.IsSet);

        page.Children.RemoveAt(0);
        Draw(game);
        // Freeing may come some time after the frame, so this waits, but no longer than ten
        // seconds.
        Assert.True(decoded[0].Freed.Wait(TimeSpan.FromSeconds(10), TestContext.Current.CancellationToken));

        page.Children.Add(new Image { Source = picture });
        Draw(game);
        // The old pixels stay freed, and the returning picture has a second bitmap of its own.
        Assert.Equal([true, false], decoded.Select(pixels => pixels.Freed.IsSet));
    }

    static void Draw(Testgame game)
    {
        game.Window.Show();
        game.Window.CaptureRenderedFrame()!.Dispose();
    }

    /// <summary>
    /// Sets the event after the base has disposed, so whoever waits for it sees the freeing done.
    /// </summary>
    sealed class WatchedBitmap() : WriteableBitmap(Huge, new(96, 96), Avalonia.Platform.PixelFormat.Bgra8888)
    {
        public ManualResetEventSlim Freed { get; } = new();

        public override void Dispose()
        {
            base.Dispose();
            Freed.Set();
        }
    }
}
