/*
 * Lets players join and leave the cash programme, and tells other features who is loyal. Joining
 * books the cost, stores the record and takes the bought coins and gems out of the wallet as
 * frozen rows. BoughtGoods knows the bought part that is still in the wallet, and the ledger's
 * frozen rows tell the part that was taken out. Leaving books that part back. Purchases made in
 * between are frozen as they are booked, so the two sums together stay the whole bought part.
 */
using System.Globalization;
using System.Text.Json.Nodes;

namespace Server;

/// <summary>Joining and leaving the cash programme. What a loyal player has bought is frozen: the ledger alone knows how much.</summary>
public sealed class CashProgramme
{
    const string ClosedSwitch = "cashClosed";
    const string CostSwitch = "cashCost";
    const string WelcomeKey = "programmeWelcome";

    readonly GameServer _server;
    readonly BoughtGoods _bought;

    public CashProgramme(GameServer server)
    {
        _server = server;
        _bought = new(server);
        Records = new(server, "cash", CashRecords.Default.CashRecord);
        server.Rules.Writing += WriteRules;
        server.Profiles.WritingOwn += (session, profile, _) => WriteLoyalty(profile.Section("stats"), session.Account);
        server.Main.On("joinNuzoProgram", (session, _) => Join(session));
        server.Main.OnClaim("leaveNuzoProgram", (session, _) => Leave(session));
        server.Feature<Purchases>().Booked += FreezePurchase;
        // The features get the test and not its result, so joining or leaving counts the next time
        // they ask.
        server.Feature<AdRewards>().EarnsPoints = IsLoyal;
        server.Feature<Referrals>().EarnsPoints = IsLoyal;
        server.Feature<SeasonEvent>().EarnsPoints = IsLoyal;
        server.Feature<FreeRewards>().Daily.ProgrammeWeek = account => IsLoyal(account) ? Tables.ProgrammeWeek : null;
        server.Commands.Add("cash open|closed", "whether the cash programme takes new players", words =>
            words is ["cash", ("open" or "closed") and var turn] ? TypedCommands.Do(() => IsOpen = turn == "open") : null);
        // Parsing as ushort limits the cost to 0 to 65535. Anything else gives null and changes
        // nothing.
        server.Commands.Add("cash cost POINTS", "what joining the cash programme costs", words =>
            words is ["cash", "cost", var count] && ushort.TryParse(count, out ushort cost) ? TypedCommands.Do(() => Cost = cost) : null);
    }

    /// <summary>Loyal players keep their dashboard while it is closed, so that they can withdraw and leave.</summary>
    public bool IsOpen
    {
        // The switch is stored the other way round: no value means open, so the programme is open
        // until somebody closes it.
        get => _server.Switches[ClosedSwitch] is null;
        set => _server.Switches[ClosedSwitch] = value ? null : "yes";
    }

    /// <summary>In points. Clients learn of it with the rules, at their next start.</summary>
    public int Cost
    {
        // A missing or unreadable value makes joining free.
        get => int.TryParse(_server.Switches[CostSwitch], CultureInfo.InvariantCulture, out int cost) ? cost : 0;
        set => _server.Switches[CostSwitch] = value.ToString(CultureInfo.InvariantCulture);
    }

    internal AccountRows<CashRecord> Records { get; }

    public bool IsLoyal(Account account) => !account.IsResident && Records.Of(account).IsLoyal;

    public string WorthOf(Account account, int points) => Records.Of(account).Money.WorthOf(points);

    /// <summary>
    /// Freezing books negative rows and leaving books positive ones for the same reason, so the
    /// negated sum is what is still held back. After freezing 400 and then 100 the rows sum to
    /// -500, which gives 500; leaving adds 500 and brings it to 0.
    /// </summary>
    public long Frozen(Account account, string kind) => -_server.Ledger.Sum(account, kind, Reasons.Frozen);

    /// <summary>The balances without their bought part, and that part, whether it is frozen already or would be.</summary>
    public JsonObject Balances(Account account)
    {
        // Of 1000 coins with 400 bought, 600 and 400 are shown before joining. Freezing leaves 600
        // in the wallet with no bought part and 400 frozen, which again shows 600 and 400.
        long boughtCoins = _bought.Of(account, Reward.CoinsName);
        long boughtGems = _bought.Of(account, Reward.DiamondsName);
        return new()
        {
            ["nuzoPoints"] = account.Points,
            ["coins"] = account.Coins - boughtCoins,
            ["diamonds"] = account.Diamonds - boughtGems,
            ["purchasedCoins"] = boughtCoins + Frozen(account, Reward.CoinsName),
            ["purchasedDiamonds"] = boughtGems + Frozen(account, Reward.DiamondsName),
        };
    }

    void WriteRules(Session reader, JsonObject rules)
    {
        rules["cashWithDraw"] = IsOpen || IsLoyal(reader.Account);
        rules["cashWithDrawMembershipCost"] = Cost;
        rules["gameLeaveNuzoPoints"] = Tables.PointsLostByLeaving;
        rules["gameLeaveNuzoPointsPrivate"] = Tables.PointsLostByLeavingPrivate;
        rules["gameLeaveTimeNuzo"] = Tables.ShortestGameForPoints;
        bool hasPlayedEnough = reader.Account.Stats.GamesPlayed >= Tables.GamesBeforeProgrammeInvitation;
        Promotions.Write(_server, rules, Promotions.CashProgramme, hasPlayedEnough);
    }

    void WriteLoyalty(JsonObject stats, Account account)
    {
        var record = Records.Of(account);
        stats["withDraw"] = record.IsLoyal;
        // Stays true after leaving, which clears only the loyalty and the verification.
        stats["nuzoProgramJoined"] = record.HasJoined;
    }

    /// <summary>
    /// Who is loyal already gets the same answer as a new member, but pays nothing again.
    /// </summary>
    void Join(Session session)
    {
        var account = session.Account;
        if (IsLoyal(account) || TryAdmit(account))
            session.Send("nuzoProgramJoined", Balances(account));
        else
            session.Send("joinNuzoProgramErr", new() { ["nuzoPoints"] = account.Points });
    }

    bool TryAdmit(Account account)
    {
        // A bet that lies on a board would escape the freezing.
        if (!IsOpen || _server.Boards.StakeOf(account) is not null)
            return false;

        var record = Records.Of(account);
        record.IsLoyal = true;
        record.HasJoined = true;
        // Only Booking.Done counts as admitted; with any other result Join sends the error and the
        // player's points.
        return Booking.Done == _server.Wallets.Book(account, Reasons.ProgrammeCost, take: [Reward.Points(Cost)], alsoWrite: () =>
        {
            Records.Put(account, record);
            FreezeBought(account);
            // Who has left and joins again comes through here a second time, hence the fixed key.
            _server.Wallets.Book(account, Reasons.ProgrammeWelcome, give: [Reward.Points(Tables.WelcomePoints)], once: WelcomeKey);
        });
    }

    /// <summary>
    /// Booking the frozen row also makes BoughtGoods lower its count by the same amount, so a
    /// second call finds nothing left to freeze.
    /// </summary>
    void FreezeBought(Account account) => _server.Wallets.Book(
        account, Reasons.Frozen, take: [.. BoughtGoods.Kinds.Select(kind => new Reward(kind, _bought.Of(account, kind)))]);

    /// <summary>It is the client that asks to leave after such a purchase. Until it does, the goods are frozen too.</summary>
    void FreezePurchase(Account account, Purchase purchase)
    {
        // Takes the whole bought part and not the amount of this purchase: what was bought earlier
        // is frozen already and no longer counted there.
        if (IsLoyal(account))
            FreezeBought(account);
    }

    void Leave(Session session)
    {
        var account = session.Account;
        var record = Records.Of(account);
        record.IsLoyal = false;
        record.IsVerified = false;
        // Has to be read before the booking, which brings these sums to zero.
        Reward[] frozen = [.. BoughtGoods.Kinds.Select(kind => new Reward(kind, Frozen(account, kind)))];
        _server.Wallets.Book(account, Reasons.Frozen, give: frozen, alsoWrite: () => Records.Put(account, record));

        // Balances leaves the bought part out of coins and gems. It is free again now, so both are
        // replaced by the full amounts, while the purchased fields still name that part.
        var answer = Balances(account);
        answer["coins"] = account.Coins;
        answer["diamonds"] = account.Diamonds;
        // The news waits for the commit, so that no client hears of a leaving that was rolled
        // back.
        _server.Database.AfterCommit(() => session.Send("nuzoProgramLeft", answer));
    }
}
