/*
 * Publishes the catalogues of shop, dice and board skins as documents, whose references WriteRules
 * puts into a client's rules. The shop document depends on things that change: the open switch,
 * the event's board and the number of members. So the IsOpen setter, the Shop getter and
 * NoteMember each call Renew on it. Code that hands out the shop goes through the Shop property
 * rather than _shop, or a change of season would be missed.
 */
using System.Text.Json.Nodes;

namespace Server;

/// <summary>The catalogues of the store, the dice and the board skins, and the switch that closes the store.</summary>
public sealed class Store
{
    const string ClosedSwitch = "storeClosed";

    readonly GameServer _server;
    readonly Document _shop;
    readonly Document _dice;
    readonly Document _boardSkins;
    /// <summary>
    /// The season's state as the Shop getter last saw it; ShopDocument passes it on to the
    /// catalogue.
    /// </summary>
    bool _sellsEventBoard;

    public Store(GameServer server)
    {
        _server = server;
        _shop = new(server, "/docs/shop.json", ShopDocument);
        _dice = new(server, "/docs/dice.json", Catalogue.Dice);
        _boardSkins = new(server, "/docs/boardSkins.json", Catalogue.BoardSkins);
        MakeTable();
        server.Rules.Writing += WriteRules;
        server.Wallets.Writing += NoteMember;
        server.Main.On("sendInAppDetail", (session, _) => session.Send("inAppDetailSent", new() { ["inAppDetail"] = Shop.Text }));
        server.Commands.Add("store open|closed", "whether anything is sold for money", words =>
            words is ["store", ("open" or "closed") and var turn] ? TypedCommands.Do(() => IsOpen = turn == "open") : null);
    }

    /// <summary>A closed store books no receipt, and a client finds its shelves empty from the next start on.</summary>
    public bool IsOpen
    {
        get => _server.Switches[ClosedSwitch] is null;
        set
        {
            // Only the closed state is stored, so a store whose switch was never set is open.
            _server.Switches[ClosedSwitch] = value ? null : "yes";
            _shop.Renew();
        }
    }

    /// <summary>The event's board comes and goes with the season.</summary>
    Document Shop
    {
        get
        {
            bool isLaid = _server.Feature<SeasonEvent>().LaysBoardAt(_server.Now);
            if (isLaid != _sellsEventBoard)
                _shop.Renew();
            _sellsEventBoard = isLaid;
            return _shop;
        }
    }

    JsonObject ShopDocument() => IsOpen ? StoreCatalogue.Document(Members(), _sellsEventBoard) : StoreCatalogue.EmptyDocument();

    /// <summary>When each membership ends, so that the running ones are counted without a look at the accounts.</summary>
    void MakeTable()
    {
        // The new table is filled from the account records. A missing end gives NULL, which fails
        // the comparison and leaves that account out.
        _server.Database.Upgrade("members",
            "CREATE TABLE members (account TEXT PRIMARY KEY, until INTEGER NOT NULL) WITHOUT ROWID",
            "CREATE INDEX members_by_end ON members (until)",
            """
            INSERT INTO members SELECT id, unixepoch(json_extract(record, '$.MembershipEnd')) FROM accounts
            WHERE json_valid(record) AND unixepoch(json_extract(record, '$.MembershipEnd')) > 0
            """);
        _server.Accounts.DeleteAlong("members");
    }

    /// <summary>
    /// Residents are asked one by one; the table adds the rows that end strictly later than now, so
    /// an end at 1000 counts at 999 but not at 1000.
    /// </summary>
    long Members() => _server.Residents.All.Count(resident => resident.IsMember(_server.Now))
        + _server.Database.Number("SELECT count(*) FROM members WHERE until > ?1", _server.Now.ToUnixTimeSeconds());

    void NoteMember(Account account, LedgerRow row)
    {
        if (row.Change.Name != Reward.MembershipName)
            return;

        _server.Database.Execute("INSERT OR REPLACE INTO members VALUES (?1, ?2)", account.Id, account.MembershipEnd.ToUnixTimeSeconds());
        // Renewing waits for the commit, so the document isn't refreshed for a membership that is
        // rolled back.
        _server.Database.AfterCommit(_shop.Renew);
    }

    void WriteRules(Session reader, JsonObject rules)
    {
        var addresses = rules.Section("s3Urls");
        addresses["shop"] = Shop.Reference(reader);
        addresses["dice"] = _dice.Reference(reader);
        addresses["boardSkins"] = _boardSkins.Reference(reader);
        rules["sellsMemberships"] = true;
        int games = reader.Account.Stats.GamesPlayed;
        // Both offers stay off while the store is closed; otherwise each needs its own number of
        // games, and its day in Promotions.
        Promotions.Write(_server, rules, Promotions.OneTimeOffer, IsOpen && games >= Tables.GamesBeforeOneTimeOffer);
        Promotions.Write(_server, rules, Promotions.SpecialOffer, IsOpen && games >= Tables.GamesBeforeSpecialOffer);
    }
}
