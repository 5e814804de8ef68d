using Server;

namespace Scenes;

// Rankings, leagues and the season's event.
public sealed partial class Testgame
{
    /// <summary>The event runs in this kind. Call it before the launch.</summary>
    public Testgame InSeason(string kind)
    {
        World.Server.Feature<SeasonEvent>().Choice = kind;
        return this;
    }

    /// <summary>Books what games would bring, and lets the lobby hear of it as it does after one.</summary>
    public Testgame Earn(int xp = 0, int coins = 0)
    {
        Act(() =>
        {
            World.Server.Wallets.Book(Account, Reasons.Play, give: [Server.Reward.Xp(xp)]);
            World.Server.Wallets.Book(Account, Reasons.Prize, give: [Server.Reward.Coins(coins)]);
            Account.Stats.GamesPlayed++;
            World.Server.Accounts.Save(Account);
            World.Server.Profiles.SendOwn(Account);
            League.RequestLeague();
        });
        Pass(.3);
        return this;
    }

    /// <summary>The server's day ends while the player, a loyal one, is away.</summary>
    public Testgame ComeBackTomorrowLoyal()
    {
        World.Server.Feature<SeasonEvent>().EarnsPoints = _ => true;
        return ComeBack(days: 1);
    }

    /// <summary>Program and server are off for so long.</summary>
    public Testgame ComeBackAfter(double days)
    {
        Kill();
        World.Stop();
        Time.Advance(TimeSpan.FromDays(days));
        World.Start();
        return GoHome();
    }
}
