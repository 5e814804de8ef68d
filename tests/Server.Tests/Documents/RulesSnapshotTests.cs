/*
 * Asks for the rules as a joined client would, then follows the addresses inside the answer to see
 * that what they name can be fetched and fits together. Rules() gives each test its snapshot: it
 * joins a player, emits the request and takes the latest answer. Documents and pictures are then
 * read through Get or GetJson, and values the client never sees come straight from World.Server.
 */
using System.Text;
using SkiaSharp;

namespace Server.Tests;

public sealed class RulesSnapshotTests : WorldTests
{
    [Fact]
    public void The_rules_carry_every_key_without_which_a_client_stops_reading()
    {
        var rules = Rules();

        AssertHas(rules, "isABTestingEnabled sqliteVersion betAmounts vipBoardBetAmounts acknowledgementTime prizes.fourPlayer.third");
        Assert.All(["twoPlayer", "threePlayer", "fourPlayer", "team"], kind =>
        {
            AssertHas(rules["prizes"][kind], "first second fee");
            // Adds up every member of the kind, the fee and a third prize included, so an extra
            // number that is no share would break the sum.
            Assert.Equal(100, rules["prizes"][kind].Members.Sum(share => share.Value.Int));
        });
        Assert.All("shop dice boardSkins ranks.globalRank ranks.legendRank ranks.inAppRank ranks.ramadanRank".Split(' '), path =>
        {
            // Walks a dotted path one key at a time: "ranks.globalRank" goes from s3Urls to ranks
            // to globalRank, while "shop" is a single step.
            var reference = path.Split('.').Aggregate(rules["s3Urls"], (inner, key) => inner[key]);
            AssertHas(reference, "url time");
            Assert.Equal(200, Get(reference["url"].Text).Status);
        });
    }

    [Fact]
    public void The_catalogues_are_complete_and_know_every_dice_that_is_named_elsewhere()
    {
        var rules = Rules();
        var dice = GetJson(rules["s3Urls"]["dice"]["url"].Text).Items;
        var skins = GetJson(rules["s3Urls"]["boardSkins"]["url"].Text).Items;
        var store = GetJson(rules["s3Urls"]["shop"]["url"].Text);
        // Ids from level rewards, bundles, residents and a newcomer. Entries without an id stay
        // null here and are dropped by OfType below.
        string?[] named =
        [
            .. rules["levelsReward"].Items.SelectMany(row => row["levelUpReward"].Items).Select(item => item["diceId"].Text),
            .. store["bundles"].Items.SelectMany(bundle => bundle["product"].Items).Select(item => item["id"].Text),
            .. World.Server.Residents.All.Append(World.Join().Account).Select(account => account.Dice),
        ];

        Assert.All(dice, die => AssertHas(die, "_id name level price.name price.quantity fileName"));
        AssertHas(skins[0], "_id name price fileName");
        Assert.All(store["bundles"].Items, bundle =>
            AssertHas(bundle, "_id storeId imageId isBestSeller isDefault price.quantity product"));
        AssertHas(store["memberships"][0], "_id name storeId price freeTrial benefit");
        // Skins count as known too, because a named id may belong to either catalogue. Whatever
        // Except leaves over is an id that neither lists.
        Assert.Empty(named.OfType<string>().Except(dice.Concat(skins).Select(entry => entry.NeedText("_id"))));
    }

    [Fact]
    public void Change_times_outlast_a_restart_so_that_clients_keep_their_copies()
    {
        string before = Rules()["s3Urls"].Json;

        // The clock has to move before the restart, or times stamped at each start would come out
        // equal and the test would prove nothing.
        World.Pass(5);
        World.Restart();

        Assert.Equal(before, Rules()["s3Urls"].Json);
    }

    /// <summary>Anybody may ask for them again and again.</summary>
    [Fact]
    public void Reading_the_rules_again_writes_nothing_to_the_disk()
    {
        var player = World.Join();
        player.Emit("sendRules");
        // SQLite counts the rows changed since the connection was opened. The first request is
        // made before the count is read, so only writes by the second can raise it.
        long Changes() => World.Server.Database.Number("SELECT total_changes()");
        long before = Changes();

        player.Emit("sendRules");

        // Two answers show that the second request was really served; an ignored one would leave
        // the count unchanged as well.
        Assert.Equal(2, player.All("rulesSent").Count);
        Assert.Equal(before, Changes());
    }

    [Fact]
    public void Every_resident_and_every_avatar_has_a_picture()
    {
        var avatars = Rules()["avatars"].Items.Select(address => Get(address.Text).Body).ToList();
        // Residents' pictures are served as Base64 text and must be decoded first, while avatars
        // are served as plain image bytes.
        var faces = World.Server.Residents.All
            .Select(resident => Convert.FromBase64String(Encoding.ASCII.GetString(Get(resident.Picture).Body)));

        Assert.NotEmpty(avatars);
        Assert.All(avatars.Concat(faces), bytes =>
            Assert.Equal(SKEncodedImageFormat.Jpeg, SKCodec.Create(SKData.CreateCopy(bytes)).EncodedFormat));
    }

    [Theory]
    [InlineData("/avatars/nobody.txt")]
    [InlineData("/avatars/..%2Fserver.db")]
    [InlineData("/avatars/")]
    [InlineData("/users/createToken")]
    [InlineData("/")]
    public void Nothing_else_can_be_fetched(string path) => Assert.Equal(404, Get(path).Status);

    Payload Rules()
    {
        var player = World.Join();
        player.Emit("sendRules");
        return player.Last("rulesSent");
    }
}
