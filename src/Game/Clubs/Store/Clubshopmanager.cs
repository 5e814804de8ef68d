using Avalonia.Media;

namespace Game;

/// <summary>The catalogues of room themes and card frames, with their pictures.</summary>
public sealed class Clubshopmanager : Clubpart<Clubshopmanager>
{
    /// <summary>In pixels: a theme fills the window.</summary>
    const int widestPicture = 1080;

    public Clubcatalogue<IImage> cards { get; } =
        catalogueOf("Cards", new("Card", "fetchClubStoreCard", "clubStoreCard", item => item.image));

    public Clubcatalogue<IImage> themes { get; } =
        catalogueOf("Themes", new("Theme", "fetchClubStoreTheme", "clubStoreTheme", item => item.image));

    /// <summary>The own club was founded or deleted.</summary>
    public void forgetPurchases()
    {
        cards.isStale = true;
        themes.isStale = true;
    }

    /// <summary>The frames are asked for first: the directory shows them.</summary>
    protected override void Created()
    {
        GameLoop.Add(cards);
        GameLoop.Add(themes);
    }

    static Clubcatalogue<IImage> catalogueOf(string folder, Cataloguekind kind) =>
        new(kind, new(folder, ".png", bytes => Art.PictureFrom(bytes, widestPicture)));
}
