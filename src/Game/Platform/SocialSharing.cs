using Avalonia;
using Avalonia.Media.Imaging;

namespace Game;

/// <summary>A desktop has no share sheet: the picture is saved, and the player is told where.</summary>
public static class SocialSharing
{
    const double secondsToRead = 8;

    /// <summary>In an Arabic sentence the slash that begins a path would go to its other end.</summary>
    const string leftToRightMark = "\u200E";

    public static void shareGameScreenShoot()
    {
        string name = FormattableString.Invariant($"shared/zozi-nuzo-{GameLoop.Now.ToLocalTime():yyyy-MM-dd-HHmmss}.png");
        if (!Device.Files.Write(name, photographPage()))
        {
            Genericbanner.banner.hideNotificationBanner("The picture could not be saved.", picture: "warning");
            return;
        }

        string path = leftToRightMark + Device.Files.PathOf(name);
        Genericbanner.banner.hideNotificationBanner(Words.of("Picture saved: {0}", path), secondsToRead, "camera");
    }

    static byte[] photographPage()
    {
        var page = Client.window.layers;
        page.UpdateLayout();
        using var picture = new RenderTargetBitmap(PixelSize.FromSize(page.Bounds.Size, 1));
        using var file = new MemoryStream();
        var banners = page.Children.OfType<Layers.Sheet>().Where(sheet => sheet.Level == Level.Banner).ToList();
        banners.ForEach(banner => banner.Opacity = 0);
        picture.Render(page);
        banners.ForEach(banner => banner.Opacity = 1);
        picture.Save(file, new PngBitmapEncoderOptions());
        return file.ToArray();
    }
}
