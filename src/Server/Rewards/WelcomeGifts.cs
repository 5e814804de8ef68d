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
            rules["welcomeBackReward"] = Reward.List(IsOffered(session.Account) ? [Tables.WelcomeBackGift] : []);
        gifts.OnClaim("collectWelcomeBackReward", (session, _) => PayWelcomeBack(session.Account));
        gifts.OnClaim("sendDoubleSignupReward", (session, _) => PayDouble(session.Account));
    }

    /// <summary>The gift for linking a guest comes on the same card, with the same offer.</summary>
    void PayDouble(Account account)
    {
        bool hasLinkingGift = _server.Ledger.Sum(account, Reward.CoinsName, Reasons.SignIn) > 0;
        string once = hasLinkingGift ? "signInDouble" : Reasons.SignUpDouble;
        _server.Wallets.Book(account, Reasons.SignUpDouble, give: Tables.SignUpGift, once: once);
    }

    bool IsOffered(Account account) => !_gifts.IsNewcomer(account) && _gifts.RecordOf(account).WelcomeDay != _server.Calendar.Today.Key;

    void PayWelcomeBack(Account account)
    {
        string today = _server.Calendar.Today.Key;
        var record = _gifts.RecordOf(account);
        int paidToday = record.WelcomeDay == today ? record.WelcomesPaid : 0;
        if (paidToday >= PaymentsWithDouble)
            return;

        record.WelcomeDay = today;
        record.WelcomesPaid = paidToday + 1;
        _gifts.Pay(account, Reasons.WelcomeBack, [Tables.WelcomeBackGift], record);
    }
}
