/*
 * Puts every kind of the reward table, plus one unknown kind, into the places that show rewards.
 * Places maps a name to the steps that lead there. Most of them first edit a message from the
 * server so that it carries List or ByKind, then open the screen. One test then looks for each
 * known kind on it; the others cover the magic pick and a chest with nothing but unknown things.
 */
using System.Text.Json.Nodes;

namespace Game.Tests;

/// <summary>A kind that has its row in the table is shown wherever rewards are. One that has none costs the others nothing.</summary>
public sealed class RewardkindTests
{
    /// <summary>
    /// The first kind gets 3,600, the second 7,200 and so on.
    /// </summary>
    const int Hour = 3600;

    /// <summary>Each has an amount of its own by which it is found on the screen.</summary>
    static readonly Rewarditem[] Kinds = [.. Rewardkind.table.Keys.Select((kind, index) => new Rewarditem(kind, (index + 1) * Hour))];

    /// <summary>
    /// The edits come before GoHome, because the rules and the league arrive on the way there and
    /// would otherwise be read unchanged.
    /// </summary>
    static readonly Dictionary<string, Action<Testgame>> Places = new()
    {
        ["prizes of a ranking"] = game =>
        {
            game.World.Wire.Edit("rulesSent", rules => rules["rankReward"]!["xpRank"]!["first"] = List());
            game.GoHome().TapEach("Rankings", "Rules");
        },
        ["road of levels"] = game =>
        {
            game.World.Wire.Edit("rulesSent", rules => rules["levelsReward"]![0]!["levelUpReward"] = List());
            game.GoHome().TapEach("Rewards", "Level rewards");
        },
        ["members' gift"] = game =>
        {
            // The popup has to be allowed before the profile that brings the gift is heard.
            game.AllowedPopups.Add(Popup.vipdailyrewardpanel);
            game.GoHome().Hear("profileSent", new JsonObject { ["dailyMembershipReward"] = List() }.ToJsonString());
            game.Await("VIP gift");
        },
        ["end of a league"] = game =>
        {
            game.AllowedPopups.Add(Popup.leaguereward);
            game.World.Wire.Edit("leagueSent", news =>
            {
                news["lastLeagueDivision"] = "league-gold";
                news["leagueReward"] = List();
            });
            game.GoHome().Earn(xp: 260).Await("Collect");
        },
        ["chest"] = game =>
        {
            game.World.Wire.Edit("chestOpened", answer => answer["chest"] = ByKind());
            game.GoHome().Own(Server.Reward.Chests(1)).TapWhenThere("Open").TapWhenThere("Tap To Open Chest");
            // The first tap shows the first kind, and each further kind needs one more. The
            // unknown kind gets no tap, so a card for it would keep Collect from appearing.
            foreach (var _ in Kinds.Skip(1))
                game.TapWhenThere("Tap Again To Open Chest");
            game.Await("Collect");
        },
    };

    public static IEnumerable<TheoryDataRow<string>> PlaceNames => Places.Keys.Select(name => new TheoryDataRow<string>(name));

    [AvaloniaTheory]
    [MemberData(nameof(PlaceNames))]
    public void Every_kind_is_shown_and_an_unknown_one_is_left_out(string place)
    {
        using var game = new Testgame();
        Places[place](game);

        // Some places write the amount as text and others as a bare number, so either will do. The
        // names of the missing kinds end up in the failure message.
        Assert.Empty(Kinds.Where(item => !game.Sees(item.text) && !game.Sees($"{item.quantity}")).Select(item => item.name));
    }

    [AvaloniaFact]
    public void A_card_of_the_magic_pick_can_hold_every_kind()
    {
        using var game = Testgame.AtHome();

        // With two dollar signs only double braces insert a value; the single ones belong to the
        // JSON, as in {"name":3600}.
        Assert.All(Kinds, item => Assert.Equal(item, Magicpicksdata.read(Payload.Parse($$"""{"{{item.name}}":{{item.quantity}}}"""))?.shown));
    }

    [AvaloniaFact]
    public void A_chest_with_only_unknown_things_is_open_all_the_same()
    {
        // Two chests are owned and one is opened, so exactly one must be left with the server and
        // in the wallet.
        using var game = Testgame.AtHome().Own(Server.Reward.Chests(2));
        game.World.Wire.Edit("chestOpened", answer => answer["chest"] = Server.Json.List([new JsonObject { ["moonstones"] = 5 }]), times: 1);

        game.TapWhenThere("Open").TapWhenThere("Tap To Open Chest").TapWhenThere("OK").Pass(3);

        Assert.Equal((1, 1), (game.Account.Chests, Wallet.chests));
        game.ExpectPurseOfLedger();
    }

    /// <summary>
    /// The form with a name and a quantity in each object. "moonstones" plays the unknown kind,
    /// which has to be skipped without harm to those before it.
    /// </summary>
    static JsonArray List() =>
        Server.Json.List([.. Kinds, new("moonstones", 5)], item => new JsonObject { ["name"] = item.name, ["quantity"] = item.quantity });

    /// <summary>
    /// The form used by chests, where the kind itself is the key of the amount.
    /// </summary>
    static JsonArray ByKind() => Server.Json.List([.. Kinds, new("moonstones", 5)], item => new JsonObject { [item.name] = item.quantity });
}
