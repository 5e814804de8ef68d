/*
 * Offers the daily gift and the members' gift in the player's own profile, and pays them when
 * claimed. Writing the profile notes in the gift record which day was offered, and a claim is
 * settled against that note and not against the clock. So an offer must come before its claim, and
 * one made just before midnight can still be collected after it.
 */
using System.Text.Json.Nodes;
using Wire;

namespace Server;

/// <summary>The week of daily gifts. A member gets the members' gift too, once the day's is taken.</summary>
public sealed class DailyGifts
{
    readonly GameServer _server;
    readonly FreeRewards _gifts;

    internal DailyGifts(GameServer server, FreeRewards gifts)
    {
        _server = server;
        _gifts = gifts;
        server.Profiles.WritingOwn += (session, profile, _) => Offer(session.Account, profile);
        server.Main.OnClaim("collectDailyReward", (session, claim) =>
        {
            if (claim.Has("hasVideoWatched"))
                PayDay(session.Account, claim);
            else
                PayMember(session.Account);
        });
    }

    /// <summary>The seven days of a loyal player, each with all its items. Null for everybody else.</summary>
    public Func<Account, IReadOnlyList<IReadOnlyList<Reward>>?> ProgrammeWeek { get; set; } = _ => null;

    /// <summary>
    /// Offer asks the ledger for this key and PayMember books under it, so both must build it
    /// alike.
    /// </summary>
    static string MemberKey(string day) => $"memberGift:{day}";

    /// <summary>
    /// Only gifts taken move the week on, so a missed day costs no place in it. In a week of seven,
    /// 16 taken gives 2, the third gift. ProgrammeWeek is read at the same index and needs as many
    /// days.
    /// </summary>
    static int DayInWeek(GiftRecord record) => record.DaysTaken % Tables.GiftWeek.Count;

    static JsonArray Week<T>(IEnumerable<T> days, GiftRecord record, Func<T, JsonNode> reward) =>
        Json.List(days.Index(), day => new JsonObject { ["reward"] = reward(day.Item), ["hasCollected"] = day.Index < DayInWeek(record) });

    void Offer(Account account, JsonObject profile)
    {
        string today = _server.Calendar.Today.Key;
        // A client sends this back with its claim, and PayDay recognises a late one by it.
        profile["giftDay"] = today;
        if (_gifts.IsNewcomer(account))
            return;

        var record = _gifts.RecordOf(account);
        if (record.DayTaken != today)
            OfferDay(account, profile, record, today);
        else if (account.IsMember(_server.Now) && !_server.Ledger.HasBooked(account, MemberKey(today)))
            OfferMemberGift(account, profile, record, today);
    }

    void OfferDay(Account account, JsonObject profile, GiftRecord record, string today)
    {
        if (ProgrammeWeek(account) is { } days)
            profile["dailyRewardNuzoCash"] = Week(days, record, Reward.List);
        else
            profile["dailyReward"] = Week(Tables.GiftWeek, record, gift => gift.ToJson());
        // A second profile on the same day must not go on: it would mark today as left open, and
        // today's gift could then be claimed twice.
        if (record.DayOffered == today)
            return;

        // This needs the old DayOffered, so it runs before the next line. If Monday was offered
        // but not taken, Tuesday's first profile leaves Monday open; if it was taken, nothing
        // stays open.
        record.DayLeftOpen = record.DayOffered == record.DayTaken ? null : record.DayOffered;
        record.DayOffered = today;
        _gifts.Save(account, record);
    }

    void OfferMemberGift(Account account, JsonObject profile, GiftRecord record, string today)
    {
        profile["dailyMembershipReward"] = Reward.List(Tables.MemberGift);
        if (record.MemberDayOffered == today)
            return;

        record.MemberDayOffered = today;
        _gifts.Save(account, record);
    }

    void PayDay(Account account, Payload claim)
    {
        var record = _gifts.RecordOf(account);
        bool isLate = record.DayLeftOpen is { } open && claim["giftDay"].Text == open;
        // Equal days mean that the last offer is already taken, or, when both are null, that there
        // never was one.
        if (!isLate && record.DayOffered == record.DayTaken)
            return;

        // The items are chosen before DaysTaken grows, or the claim would pay the following day's
        // gift.
        var items = ProgrammeWeek(account)?[DayInWeek(record)] ?? [Tables.GiftWeek[DayInWeek(record)]];
        // A late claim closes only the day left open, so today's gift can still be collected, as
        // the next in the week.
        if (isLate)
            record.DayLeftOpen = null;
        else
            record.DayTaken = record.DayOffered;
        record.DaysTaken++;
        _gifts.Pay(account, Reasons.DailyGift, items.Select(item => item.Times(FreeRewards.FactorOf(claim))), record);
    }

    void PayMember(Account account)
    {
        if (_gifts.RecordOf(account).MemberDayOffered is { } day)
            _server.Wallets.Book(account, Reasons.MemberGift, give: Tables.MemberGift, once: MemberKey(day));
    }
}
