/*
 * Asks the server for clubs by a typed text and shows the answer on a page of its own.
 * openSearchingPanel starts it, onSearchString checks the text and sends the request, and
 * papulateSearchedClubs swaps the search panel for the results. The open search panel is the sign
 * that an answer is still wanted.
 */
namespace Game;

/// <summary>Finds clubs by name.</summary>
public sealed class Searchclubs : Clubpart<Searchclubs>
{
    const int shortestName = 4;
    const int longestName = 30;

    readonly PanelAnimManager<CodeentryView> seachPanel;
    readonly PanelAnimManager<ClubresultsView> searchedClubsResultPanel;
    Clubrequest? request;
    /// <summary>
    /// Kept from the sending until the answer, for the title of the results.
    /// </summary>
    string searchedClub = "";

    public Searchclubs()
    {
        // Both panels share one way out: dismissing either withdraws the request and closes the
        // two.
        seachPanel = new(this, Level.Tray, buildSearch) { onDismiss = closeSearchingPanel };
        searchedClubsResultPanel = new(this, Level.Room, buildResults) { onDismiss = closeSearchingPanel };
    }

    /// <summary>An answer to a search that the player has closed meanwhile opens nothing.</summary>
    public void papulateSearchedClubs(List<Clubsdata> searchedList)
    {
        if (!seachPanel.isOpen)
            return;

        var view = searchedClubsResultPanel.view;
        view.page.Title = Words.of("Search results for '{0}'", searchedClub);
        view.found.Clear();
        view.found.Show(searchedList, club => new ClubKey(club, Clubentry.instance.visit, isCut: false));
        // From here on the check at the top turns away a further answer to the same search.
        seachPanel.close();
        searchedClubsResultPanel.open();
    }

    protected override void Created() => Exploresection.instance.view.searchKey.onTap(openSearchingPanel);

    void openSearchingPanel()
    {
        // The view is kept between searches, so a busy key left from the last one is released
        // first.
        seachPanel.view.okButton.IsBusy = false;
        seachPanel.openForTyping();
    }

    void closeSearchingPanel()
    {
        line.withdraw(request);
        seachPanel.close();
        searchedClubsResultPanel.close();
    }

    void onSearchString(string text)
    {
        // "abc" has 3 letters and is refused, "abcd" is sent. An empty text gets its own message.
        if (text.Length < shortestName)
        {
            tell(text == "" ? "Please enter club name!" : "Club name is to short", "search");
            return;
        }

        var key = seachPanel.view.okButton;
        key.IsBusy = true;
        searchedClub = text;
        // Just the latest search may be waiting, or older clubs could appear under the new title.
        line.withdraw(request);
        string json = Json.write(new Searchountries(text), Clubrecords.Default.Searchountries);
        request = line.fireEvent(new Clubrequest("fetchAllClubs", json, "searchedClubs", "allClubsErr")
        {
            onEnd = _ => key.IsBusy = false,
        });
    }

    CodeentryView buildSearch()
    {
        var view = Clubpanels.wordEntry(longestName, "Search", onSearchString);
        view.dress("search", "Search clubs", "Type part of the club's name, or its ID.", "Club name");
        return view;
    }

    static ClubresultsView buildResults()
    {
        var view = new ClubresultsView();
        view.emblem.Source = Art.Picture("search");
        return view;
    }
}
