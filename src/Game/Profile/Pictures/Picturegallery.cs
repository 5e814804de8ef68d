/*
 * Shows folders and picture files as tiles in a panel and hands the chosen file back as an open
 * stream. pickPicture opens the last folder and waits until the panel closes; meanwhile showFolder
 * restarts a listing routine for each folder entered. That routine reads the folder in the
 * background, shows the tiles, then serves the preview queue. Tiles and the path field lead to
 * choose, which enters a folder or sets picked before it closes the panel.
 */
using Avalonia;
using Avalonia.Controls;
using Avalonia.Layout;
using Avalonia.Media;

namespace Game;

/// <summary>Lets the player find a picture among their files, on a desktop that has no dialog of its own for that.</summary>
public sealed class Picturegallery : Component
{
    /// <summary>
    /// Applied before sorting, so in a larger folder the order of enumeration decides which entries
    /// are shown.
    /// </summary>
    const int mostEntries = 3000;
    const int previewSide = 160;

    static readonly string[] endings = [".jpg", ".jpeg", ".png", ".webp", ".gif", ".bmp"];

    readonly PanelAnimManager<GalleryView> panel;

    /// <summary>One at a time: a dozen large pictures decoded at once would fill the memory.</summary>
    readonly Queue<(Image image, string path)> wantedPreviews = [];

    /// <summary>
    /// Kept after the panel closes, so the next pick starts where the last one ended; null until
    /// the first.
    /// </summary>
    string? folder;
    string? picked;
    Routine? listing;

    public Picturegallery() => panel = new(this, Level.Question, build) { closesOnDismiss = true };

    GalleryView view => panel.view;

    static string firstFolder => Environment.GetFolderPath(Environment.SpecialFolder.MyPictures) is { Length: > 0 } pictures
        ? pictures
        : Environment.GetFolderPath(Environment.SpecialFolder.UserProfile);

    /// <summary>Null if the player picks none.</summary>
    public async Task<Stream?> pickPicture()
    {
        picked = null;
        showFolder(folder ?? firstFolder);
        await panel.showUntilClosed();
        listing?.Stop();
        view.rows.Clear();
        return picked is null ? null : File.OpenRead(picked);
    }

    /// <summary>Pipes and devices have no length, and reading one might never end.</summary>
    static bool isPicture(FileSystemInfo entry) =>
        entry is FileInfo { Length: > 0, LinkTarget: null } && endings.Contains(entry.Extension, StringComparer.OrdinalIgnoreCase);

    /// <summary>
    /// The spread runs the whole query inside orNothing, so a folder that can't be read gives an
    /// empty list instead of a fault. False sorts before true, which puts folders ahead of files.
    /// </summary>
    static List<FileSystemInfo> entriesOf(string path) => orNothing<List<FileSystemInfo>>(() =>
    [
        .. new DirectoryInfo(path).EnumerateFileSystemInfos("*", new EnumerationOptions())
            .Where(entry => entry is DirectoryInfo || isPicture(entry))
            .Take(mostEntries)
            .OrderBy(entry => entry is FileInfo)
            .ThenBy(entry => entry.Name, StringComparer.OrdinalIgnoreCase),
    ]) ?? [];

    static IImage? previewOf(string path)
    {
        // The length is tested before reading, so a file over the limit is never loaded for a
        // preview.
        byte[]? file = orNothing(() => new FileInfo(path).Length > Photo.MostBytes ? null : File.ReadAllBytes(path));
        using var photo = Photo.Read(file ?? []).Photo;
        if (photo is null)
            return null;
        // The largest square in the middle is shown: of 4000 by 3000 pixels, the 3000 by 3000 that
        // begin at x 500, y 0.
        double side = Math.Min(photo.Size.Width, photo.Size.Height);
        var middle = new Rect(photo.Size.ToSize(1)).CenterRect(new(0, 0, side, side));
        return PictureLoader.Decode(photo.Cut(middle, new(previewSide, previewSide)));
    }

    static T? orNothing<T>(Func<T?> read) where T : class
    {
        try
        {
            return read();
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException or ArgumentException)
        {
            return null;
        }
    }

    void showFolder(string path)
    {
        folder = path;
        view.pathField.Text = path;
        view.pathField.CaretIndex = path.Length;
        // At a root there is nothing above: /home leads up to /, and / leads nowhere.
        view.upKey.IsEnabled = Path.GetDirectoryName(path) is not null;
        view.rows.Clear();
        view.rows.IsBusy = true;
        wantedPreviews.Clear();
        // The old routine is ended before the new one starts; otherwise both would fill the rows
        // and take from the same queue.
        listing?.Stop();
        listing = Run(() => list(path));
    }

    /// <summary>
    /// Doesn't return by itself: after the tiles it waits for wanted previews until showFolder or
    /// pickPicture stops it.
    /// </summary>
    async Task list(string path)
    {
        var entries = await GameLoop.Current.Background(() => Task.FromResult(entriesOf(path)));
        view.rows.IsBusy = false;
        view.rows.Show(entries, tileOf);
        while (true)
        {
            await Until(() => wantedPreviews.Count > 0);
            var (image, file) = wantedPreviews.Dequeue();
            // A tile that has left the view before its turn is passed over; Loaded queues it again
            // if it comes back.
            if (image.IsLoaded)
                image.Source = await GameLoop.Current.Background(() => Task.FromResult(previewOf(file))) ?? Art.Picture("warning");
        }
    }

    Key tileOf(FileSystemInfo entry)
    {
        var image = new Image { Width = 96, Height = 96, Source = Art.Picture(entry is FileInfo ? "painting" : "folder") };
        if (entry is FileInfo)
            image.Loaded += (_, _) => wantedPreviews.Enqueue((image, entry.FullName));
        var frame = new Border { Width = image.Width, CornerRadius = new CornerRadius(16), ClipToBounds = true, Child = image };
        var name = new TextBlock { Text = entry.Name, TextAlignment = TextAlignment.Center, TextTrimming = TextTrimming.CharacterEllipsis };
        var content = new StackPanel { VerticalAlignment = VerticalAlignment.Center, Spacing = 4, Children = { frame, name } };
        var key = new Key { Classes = { "card" }, Height = 146, Tone = Tone.Card, Content = content };
        key.sayName("{0}", entry.Name);
        key.onTap(() => choose(entry.FullName));
        return key;
    }

    void choose(string path)
    {
        if (Directory.Exists(path))
        {
            // Without the trim, /home/me/ would have /home/me as its parent, and the up key would
            // seem to stay in place.
            showFolder(Path.TrimEndingDirectorySeparator(Path.GetFullPath(path)));
        }
        else if (File.Exists(path) && new FileInfo(path).Length > 0)
        {
            picked = path;
            panel.close();
        }
        else
        {
            view.pathField.Error = Words.of("There is no such folder or file");
        }
    }

    GalleryView build()
    {
        var made = new GalleryView();
        made.upKey.onTap(() => showFolder(Path.GetDirectoryName(folder) ?? folder!));
        made.pathField.Submitted += (_, _) => Log.Guard(() => choose(made.pathField.Text?.Trim() ?? ""));
        return made;
    }
}
