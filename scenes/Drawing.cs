/*
 * Turns a scene into a PNG. Draw has Gallery play the scene, resizes the window if asked, and
 * hands over to Save, which shows the window and captures a frame.
 */
using Avalonia;
using Avalonia.Headless;
using Avalonia.Media.Imaging;
using Avalonia.Threading;

namespace Scenes;

/// <summary>Draws scenes to artifacts/scenes, without a window.</summary>
public static class Drawing
{
    /// <summary>
    /// Skia has to draw for real: with headless drawing on, there would be no frame to capture.
    /// </summary>
    public static AppBuilder Headless() => App.builder().UseSkia().UseHeadless(new() { UseHeadlessDrawing = false });

    /// <summary>Returns the file.</summary>
    /// <param name="window">None: the page's own size.</param>
    public static string Draw(string scene, Language language, Size? window = null)
    {
        using var game = Gallery.Open(scene, language);
        string name = scene;
        if (window is { } size)
        {
            game.Resize(size.Width, size.Height);
            // "clubs-hot" at 800 by 600 in Arabic becomes "clubs-hot.800x600.ar", so sizes and
            // languages do not overwrite each other.
            name += $".{size.Width}x{size.Height}";
        }

        return Save(game, language == Language.arabic ? $"{name}.ar" : name);
    }

    public static string Save(Testgame game, string name)
    {
        // The program lies in artifacts/bin/<project>/<form>.
        string folder = Directory.CreateDirectory(Path.Combine(AppContext.BaseDirectory, "../../../scenes")).FullName;
        string file = Path.Combine(folder, $"{name}.png");
        game.Window.Show();
        // Runs the work that showing the window has queued, such as layout, before the frame is
        // captured.
        Dispatcher.UIThread.RunJobs();
        using var frame = game.Window.CaptureRenderedFrame()!;
        frame.Save(file, new PngBitmapEncoderOptions());
        return file;
    }
}
