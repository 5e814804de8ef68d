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

    /// <summary>For any control with a picture. One that was given another address meanwhile never gets the late picture.</summary>
    internal void load(Control target, StyledProperty<IImage?> picture, string? address, IImage? placeholder = null)
    {
        if (target.GetValue(addressProperty) == address && target.GetValue(picture) is Bitmap)
            return;
        target.SetValue(addressProperty, address);
        target.SetValue(picture, placeholder);
        Run(async () =>
        {
            var loaded = await Device.Pictures.LoadAsync(address);
            if (target.GetValue(addressProperty) == address)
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

    /// <summary>
    /// The address of a picture that has changed. A server may keep it: a fragment, which never travels, then makes it a new one
    /// for every face on the screen.
    /// </summary>
    public static string renewed(string before, string now)
    {
        if (now != before.Split('#')[0])
            return now;
        Device.Pictures.Forget(now);
        return $"{now}#{GameLoop.Now.UtcTicks}";
    }

    /// <summary>The server keeps players' own pictures as text documents. Any other value stands for "none".</summary>
    public static string? textPicture(string? address) => address?.Contains(".txt", StringComparison.Ordinal) == true ? address : null;
}
