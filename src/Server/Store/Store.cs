using System.Text.Json.Nodes;

namespace Server;

/// <summary>The catalogues of the store, the dice and the board skins.</summary>
public sealed class Store
{
    readonly Document _shop;
    readonly Document _dice;
    readonly Document _boardSkins;

    public Store(GameServer server)
    {
        _shop = new(server.Web, "/docs/shop.json", StoreCatalogue.Document);
        _dice = new(server.Web, "/docs/dice.json", Catalogue.Dice);
        _boardSkins = new(server.Web, "/docs/boardSkins.json", Catalogue.BoardSkins);
        server.Rules.Writing += WriteRules;
        server.Profiles.WritingOwn += (_, profile, _) => profile["hasPurchased"] = false;
        server.Main.On("sendInAppDetail", (session, _) =>
            session.Send("inAppDetailSent", new() { ["inAppDetail"] = StoreCatalogue.Document().ToJsonString() }));
    }

    void WriteRules(Session reader, JsonObject rules)
    {
        var addresses = rules.Section("s3Urls");
        addresses["shop"] = _shop.Reference(reader);
        addresses["dice"] = _dice.Reference(reader);
        addresses["boardSkins"] = _boardSkins.Reference(reader);
        rules.Section("promotionPanel")["oneTimeOffer"] = false;
        rules.Section("promotionPanel")["specialOffer"] = false;
    }
}
