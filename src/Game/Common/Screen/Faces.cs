using Avalonia;
using Avalonia.Media.Imaging;

namespace Game;

/// <summary>Fills faces with players. It lives for the run, so a face needs no owner that would wait for its picture.</summary>
public sealed class Faceloader : Component
{
    public static Faceloader loader { get; private set; } = null!;

    static readonly AttachedProperty<string?> addressProperty = AvaloniaProperty.RegisterAttached<Faceloader, Face, string?>("Address");

    internal static void create() => loader = GameLoop.AddForRun(new Faceloader());

    internal void load(Face face, string? address)
    {
        if (face.GetValue(addressProperty) == address && face.Picture is Bitmap)
            return;
        face.SetValue(addressProperty, address);
        face.Picture = null;
        Run(async () =>
        {
            var picture = await Device.Pictures.LoadAsync(address);
            if (face.GetValue(addressProperty) == address)
                face.Picture = picture;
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
        (face.PlayerId, face.IsVip) = (id, isVip);
        Faceloader.loader.load(face, pictureAddress);
    }

    public static void showPlayer(this Face face, Boardplayer? player) =>
        face.showPlayer(player?.id, player?.picture, player is { hasMembership: true });

    /// <summary>The server keeps players' own pictures as text documents. Any other value stands for "none".</summary>
    public static string? textPicture(string? address) => address?.Contains(".txt", StringComparison.Ordinal) == true ? address : null;
}
