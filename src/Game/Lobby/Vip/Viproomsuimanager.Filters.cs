/*
 * Chooses which boards the VIP list shows and handles the tabs, the refresh button and the search
 * by code. Every change of filter goes through FilterBoards, which records the choice, marks its
 * tab and redraws through showBoards. The model's changed event leads to showBoards as well, so
 * news from the server is shown under the filter in force.
 */
namespace Game;

// Which boards the list shows. The filter is laid over the model anew after each change, so a filtered list is as live as the whole.
public sealed partial class Viproomsuimanager
{
    const double refreshSeconds = 2;

    readonly PanelAnimManager<CodeentryView> searchBoardPanel;
    readonly PanelAnimManager<VipaboutView> aboutFilters;
    Filter filter;
    /// <summary>
    /// The id of the last board found, or null before the first search. Only the search filter
    /// reads it.
    /// </summary>
    string? foundBoardId;
    Countdown waitRefresh;

    /// <summary>In the order of the tabs.</summary>
    enum Filter
    {
        /// <summary>
        /// The values are cast to and from the tab index, so all must stay 0 and search 3, unless
        /// the tabs move too.
        /// </summary>
        all,
        waiting,
        rank,
        search,
    }

    IEnumerable<MyListItemModelViprooms> modlesFilter => filter switch
    {
        Filter.waiting => rooms.modles.Where(board => board.isWaiting),
        Filter.search => rooms.modles.Where(board => board._id == foundBoardId),
        _ => rooms.modles,
    };

    void showBoards()
    {
        // The model also changes while the panel is closed or a game opens; showVipRoomsPanel asks
        // for the list anew afterwards.
        if (!isInUse)
            return;
        adapter.RetrieveDataAndUpdate(modlesFilter);
        view.vipRoomsListView.IsBusy = rooms.requestingVipBords;
    }

    void filterData(Filter chosen)
    {
        // Setting SelectedIndex in code raises SelectionChanged and leads back here. FilterBoards
        // sets the filter before the index, so that second call ends at this check, without a
        // sound.
        if (chosen == filter)
            return;
        Sounds.sounds.playButtonClickSound();
        if (chosen != Filter.rank)
        {
            FilterBoards(chosen);
            return;
        }

        say("Comming Soon!", "sparkles");
        // The filter has not changed, so the tab returns to it: from waiting, index 2 goes back to
        // 1.
        After(0, () => view.filters.SelectedIndex = (int)filter);
    }

    void FilterBoards(Filter chosen)
    {
        filter = chosen;
        view.foundTab.IsVisible = chosen == Filter.search;
        view.filters.SelectedIndex = (int)chosen;
        view.vipRoomsListView.say(Rows.EmptyTextProperty, () =>
            chosen == Filter.search ? Words.of("This room has closed.") : Words.of("No room is open. Host the first one!"));
        adapter.clearListData();
        showBoards();
    }

    void refreshBoadData()
    {
        if (waitRefresh.IsRunning)
            return;
        waitRefresh = Countdown.Of(refreshSeconds);
        connection.CallFireBase("viprooms_refreshbutton");
        rooms.requestVipBoards();
    }

    void showFilterPanel()
    {
        connection.CallFireBase("viprooms_filter_open");
        aboutFilters.open();
    }

    void hideFilterPanel() => aboutFilters.close();

    CodeentryView buildSearchPanel() => buildCodePanel("search", "Find a room", onSearchBoardClick);

    void showSearchBoardPanel() => searchBoardPanel.openForTyping();

    void hideSearchBoardPanel() => searchBoardPanel.close();

    void onSearchBoardClick()
    {
        if (codeIn(searchBoardPanel) is not { } code)
            return;
        // Only boards already in the model are searched; the server is not asked.
        if (rooms.modles.FirstOrDefault(board => board.code == code) is not { } found)
        {
            say("Board Not Found!");
            return;
        }

        // The id must be set before FilterBoards, which draws at once. Calling that directly, not
        // filterData, lets a second search replace the first while the search tab is already
        // chosen.
        foundBoardId = found._id;
        view.foundTab.Content = $"{code}";
        FilterBoards(Filter.search);
        hideSearchBoardPanel();
    }
}
