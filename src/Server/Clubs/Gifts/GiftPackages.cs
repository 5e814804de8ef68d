/*
 * Offers each gift as a JSON package for download and lists the gifts in the store. The web route
 * and the catalogue read the same dictionary, so the catalogue's stamp is the tag of the package
 * that is served.
 */
using System.Text;
using System.Text.Json.Nodes;
using Wire;

namespace Server;

/// <summary>The catalogue of gifts. A gift's package is JSON: its "film", and as base64 the "pictures" that the film names.</summary>
public sealed class GiftPackages
{
    const string Folder = "/club/gifts/";

    /// <summary>
    /// All packages are built together on first use and then kept. Gift ids must be unique, or
    /// ToDictionary throws.
    /// </summary>
    readonly Lazy<Dictionary<string, WebAnswer>> _packages =
        new(() => Tables.ClubGifts.ToDictionary(gift => gift.Id, gift => new WebAnswer(WebAnswer.Ok, "application/json", Pack(gift))));

    public GiftPackages(GameServer server)
    {
        server.Web.GetFile(Folder + "*", call => _packages.Value.GetValueOrDefault(call.File, WebAnswer.NotFound));
        server.Club.On("fetchClubStoreItems", (session, _) => SendCatalogue(session));
    }

    public static ClubGift? Find(string? id) => Tables.ClubGifts.FirstOrDefault(gift => gift.Id == id);

    static byte[] Pack(ClubGift gift)
    {
        byte[] film = ClubArt.Read(gift.Film + ".json")!;
        var pictures = new JsonObject();
        // Layers may share a picture, which is packed once. The name "gift" stands for the gift's
        // own picture, so that several gifts can use one film: for a gift with the id "rose" the
        // key stays "gift", but rose.webp is read.
        foreach (string name in Payload.Parse(film)["layers"].Items.Select(layer => layer.NeedText("picture")).Distinct())
            pictures[name] = Convert.ToBase64String(ClubArt.Read($"{(name == "gift" ? gift.Id : name)}.webp")!);
        return Encoding.UTF8.GetBytes(new JsonObject { ["film"] = JsonNode.Parse(film), ["pictures"] = pictures }.ToJsonString());
    }

    void SendCatalogue(Session session) => session.Answer("clubStoreItems", () => Json.List(Tables.ClubGifts, gift => new JsonObject
    {
        ["price"] = gift.Price.ToJson(),
        ["_id"] = gift.Id,
        ["itemName"] = gift.Name,
        ["itemType"] = "Gift",
        ["image"] = "",
        ["status"] = "active",
        ["updatedAt"] = _packages.Value[gift.Id].Tag,
        ["bundle"] = Json.List([session.Link(Folder + gift.Id)]),
    }));
}
