/*
 * Keys the lobby's popup queue; Popups.rowOf has no default arm, so a value added here without a
 * row throws when its priority is read.
 */
namespace Game;

/// <summary>The popups that the lobby shows of its own accord.</summary>
public enum Popup
{
    /// <summary>
    /// Dropped from the queue after its delay if the player has no membership.
    /// </summary>
    vipsubscription,
    loginrewards,
    referralreward,
    tutorialpanel,
    startgameforefully,
    welcomebackreward,
    chancetorecovercoins,
    dailyrewardpanel,
    vipdailyrewardpanel,
    cashwithdraw,
    leveluppanel,
    ranksreward,
    shopitems,
    firstinappreward,
    onetimeoffer,
    watchadstoearnrewards,
    leaguereward,
    refferalpopup,
    freerewardindicatorafter24hours,
    ramadanrankspanel,
    ramadanranksrewarddisplayed,
    ramadanpanel,
    eidpanel,
    gametolobbyreward,
    referralrewardready,
    gemsandcoinsaddbackack,
    specialofferpromotion,
    clubPromotionPanel,
}
