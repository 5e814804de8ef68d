/*
 * Holds the fixed rules for each lobby popup and the entries that wait in the queue.
 * Multiplayersettings makes a PanelQueue with the priority from the table, and later reads the
 * row's delay and opensInShop to decide when it may open. What opens it comes from offer, which a
 * popup's component calls to put its action into the lobby's popupOpeners under the same name.
 */
namespace Game;

/// <summary>A popup that waits for its turn, or is on the screen.</summary>
public sealed class PanelQueue(string name, Priority priority)
{
    /// <summary>
    /// The lowest value goes first, as the queue picks its entry with MinBy.
    /// </summary>
    public Priority priority { get; } = priority;

    public string name { get; } = name;

    /// <summary>
    /// Set just before the opener runs. While an entry has it, no other popup is chosen, so the
    /// entry must leave the queue when its popup closes.
    /// </summary>
    public bool isDisplayed { get; set; }
}

/// <summary>The popups that the lobby shows of its own accord.</summary>
public static class Popups
{
    const double shortDelay = .5;
    const double longDelay = 1;

    /// <summary>
    /// A popup needs a row here before it is queued: addPanelToQueue looks the name up and throws
    /// if it is missing.
    /// </summary>
    public static IReadOnlyDictionary<string, Row> table { get; } = new Dictionary<string, Row>
    {
        ["vipsubscription"] = new(Priority.vipsubscription, shortDelay, opensInShop: true),
        ["loginrewards"] = new(Priority.loginrewards, shortDelay),
        ["referralreward"] = new(Priority.referralreward),
        ["tutorialpanel"] = new(Priority.tutorial, longDelay),
        ["startgameforefully"] = new(Priority.startgameforefully),
        ["welcomebackreward"] = new(Priority.welcomebackreward),
        ["chancetorecovercoins"] = new(Priority.chancetorecoverlostcoins, shortDelay),
        ["dailyrewardpanel"] = new(Priority.dailyreward, longDelay),
        ["vipdailyrewardpanel"] = new(Priority.vipdailyreward, longDelay),
        ["cashwithdraw"] = new(Priority.cashwithdraw),
        ["leveluppanel"] = new(Priority.levelup, shortDelay),
        ["ranksreward"] = new(Priority.ranksreward, shortDelay),
        ["shopitems"] = new(Priority.shopitems, opensInShop: true),
        ["firstinappreward"] = new(Priority.firstinappreward, opensInShop: true),
        ["onetimeoffer"] = new(Priority.onetimeoffer, shortDelay),
        ["watchadstoearnrewards"] = new(Priority.watchadstoearnreward),
        ["leaguereward"] = new(Priority.leaguereward),
        ["refferalpopup"] = new(Priority.refferalpopup),
        ["freerewardindicatorafter24hours"] = new(Priority.freegemscoinscredits),
        ["ramadanrankspanel"] = new(Priority.ramadanrankspanel),
        ["ramadanranksrewarddisplayed"] = new(Priority.ramadanranksrewarddisplay),
        ["ramadanpanel"] = new(Priority.ramadn, shortDelay),
        ["eidpanel"] = new(Priority.eid, shortDelay),
        ["gametolobbyreward"] = new(Priority.gametolobbyreward),
        ["referralrewardready"] = new(Priority.referralrewardready),
        ["gemsandcoinsaddbackack"] = new(Priority.gemsandcoinsaddbackack, opensInShop: true),
        ["specialofferpromotion"] = new(Priority.specialofferpromotion),
        ["clubPromotionPanel"] = new(Priority.clubPromotionPanel),
    };

    /// <summary>
    /// Says what opens a popup, for as long as its owner and this lobby live. Its close must end with
    /// <see cref="Multiplayersettings.removePanelInstanceFromPanelQueue"/>. A queued popup that nobody offers is passed over.
    /// </summary>
    public static void offer(Component owner, string name, Action open)
    {
        // Kept in a local, so that the removal reaches the dictionary of this lobby even if
        // Main.main_ is another one by then. A later offer of the same name replaces the earlier.
        var openers = Main.main_!.popupOpeners;
        openers[name] = open;
        owner.WhenDestroyed(() => openers.Remove(name));
    }

    /// <summary>
    /// The delay is in seconds and 0 opens without a wait. After a delay the queue chooses again,
    /// so a more urgent popup can still overtake this one.
    /// </summary>
    public sealed record Row(Priority priority, double delay = 0, bool opensInShop = false);
}
