namespace Game;

// The lobby's popups: one at a time, the most urgent first, and only while nothing else occupies the player.
public sealed partial class Multiplayersettings
{
    public readonly List<PanelQueue> panelsQueue = [];

    /// <summary>The sign-up gift of a new account.</summary>
    public List<Rewarditem> loginRewards = [];

    /// <summary>Runs while the chosen popup waits out its delay.</summary>
    Routine? panelOpening;

    public bool anyQueuePanelActive => panelsQueue.Exists(entry => entry.isDisplayed);

    bool playerIsOccupied => !userhaveGameRules || (iStartedGame && iResumedGame) || anyQueuePanelActive;

    /// <summary>Queues the popup with the priority of its row, unless it is queued already. It doesn't run the queue.</summary>
    public void addPanelToQueue(string name)
    {
        if (!checkPanelExisInPanelQueue(name))
            panelsQueue.Add(new PanelQueue(name, Popups.table[name].priority));
    }

    /// <summary>The lobby asks in every frame, so this makes no garbage.</summary>
    public bool checkPanelExisInPanelQueue(string panelName)
    {
        foreach (var entry in panelsQueue)
        {
            if (entry.name == panelName)
                return true;
        }

        return false;
    }

    /// <summary>Withdraws a popup, shown or not. It doesn't run the queue.</summary>
    public void checkPanelExisInPanelQueueOrNot(string panelName) => removeFirstPanel(entry => entry.name == panelName);

    public void removeGameTutorialIfExist() => checkPanelExisInPanelQueueOrNot("tutorialpanel");

    /// <summary>The last step of every queued popup's close.</summary>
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
        dropNeedlessPanels();
        if (getHighestPriorityInstance() is { } entry)
            panelOpening = Run(() => executePanelInstance(entry));
    }

    /// <summary>Two popups only fill a quiet moment: they give way when there is something else to show.</summary>
    void dropNeedlessPanels()
    {
        if (checkPanelExisInPanelQueue("dailyrewardpanel") || checkPanelExisInPanelQueue("loginrewards"))
            removeFirstPanel(entry => entry is { name: "welcomebackreward", isDisplayed: false });
        if (panelsQueue.Count > 1)
            removeFirstPanel(entry => entry is { name: "gametolobbyreward", isDisplayed: false });
    }

    /// <summary>The popup that may open now, if any. Of equals, the one that was queued first.</summary>
    PanelQueue? getHighestPriorityInstance()
    {
        if (Main.main_ is not { } main || playerIsOccupied || Gametypehandler.handler is { holdsPopups: true })
            return null;
        var first = panelsQueue.Where(entry => main.popupOpeners.ContainsKey(entry.name)).MinBy(entry => entry.priority);
        return first is not null && (main.tab != Tab.shop || Popups.table[first.name].opensInShop) ? first : null;
    }

    async Task executePanelInstance(PanelQueue instance)
    {
        if (Popups.table[instance.name].delay is > 0 and var delay)
            await Seconds(delay);
        panelOpening = null;

        if (instance.name == "vipsubscription" && !users.hasMembership)
            panelsQueue.Remove(instance);

        // During the delay the popup may have been withdrawn or overtaken, or the player may have left the lobby.
        if (getHighestPriorityInstance() == instance)
            openPanel(instance);
        else
            startPanelExecutionAsync();
    }

    void openPanel(PanelQueue instance)
    {
        instance.isDisplayed = true;
        try
        {
            Main.main_!.popupOpeners[instance.name]();
        }
        catch (Exception fault)
        {
            // A popup that never opened would never be closed, and so hold back all others.
            Log.Fault(fault);
            panelsQueue.Remove(instance);
            startPanelExecutionAsync();
        }
    }

    void removeFirstPanel(Predicate<PanelQueue> which)
    {
        if (panelsQueue.Find(which) is { } entry)
            panelsQueue.Remove(entry);
    }
}
