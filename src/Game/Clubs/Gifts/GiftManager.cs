/*
 * Holds the gift catalogue and turns the bytes of a package into a Film. The catalogue gets
 * LoadAsset as its callback; Film.Read there asks pictureOf for pictures by name, and decode makes
 * them from base64 text. GetGiftController hands out the finished film.
 */
using System.Text;
using System.Text.Json;
using Avalonia.Media;

namespace Game;

/// <summary>The catalogue of gifts with their films. A package holds a film and its pictures, and never anything that runs.</summary>
public sealed class GiftManager : Clubpart<GiftManager>
{
    const int widestPicture = 448;
    const int mostPixelsHigh = 2 * widestPicture;

    public Clubcatalogue<Film> gifts { get; } =
        new(new("Gift", "fetchClubStoreItems", "clubStoreItems", item => item.bundle.FirstOrDefault()), new("Gifts", "", LoadAsset));

    /// <summary>None unless it is loaded.</summary>
    public Film? GetGiftController(string giftId) => gifts.entryOf(giftId)?.content;

    protected override void Created() => GameLoop.Add(gifts);

    /// <summary>None for anything but a whole package.</summary>
    static Film? LoadAsset(byte[] bytes)
    {
        var package = Payload.Parse(bytes);
        Dictionary<string, IImage> pictures = [];
        try
        {
            // A film without layers counts as no film, just like a package that fails with one of
            // the faults caught below.
            return Film.Read(package.Need("film").Json, pictureOf) is { Layers.Length: > 0 } film ? film : null;
        }
        catch (Exception fault) when (fault is FormatException or JsonException or InvalidOperationException or KeyNotFoundException
            or IndexOutOfRangeException)
        {
            return null;
        }

        IImage pictureOf(string name)
        {
            // Each picture is decoded once per package, however many times the film names it.
            if (!pictures.ContainsKey(name))
                pictures[name] = decode(package["pictures"].NeedText(name)) ?? throw Payload.Missing(name);
            return pictures[name];
        }
    }

    /// <summary>
    /// Null above 896 in height, which pictureOf turns into a thrown fault.
    /// </summary>
    static IImage? decode(string base64) =>
        Art.PictureFrom(Encoding.ASCII.GetBytes(base64), widestPicture) is { Size.Height: <= mostPixelsHigh } picture
            ? picture
            : null;
}
