namespace Server;

/// <summary>The second copy of the sign-up gift, and the gift for coming back. That one is on offer until it was taken that day.</summary>
sealed class WelcomeGifts
{
    const int PaymentsWithDouble = 2;

    readonly GameServer _server;
    readonly FreeRewards _gifts;

    public WelcomeGifts(GameServer server, FreeRewards gifts)
    {
        _server = server;
        _gifts = gifts;
        server.Rules.Writing += (session, rules) =>
            rules["welcomeBackReward"] = Reward.List(Offer(session.Account) ? [Tables.WelcomeBackGift] : []);
        server.Main.OnClaim("collectWelcomeBackReward", (session, _) => PayWelcomeBack(session.Account));
        server.Main.OnClaim("sendDoubleSignupReward", (session, _) => PayDouble(session.Account));
    }

    /// <summary>The gift for linking a guest comes on the same card, with the same offer.</summary>
    void PayDouble(Account account)
    {
        bool hasLinkingGift = _server.Ledger.Sum(account, Reward.CoinsName, Reasons.SignIn) > 0;
        string once = hasLinkingGift ? "signInDouble" : Reasons.SignUpDouble;
        _server.Wallets.Book(account, Reasons.SignUpDouble, give: Tables.SignUpGift, once: once);
    }

    bool Offer(Account account)
    {
        string today = _server.Calendar.Today.Key;
        var record = _gifts.RecordOf(account);
        if (_gifts.IsNewcomer(account) || record.WelcomeDay == today)
            return false;

        if (record.WelcomeOffered != today)
        {
            record.WelcomeOffered = today;
            _gifts.Save(account, record);
        }

        return true;
    }

    void PayWelcomeBack(Account account)
    {
        var record = _gifts.RecordOf(account);
        if (record.WelcomeDay != record.WelcomeOffered)
            record.WelcomesPaid = 0;
        if (record.WelcomeOffered is null || record.WelcomesPaid >= PaymentsWithDouble)
            return;

        record.WelcomeDay = record.WelcomeOffered;
        record.WelcomesPaid++;
        _gifts.Pay(account, Reasons.WelcomeBack, [Tables.WelcomeBackGift], record);
    }
}
