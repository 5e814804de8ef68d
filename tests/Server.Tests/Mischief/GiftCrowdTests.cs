/*
 * Puts two scripted players through random deeds and checks each payment that follows from what
 * they send. Ask does the checking: it names the offer that a claim is for, sends the claim, reads
 * the ledger rows that are new and counts the payment under that offer in _payments. Offers are
 * told apart by what a player has heard, so NoteOffers must listen before the first deed to fill
 * _toldOn. At the end each claim and the member gift must have paid at least once, or a run
 * without payments would pass too.
 */
using System.Text.Json.Nodes;

namespace Server.Tests;

/// <summary>People claim the lobby's gifts in any order, with any words, over many days. Nobody gets more than they were offered.</summary>
public sealed class GiftCrowdTests : WorldTests
{
    /// <summary>
    /// Must stay large enough for each claim to be paid at least once with both seeds, or the
    /// closing assertion fails.
    /// </summary>
    const int Deeds = 2000;

    /// <summary>What each claim may pay for, and how many payments one offer allows.</summary>
    static readonly Dictionary<string, (string Reason, int Payments)> Claims = new()
    {
        ["sendDoubleSignupReward"] = (Reasons.SignUpDouble, 1),
        ["collectWelcomeBackReward"] = (Reasons.WelcomeBack, 2),
        ["collectDailyReward"] = (Reasons.DailyGift, 1),
        ["collectVideoReward"] = (Reasons.DailyVideo, Tables.DailyVideos.Count),
        ["collectVideoRewardAfterLevelUp"] = (Reasons.LevelExtra, Tables.LevelExtras.Count),
        ["chooseMagicPic"] = (Reasons.MagicPick, 1),
        ["openChest"] = (Reasons.Chest, 1),
        ["sendDoubleChestBox"] = (Reasons.Chest, 1),
    };

    /// <summary>
    /// The last four names have no entry in Claims. If one of them paid anything, the lookup in Ask
    /// would throw and so fail the test.
    /// </summary>
    static readonly string[] Names = [.. Claims.Keys, "sendProfile", "sendRules", "sendVideoReward", "openMegicPic"];

    /// <summary>
    /// Counts payments by claim, player and offer. The member gift stands under its reason, since
    /// collectDailyReward can pay for either gift.
    /// </summary>
    readonly Dictionary<string, int> _payments = [];

    /// <summary>The day on which a player last heard a message with this key.</summary>
    readonly Dictionary<(ScriptedPlayer, string), string> _toldOn = [];

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    public void Whatever_people_claim_each_offer_pays_only_what_it_has_promised(int seed)
    {
        // Mischief draws from this same generator, so one more draw anywhere changes all the deeds
        // after it for that seed.
        var chance = new Random(seed);
        ScriptedPlayer[] people = [World.Join(), World.Join()];
        var mischief = new Mischief(World, chance, people);
        foreach (var person in people)
            person.Hears += message => NoteOffers(person, message.Body);

        for (int count = 0; count < Deeds; count++)
        {
            var person = mischief.Any(people);
            // The number is drawn first, but a player who is signed out connects whatever it is.
            // Otherwise the arms are tried in order: 1 in 100 restarts the server, 3 move the
            // calendar, and the last 70 send a claim. The lambdas make their own draws only when
            // the deed runs.
            Action deed = chance.Next(100) switch
            {
                _ when !person.IsSignedIn => person.Connect,
                < 1 => World.Restart,
                < 4 => () => World.Server.Calendar.Advance(TimeSpan.FromHours(chance.Next(30))),
                < 14 => () => World.Pass(chance.Next(8)),
                < 18 => () => World.Set(person.Account, mischief.Any(Fortunes(person.Account))),
                < 30 => () => Ask(person, mischief.Any(Names), mischief.Request(person)),
                _ => () => Ask(person, mischief.Any(Names), Claim(mischief, person)),
            };
            deed();
        }

        // The space after the name matters: without it, a payment for
        // collectVideoRewardAfterLevelUp would also count as one for collectVideoReward.
        Assert.All(Claims.Keys.Append(Reasons.MemberGift), name => Assert.Contains(_payments.Keys, offer => offer.StartsWith(name + " ")));
    }

    static Reward[] Fortunes(Account account) =>
        [Reward.Coins(0), Reward.Chests(2), Reward.Xp(account.Xp + 30), Reward.Membership(TimeSpan.FromDays(2))];

    /// <summary>
    /// Turns a list of one-member objects, such as [{"coins":500},{"diamonds":5}], into rewards. An
    /// object with two members throws, and a message that was never heard gives an empty list.
    /// </summary>
    static Reward[] LastHeard(ScriptedPlayer person, string name, string key) => person.All(name) is [.., var last]
        ? [.. last[key].Items.Select(item => item.Members.Single()).Select(kind => new Reward(kind.Key, kind.Value.Long!.Value))]
        : [];

    /// <summary>
    /// Mixes rewards that were really offered with a million coins that nobody offered, so a server
    /// that believed the client's figures would fail the check in Ask.
    /// </summary>
    static string Claim(Mischief mischief, ScriptedPlayer person)
    {
        var card = mischief.Any([Reward.Coins(1_000_000), .. LastHeard(person, "magicPicOpened", "magicPic")]);
        var claim = mischief.Any([Reward.Coins(1_000_000), .. Tables.LevelExtras]).ToJson();
        claim["magicPicName"] = card.Name;
        claim["magicPicQuantity"] = card.Quantity;
        claim["hasVideoWatched"] = mischief.Any<JsonNode?>([true, false, null]);
        claim["sendProfile"] = mischief.Any([true, false]);
        return claim.ToJsonString();
    }

    /// <summary>
    /// Notes the day for each key in the message. Hearing the key again on the same day leaves the
    /// offer the same, while a later day makes a new offer with its own count.
    /// </summary>
    void NoteOffers(ScriptedPlayer person, Payload message)
    {
        foreach (var (key, _) in message.Members)
            _toldOn[(person, key)] = World.Server.Calendar.Today.Key;
    }

    void Ask(ScriptedPlayer person, string name, string request)
    {
        var ledger = World.Server.Ledger;
        int before = ledger.RowsOf(person.Account).Count;
        // Named before the claim is sent, because a message heard during Emit could raise the
        // count or the level that tells this offer from the next.
        string offer = OfferOf(person, name, request);

        person.Emit(name, request);

        // Rows are only added at the end, so skipping the old count leaves those of this claim.
        // Prices are negative and drop out. Several rewards from one claim count as one payment.
        var paid = ledger.RowsOf(person.Account).Skip(before).Where(row => row.Change.Quantity > 0).ToList();
        if (paid.Count == 0)
            return;
        bool isMemberGift = paid[0].Reason == Reasons.MemberGift && name == "collectDailyReward";
        Assert.True(isMemberGift || paid[0].Reason == Claims[name].Reason, $"{name} paid for {paid[0].Reason}");
        // Looks up the promise after the claim, so a chest is compared with the chestOpened
        // message that came with it.
        Assert.All(paid, row => Assert.Contains(row.Change, Promised(person, row.Reason)));
        string key = $"{(isMemberGift ? Reasons.MemberGift : name)} {person.Id} {offer}";
        _payments[key] = _payments.GetValueOrDefault(key) + 1;
        // The limit goes by the event's name, so the member gift shares the limit of 1 with the
        // daily gift but has a count of its own.
        Assert.True(_payments[key] <= Claims[name].Payments, $"paid too often: {key}");
    }

    /// <summary>Names the offer that a claim is for, by what the player has been told.</summary>
    string OfferOf(ScriptedPlayer person, string name, string request) => name switch
    {
        "collectWelcomeBackReward" => DayOfLast(person, "welcomeBackReward"),
        "collectDailyReward" => DayOfLast(person, Payload.Parse(request).Has("hasVideoWatched") ? "dailyReward" : "dailyMembershipReward"),
        "collectVideoReward" => DayOfLast(person, "videoReward"),
        "collectVideoRewardAfterLevelUp" => $"{person.Account.Level}",
        "chooseMagicPic" => $"{person.All("magicPicOpened").Count}",
        "openChest" or "sendDoubleChestBox" => $"{person.All("chestOpened").Count}",
        _ => "",
    };

    /// <summary>
    /// Claims made before the message was heard share the offer "never", so the limit holds for
    /// them as well.
    /// </summary>
    string DayOfLast(ScriptedPlayer person, string key) => _toldOn.GetValueOrDefault((person, key), "never");

    /// <summary>
    /// Lists the rewards that a ledger row may hold for its reason. Only the daily gift and the
    /// magic pick may also come doubled. The last arm serves the chest reason.
    /// </summary>
    static IEnumerable<Reward> Promised(ScriptedPlayer person, string reason) => reason switch
    {
        Reasons.SignUpDouble => Tables.SignUpGift,
        Reasons.WelcomeBack => [Tables.WelcomeBackGift],
        Reasons.DailyGift => OnceOrTwice(Tables.GiftWeek),
        Reasons.MemberGift => Tables.MemberGift,
        Reasons.DailyVideo => Tables.DailyVideos,
        Reasons.LevelExtra => Tables.LevelExtras,
        Reasons.MagicPick => OnceOrTwice(LastHeard(person, "magicPicOpened", "magicPic")),
        _ => LastHeard(person, "chestOpened", "chest"),
    };

    /// <summary>
    /// Amounts of 10 and 20 give 10, 20, 20 and 40, so a reward passes either single or doubled,
    /// but not tripled.
    /// </summary>
    static IEnumerable<Reward> OnceOrTwice(IReadOnlyList<Reward> items) => items.Concat(items.Select(item => item.Times(2)));
}
