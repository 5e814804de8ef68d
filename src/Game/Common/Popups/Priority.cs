/*
 * Ranks queued popups for getHighestPriorityInstance, which gets each number through Popups.rowOf.
 */
namespace Game;

/// <summary>The order of the lobby's popups: the smallest number opens first.</summary>
public enum Priority
{
    vipsubscription = 1,
    loginrewards = 2,
    referralreward = 3,
    tutorial = 4,
    startgameforefully = 5,
    welcomebackreward = 6,
    chancetorecoverlostcoins = 7,
    dailyreward = 8,
    vipdailyreward = 9,
    cashwithdraw = 10,
    levelup = 11,
    ranksreward = 12,
    /// <summary>
    /// In the shop an offered loginrewards (2) still blocks this one (13): the smallest number is
    /// picked before opensHere is asked.
    /// </summary>
    shopitems = 13,
    firstinappreward = 14,
    onetimeoffer = 15,
    watchadstoearnreward = 16,
    leaguereward = 17,
    refferalpopup = 18,
    freegemscoinscredits = 19,
    ramadanrankspanel = 20,
    ramadanranksrewarddisplay = 21,
    ramadn = 22,
    eid = 23,
    /// <summary>
    /// Withdrawn unshown even for an offered popup numbered 25 to 28.
    /// </summary>
    gametolobbyreward = 24,
    referralrewardready = 25,
    gemsandcoinsaddbackack = 26,
    specialofferpromotion = 27,
    clubPromotionPanel = 28,
}
