using Wire;

namespace Server;

/// <summary>
/// Deals the magic cards and pays the picked one. It is also the way back into the game: a player who can't pay the smallest bet
/// never has to wait, and finds that bet on every card.
/// </summary>
sealed class MagicPicks
{
    readonly GameServer _server;
    readonly FreeRewards _gifts;

    public MagicPicks(GameServer server, FreeRewards gifts)
    {
        _server = server;
        _gifts = gifts;
        server.Profiles.WritingOwn += (session, profile, _) =>
        {
            if (SecondsToWait(session.Account) is > 0 and var seconds)
                profile.Section("timeBasedRewards")["magicPic"] = seconds;
        };
        server.Main.On("openMegicPic", (session, _) => Deal(session));
        server.Main.OnClaim("chooseMagicPic", Choose);
    }

    /// <summary>A bet that lies on a board may come back.</summary>
    bool IsBroke(Account account) => account.Coins < Tables.Bets[0] && _server.Boards.StakeOf(account) is null;

    int SecondsToWait(Account account) => IsBroke(account) ? 0 : _server.Profiles.SecondsUntil(_gifts.RecordOf(account).NextPick);

    /// <summary>Closing the panel and opening it again brings no better cards.</summary>
    void Deal(Session session)
    {
        var account = session.Account;
        if (SecondsToWait(account) > 0)
        {
            session.Send("openMegicPicError");
            return;
        }

        var record = _gifts.RecordOf(account);
        if (IsBroke(account))
            record.Deal = [.. Tables.RescueCards];
        else if (record.Deal.Length == 0)
            record.Deal = _gifts.OneOfEach(Tables.MagicCards);
        _server.Chance.Shuffle(record.Deal);
        _gifts.Save(account, record);
        session.Send("magicPicOpened", new() { ["magicPic"] = FreeRewards.ByKind(record.Deal) });
    }

    void Choose(Session session, Payload claim)
    {
        var record = _gifts.RecordOf(session.Account);
        var named = new Reward(claim["magicPicName"].Text ?? "", claim["magicPicQuantity"].Long ?? 0);
        if (record.Deal.Contains(named))
        {
            record.Deal = [];
            record.NextPick = _server.Now + Tables.BetweenMagicPicks;
            _gifts.Pay(session.Account, Reasons.MagicPick, [named.Times(FreeRewards.FactorOf(claim))], record);
        }

        session.Send("magicPicChosen", new() { ["nextMagicPicTime"] = SecondsToWait(session.Account) });
    }
}
