using Avalonia.Controls;
using Avalonia.Media.Imaging;

namespace Game;

/// <summary>Badge pictures. Each is downloaded once and kept on the disk until the server says that the badges have changed.</summary>
public sealed class ImageSavetopath : Component
{
    const string folder = "Badges";
    const string dateKey = "badgesupdatedate";
    const double timeLimit = 4;
    const int longestFileName = 200;

    public static ImageSavetopath instance { get; private set; } = null!;

    internal static void create() => instance = GameLoop.AddForRun(new ImageSavetopath());

    public void LoadOrderDisplayImgs(string badgeId, Image badge)
    {
        // The id comes from the server, and becomes the name of a file and part of an address.
        string file = Uri.EscapeDataString(badgeId) + ".png";
        if (badgeId == "" || badgeId.ContainsAny('/', '\\') || file.Length > longestFileName)
            return;
        Run(async () =>
        {
            // Only the rules say whether the kept badges still hold, and where the others are.
            await Until(() => state.userhaveGameRules);
            dropOutdatedBadges();
            badge.Source = SerializationManager.LoadImage(folder, file) ?? await download(file);
        });
    }

    static void dropOutdatedBadges()
    {
        string badgesupdateDate = state.badgesupdateDate;
        if (Device.Preferences.GetText(dateKey) == badgesupdateDate)
            return;
        Device.Files.Delete(folder);
        Device.Preferences.SetText(dateKey, badgesupdateDate);
    }

    static async Task<Bitmap?> download(string file)
    {
        var answer = await Device.Web.GetAsync(state.badgesBaseUrl + file, timeLimit);
        if (!answer.IsOk || PictureLoader.Decode(answer.Bytes) is not { } picture)
        {
            Genericbanner.banner.hideNotificationBanner("Downloading Failed,Please Check Internet!", picture: "offline");
            return null;
        }

        SerializationManager.SaveAsset(folder, file, answer.Bytes);
        return picture;
    }
}
