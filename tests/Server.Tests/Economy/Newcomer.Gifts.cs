/*
 * Claims the free coins and gems by sending the messages a client would send. PlayEvening calls
 * TakeGiftsOfDay after the first game and TakeWhatWasEarned after each one, and PlayGame calls
 * WatchAfterGame for those who watch ads. Claims for watched ads mostly go through Watch, which
 * lets time pass before each.
 */
namespace Server.Tests;

// Everybody takes what is free. Who watches ads takes every double and every offer too.
sealed partial class Newcomer
{
    const int SecondsOfAd = 6;
    const string AfterGame = "collectVideoRewardAfterGameEnd";

    /// <summary>
    /// Starts at zero, so the first look takes any level above that as newly reached.
    /// </summary>
    int _levelSeen;

    void TakeGiftsOfDay()
    {
        _player.Emit("sendProfile");
        _player.Emit("collectDailyReward", Doubled());
        _player.Emit("collectWelcomeBackReward");
        PickCard();
        if (_habit.WatchesAds)
            WatchInLobby();
    }

    void PickCard()
    {
        // Without this, answers to an earlier pick would still be listed, and the pattern below,
        // which wants exactly one, would give up.
        _player.Forget();
        _player.Emit("openMegicPic");
        if (_player.All("magicPicOpened") is not [var deal])
            return;

        // A card is an object with one member: its name is the kind, its value the amount. The
        // first card is taken.
        var (kind, amount) = deal["magicPic"][0].Members.Single();
        var choice = Doubled();
        choice["magicPicName"] = kind;
        choice["magicPicQuantity"] = amount.Long;
        _player.Emit("chooseMagicPic", choice);
    }

    void TakeWhatWasEarned()
    {
        if (Account.Chests > 0)
        {
            _player.Emit("openChest");
            if (_habit.WatchesAds)
                _player.Emit("sendDoubleChestBox");
        }

        // Several levels gained since the last look still bring only one round of videos.
        if (_habit.WatchesAds && Account.Level > _levelSeen)
            Watch("collectVideoRewardAfterLevelUp", Tables.LevelExtras);
        _levelSeen = Account.Level;
    }

    void WatchInLobby()
    {
        Watch("collectWelcomeBackReward", [Tables.WelcomeBackGift]);
        _player.Emit("sendVideoReward");
        Watch("collectVideoReward", Tables.DailyVideos);
        for (int video = 0; video < Tables.ShopVideosInWindow; video++)
            Watch("collectVideoRewardInShop", [Tables.ShopVideoCoins, Tables.ShopVideoGems]);
        Watch("collectVideoRewardGameToLobby", Tables.Ladder);
    }

    void WatchAfterGame()
    {
        var prize = Tables.WheelPrizes[_chance.Next(Tables.WheelPrizes.Count)];
        Watch(AfterGame, [prize, prize, .. Tables.ResultBonuses, .. Tables.ResultBonuses, .. Tables.ExtraRewards]);
    }

    void Watch(string claim, IEnumerable<Reward> rewards)
    {
        foreach (var reward in rewards)
        {
            // Five rewards therefore take thirty seconds of the world's time.
            _world.Pass(SecondsOfAd);
            _player.Emit(claim, reward.ToJson());
        }
    }
}
