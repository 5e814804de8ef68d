/*
 * Tells the ads layer what an ad is for: Adstep.outcomeOf hands the value to the registered
 * callback, while the reward itself comes from the caller's earn action.
 */
namespace Game;

/// <summary>What a rewarded ad is shown for.</summary>
public enum AdName
{
    DoubleGameReward,
    DoubleDailyReward,
    DailyAdsReaward,
    Extrarewardsbacktolobby,
    LevelUpFreeGems,
    DoubleRewardMagicPic,
    AppOpen,
    FirstLogin,
    DoubleChestBox,
    FreeUndo,
    FreeSix,
    BonusGems,
    BonusNP,
    Welcomebackreward,
    Gametolobbyrewards,
    ShopReward,
    GametypevariantA,
    GametypevariantB,
    GametypevariantC,
    BonusCoins,
    GameendvariantA,
    GameendvariantB,
    GameendvariantC,
    GameendvariantD,
    Watchadfordiceunlock,
}
