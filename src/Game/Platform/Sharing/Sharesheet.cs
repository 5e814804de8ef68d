/*
 * Shows a text with its link, or a picture, in a panel where it can be copied or saved as a file.
 * Either show method fills the one view, hands the shared show method a way to copy and a way to
 * make the file's bytes, and returns a task that ends when the panel closes. The keys record the
 * outcome in a shared field, which is read only after that.
 */
using System.Text;
using Avalonia.Input.Platform;
using Avalonia.Media.Imaging;

namespace Game;

public enum Shareresult
{
    /// <summary>
    /// Stands first, and so is the value that the result holds until a key changes it.
    /// </summary>
    Cancelled,
    Done,
}

/// <summary>A desktop has no share sheet. This one shows what is shared, and copies or saves it.</summary>
sealed class Sharesheet
{
    const double secondsToRead = 8;

    readonly SharesheetView view = new();
    readonly PanelAnimManager<SharesheetView> panel;
    Shareresult result;

    public Sharesheet(Component owner)
    {
        // Dismissing closes the panel without touching the result: Cancelled if nothing was copied
        // or saved before, otherwise still Done.
        panel = new(owner, Level.Question, () => view) { onDismiss = close };
        view.doneKey.onTap(() =>
        {
            result = Shareresult.Done;
            close();
        });
    }

    public Task<Shareresult> showText(string greeting, string link, string shareType)
    {
        string text = $"{greeting}\n {link}";
        view.letter.IsVisible = true;
        view.greeting.Text = greeting;
        view.link.Text = link;
        // The warning about a link that works only on this computer goes before the advice on
        // where to paste it.
        if (Gamelink.warningOn(link) != "")
            view.advice.say(Avalonia.Controls.TextBlock.TextProperty, () => Gamelink.warningOn(link));
        else if (shareType != SocialSharing.allSocial)
            view.advice.say("Copy it, and paste it into {0}.", shareType);
        return show(() => TextCopy.CopyToClipboard(text), Environment.SpecialFolder.MyDocuments, "txt", () => Encoding.UTF8.GetBytes(text));
    }

    public Task<Shareresult> showPicture(Bitmap picture)
    {
        view.photo.IsVisible = true;
        view.picture.Source = picture;
        return show(copy, Environment.SpecialFolder.MyPictures, "png", encode);

        void copy() => Desktop.current.Run(() => Client.window.Clipboard?.SetBitmapAsync(picture) ?? Task.CompletedTask);

        byte[] encode()
        {
            using var file = new MemoryStream();
            picture.Save(file, new PngBitmapEncoderOptions());
            return file.ToArray();
        }
    }

    /// <summary>
    /// The bytes are made only at a tap on the save key, so a picture is not encoded for a player
    /// who only copies it.
    /// </summary>
    async Task<Shareresult> show(Action copy, Environment.SpecialFolder place, string extension, Func<byte[]> bytes)
    {
        view.saveKey.onTap(() => save(Device.OwnFolder(place), extension, bytes()));
        view.copyKey.onTap(() =>
        {
            copy();
            result = Shareresult.Done;
            Genericbanner.banner.hideNotificationBanner("Copied. Paste it wherever you like.", picture: "link");
        });
        await panel.showUntilClosed();
        return result;
    }

    void save(string folder, string extension, byte[] bytes)
    {
        var files = new DataFolder(folder, complaint: null);
        // Local time to the second, in the invariant culture, so the digits and calendar don't
        // follow the player's language: zozi-nuzo-2024-05-01-183007.png, for example.
        string name = FormattableString.Invariant($"zozi-nuzo-{GameLoop.Now.ToLocalTime():yyyy-MM-dd-HHmmss}.{extension}");
        if (!files.Write(name, bytes))
        {
            Genericbanner.banner.hideNotificationBanner("It could not be saved.", picture: "warning");
            return;
        }

        result = Shareresult.Done;

        // In an Arabic sentence the slash that begins a path would go to its other end.
        string path = Words.leftToRightMark + files.PathOf(name);
        Genericbanner.banner.hideNotificationBanner(Words.of("Saved: {0}", path), secondsToRead, "mail");
    }

    void close() => panel.close();
}
