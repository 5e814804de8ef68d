namespace Game;

// The lobby's popups: one at a time, the most urgent first, and only while nothing else occupies the player.
public sealed partial class Multiplayersettings
{
    public readonly List<PanelQueue> panelsQueue = [];

    /// <summary>The sign-up gift of a new account, until it is handed over.</summary>
    public List<Rewarditem> loginRewards = [];

    /// <summary>Runs while the chosen popup waits out its delay.</summary>
    Routine? panelOpening;

    public bool anyQueuePanelActive => panelsQueue.Exists(entry => entry.isDisplayed);

    /// <summary>One opens in a moment.</summary>
    public bool isPopupDue => getHighestPriorityInstance() is not null;

    bool playerIsOccupied => !userhaveGameRules || board.rejoinedBoard is not null || anyQueuePanelActive;

    /// <summary>Queues the popup and runs the queue.</summary>
    public void queuePopup(Popup name)
    {
        addPanelToQueue(name);
        startPanelExecutionAsync();
    }

    /// <summary>Queues the popup with the priority of its row, unless it is queued already. It doesn't run the queue.</summary>
    public void addPanelToQueue(Popup name)
    {
        if (!checkPanelExisInPanelQueue(name))
            panelsQueue.Add(new PanelQueue(name));
    }

    /// <summary>The lobby asks in every frame, so this makes no garbage.</summary>
    public bool checkPanelExisInPanelQueue(Popup panelName)
    {
        foreach (var entry in panelsQueue)
        {
            if (entry.name == panelName)
                return true;
        }

        return false;
    }

    /// <summary>It will have its turn on this page. Without the rules no popup opens, and they may never come.</summary>
    public bool awaits(Popup name) =>
        checkPanelExisInPanelQueue(name) && opensHere(name) && (userhaveGameRules || rulesDue.IsRunning);

    /// <summary>Withdraws a popup, shown or not. It doesn't run the queue.</summary>
    public void checkPanelExisInPanelQueueOrNot(Popup panelName) => removeFirstPanel(entry => entry.name == panelName);

    public void removeGameTutorialIfExist() => checkPanelExisInPanelQueueOrNot(Popup.tutorialpanel);

    /// <summary>Ends the popup that is shown and runs the queue. A popup itself needs no call: it just ends its routine.</summary>
    public void removePanelInstanceFromPanelQueue()
    {
        removeDisplayedPanelInstance();
        executePanelQueue();
    }

    public void removeDisplayedPanelInstance() => removeFirstPanel(entry => entry.isDisplayed);

    public void startPanelExecutionAsync() => After(0, executePanelQueue);

    public void executePanelQueue()
    {
        if (Main.main_ is null || panelOpening is { IsRunning: true })
            return;
        removeWelcomeBackpanelOrExecuteIt();
        removePanelFromQueueifanyotherpanelExist();
        if (getHighestPriorityInstance() is { } entry)
            panelOpening = Run(() => executePanelInstance(entry));
    }

    static bool isOffered(PanelQueue entry) => Popups.offerOf(entry.name) is not null && Client.settings.allowsPopup(entry.name);

    /// <summary>What comes with a purchase opens in the shop too. Wherever else it was made, it is kept for the lobby.</summary>
    static bool opensHere(Popup name) =>
        Client.settings.allowsPopup(name) && (Main.main_ is { tab: not Tab.shop } || Popups.rowOf(name).opensInShop);

    /// <summary>The welcome-back gift gives way to the day's gift and to the sign-up gift.</summary>
    void removeWelcomeBackpanelOrExecuteIt()
    {
        if (panelsQueue.Exists(entry => (entry.name is Popup.dailyrewardpanel or Popup.loginrewards) && isOffered(entry)))
            removeFirstPanel(entry => entry is { name: Popup.welcomebackreward, isDisplayed: false });
    }

    /// <summary>The ladder only fills a quiet moment: it gives way to any other popup.</summary>
    void removePanelFromQueueifanyotherpanelExist()
    {
        if (panelsQueue.Exists(entry => entry.name != Popup.gametolobbyreward && isOffered(entry)))
            removeFirstPanel(entry => entry is { name: Popup.gametolobbyreward, isDisplayed: false });
    }

    /// <summary>The popup that may open now, if any. Of equals, the one that was queued first.</summary>
    PanelQueue? getHighestPriorityInstance()
    {
        if (Main.main_ is null || playerIsOccupied)
            return null;
        var first = panelsQueue.Where(entry => isOffered(entry) && !Popups.isHeld(entry.name)).MinBy(entry => entry.priority);
        return first is not null && opensHere(first.name) ? first : null;
    }

    async Task executePanelInstance(PanelQueue instance)
    {
        if (Popups.rowOf(instance.name).delay is > 0 and var delay)
            await Seconds(delay);
        panelOpening = null;

        if (instance.name == Popup.vipsubscription && !users.hasMembership)
            panelsQueue.Remove(instance);

        // During the delay the popup may have been withdrawn or overtaken, or the player may have left the lobby.
        if (getHighestPriorityInstance() == instance)
            openPanel(instance);
        else
            startPanelExecutionAsync();
    }

    void openPanel(PanelQueue instance)
    {
        var (owner, show) = Popups.offerOf(instance.name)!;
        instance.isDisplayed = true;
        instance.showing = owner.Run(() =>
        {
            Routine.AtEnd(() =>
            {
                if (panelsQueue.Remove(instance))
                    startPanelExecutionAsync();
            });
            return show();
        });
    }

    void removeFirstPanel(Predicate<PanelQueue> which)
    {
        if (panelsQueue.Find(which) is not { } entry)
            return;

        panelsQueue.Remove(entry);
        entry.showing?.Stop();
    }
}
