using System.Runtime.InteropServices;
using Avalonia.Input.Platform;
using Avalonia.Platform.Storage;

namespace Game;

/// <summary>What the game asks of the desktop round its window.</summary>
public sealed class Desktop : Component
{
    const int millisecondsToWaitForClipboard = 500;

    public static Desktop current { get; private set; } = null!;

    /// <summary>Hands an address to the browser or the mail program; false when there is none.</summary>
    public Func<Uri, Task<bool>> launch { get; set; } = address => Client.window.Launcher.LaunchUriAsync(address);

    /// <summary>A bare Linux has none, and the toolkit's substitute can't be read in the game's colours.</summary>
    public Func<bool> hasFileDialog { get; set; } = () => !OperatingSystem.IsLinux() || NativeLibrary.TryLoad("libgtk-3.so.0", out _);

    public bool hasQuit { get; private set; }

    internal static void create() => current = GameLoop.AddForRun(new Desktop());

    /// <summary>Through the desktop's own dialog; null if the player picks none.</summary>
    public static async Task<Stream?> pickPicture()
    {
        var files = await Client.window.StorageProvider.OpenFilePickerAsync(new() { FileTypeFilter = [FilePickerFileTypes.ImageAll] });
        return files is [var file, ..] ? await file.OpenReadAsync() : null;
    }

    public void quit()
    {
        hasQuit = true;

        // Not in the middle of the frame or the tap that asked for it.
        Avalonia.Threading.Dispatcher.UIThread.Post(Client.window.Close);
    }

    /// <summary>Only https and mailto: any other scheme could start a program or open a file.</summary>
    public void openURL(string address) => Run(async () =>
    {
        if (address == "")
        {
            Genericbanner.banner.hideNotificationBanner("No address has been set for this.", picture: "link");
        }
        else if (!Uri.TryCreate(address, UriKind.Absolute, out var uri) || uri.Scheme is not ("https" or "mailto"))
        {
            Genericbanner.banner.hideNotificationBanner("This link can't be opened.", picture: "warning");
        }
        else if (!await launch(uri))
        {
            TextCopy.CopyToClipboard(address);
            Genericbanner.banner.hideNotificationBanner("No program opens this link, so it was copied.", picture: "link");
        }
    });

    protected override void Created()
    {
        if (OperatingSystem.IsWindows())
            Client.window.Closing += (_, _) => SpinWait.SpinUntil(() => leaveClipboard() == 0, millisecondsToWaitForClipboard);
    }

    /// <summary>Until then Windows asks this program for what was copied in it. The toolkit's own way takes longer than a closing window has.</summary>
    [DllImport("ole32.dll", EntryPoint = "OleFlushClipboard")]
    static extern int leaveClipboard();
}

public static class TextCopy
{
    public static void CopyToClipboard(string s) =>
        Desktop.current.Run(() => Client.window.Clipboard?.SetTextAsync(s) ?? Task.CompletedTask);

    /// <summary>The key also says the code, digit by digit: a reader would make one number of it.</summary>
    public static void copies(this Key key, Func<int> code)
    {
        key.Explain(() => string.Join<char>(' ', $"{code()}"));
        key.onTap(() =>
        {
            CopyToClipboard($"{code()}");
            Genericbanner.banner.hideNotificationBanner("The code was copied.", picture: "key");
        });
    }
}
