using Avalonia.Media;

namespace Game;

/// <summary>Loads the catalogues of dice and board skins, and knows which dice have pictures.</summary>
public sealed class ShopManager : Component
{
    const string builtInDice =
        """[{"_id":"classic","name":"Classic","price":{"name":"coins","quantity":0},"fileName":"classic"}]""";

    public static ShopManager shopManager { get; private set; } = null!;

    static readonly string[] plainDice = ["classic", "default"];

    readonly Cataloguedocument dice;
    readonly Cataloguedocument boardSkins;

    public ShopManager()
    {
        dice = new(this, "dices", getDataFromJSON) { builtIn = builtInDice };
        boardSkins = new(this, "boardskins", getSkinsDataFromJSON);
    }

    /// <summary>Only the built-in dice is known, which no server sells.</summary>
    public bool lacksDice => dice.isMissing;

    internal static void create() => shopManager = GameLoop.AddForRun(new ShopManager());

    /// <summary>Brings all three catalogues up to what the rules announce.</summary>
    public void takeAddresses(Payload s3Urls)
    {
        if (!s3Urls.Exists && state.dicePopulated)
            return;
        dice.load(s3Urls["dice"]);
        boardSkins.load(s3Urls["boardSkins"]);
        StoreManager.storeManager.fetchShopFromS3(s3Urls["shop"]);
    }

    /// <summary>The dice as a shop shows it; none if the game has no picture of that name.</summary>
    public static IImage? GetSpriteByName(string name) => IsDiceRenderAvailable(name) ? Art.Picture(pictureOf(name)) : null;

    public static bool IsDiceRenderAvailable(string name) => Art.HasPicture(pictureOf(name));

    static string pictureOf(string name) =>
        plainDice.Contains(name, StringComparer.OrdinalIgnoreCase) ? "die-hero" : $"skin-{name.ToLowerInvariant()}";

    static bool getDataFromJSON(Payload document)
    {
        if (Cataloguedocument.readAll(document, Dices.read) is not [_, ..] list)
            return false;
        state.dicesFromServer = list;
        return true;
    }

    static bool getSkinsDataFromJSON(Payload document)
    {
        if (Cataloguedocument.readAll(document, Boardskins.read) is not { } list)
            return false;
        state.boardSkinsFromServer = list;
        return true;
    }
}
