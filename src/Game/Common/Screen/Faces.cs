using Avalonia;
using Avalonia.Controls;
using Avalonia.Media;
using Avalonia.Media.Imaging;

namespace Game;

/// <summary>Fills faces with players. It lives for the run, so a face needs no owner that would wait for its picture.</summary>
public sealed class Faceloader : Component
{
    public static Faceloader loader { get; private set; } = null!;

    static readonly AttachedProperty<string?> addressProperty =
        AvaloniaProperty.RegisterAttached<Faceloader, Control, string?>("Address");

    internal static void create() => loader = GameLoop.AddForRun(new Faceloader());

    /// <summary>No picture that is still on its way takes its place.</summary>
    internal static void put(Face face, IImage? picture)
    {
        face.SetValue(addressProperty, "given");
        face.Picture = picture;
    }

    /// <summary>
    /// For any control with a picture. One that was given another address meanwhile never gets the late picture,
    /// and one that is only looked at anew keeps the old one until then.
    /// </summary>
    internal void load(Control target, StyledProperty<IImage?> picture, string? address, IImage? placeholder = null)
    {
        string? before = target.GetValue(addressProperty);
        bool hasPicture = target.GetValue(picture) is Bitmap;
        if (before == address && hasPicture)
            return;
        target.SetValue(addressProperty, address);
        bool staysSo = hasPicture && address is not null && Faces.plain(address) == Faces.plain(before ?? "");
        if (!staysSo)
            target.SetValue(picture, placeholder);
        Run(async () =>
        {
            var loaded = await Device.Pictures.LoadAsync(address);
            if (target.GetValue(addressProperty) == address && (loaded is not null || !staysSo))
                target.SetValue(picture, loaded ?? placeholder);
        });
    }
}

public static class Faces
{
    /// <summary>
    /// Shows the placeholder until the picture has come, and for good if it doesn't.
    /// A face that was given to another player meanwhile never gets the late picture.
    /// </summary>
    public static void showPlayer(this Face face, string? id, string? pictureAddress, bool isVip = false)
    {
        face.PlayerId = id;
        face.IsVip = isVip;
        Faceloader.loader.load(face, Face.PictureProperty, pictureAddress);
    }

    public static void showPicture(this Face face, IImage? picture) => Faceloader.put(face, picture);

    /// <summary>Of a profile or an entry of a list: the player's own picture, or else the one at their sign-in service.</summary>
    public static string? pictureOf(Payload player) => textPicture(player["image"].Text) ?? player["FB"]["dpUrl"].Text;

    /// <summary>As the server wrote it.</summary>
    public static string plain(string address) => address.Split('#')[0];

    /// <summary>A server may keep the address of a picture that changes. With a fragment, which never travels, it is loaded anew.</summary>
    public static string renewed(string address)
    {
        Device.Pictures.Forget(plain(address));
        return $"{plain(address)}#{GameLoop.Now.UtcTicks}";
    }

    /// <summary>The address of a picture that has changed from one to the other.</summary>
    public static string changed(string before, string now) => now == plain(before) ? renewed(now) : now;

    /// <summary>The server keeps players' own pictures as text documents. Any other value stands for "none".</summary>
    public static string? textPicture(string? address) => address?.Contains(".txt", StringComparison.Ordinal) == true ? address : null;
}
