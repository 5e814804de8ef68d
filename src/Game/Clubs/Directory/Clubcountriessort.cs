/*
 * Lets the player pick a country by its flag and shows the clubs found for it. A tap on the first
 * tab or on the page of all countries leads to onFlagSelect, which keeps the country and sends the
 * request. The receiver of an answer can ask isSorting whether it belongs here, and
 * papulateDataInSortedPanel then shows the list.
 */
namespace Game;

/// <summary>The clubs of one country: six flags on the first tab, a page with all of them, and the page of results.</summary>
public sealed class Clubcountriessort : Clubpart<Clubcountriessort>
{
    const int topCountries = 6;
    const int emirates = 5;
    const int flagsInARow = 4;

    readonly PanelAnimManager<ClubresultsView> allclubcountriesPanel;
    readonly PanelAnimManager<ClubresultsView> sortedPanel;
    Clubrequest? request;
    int chosenCountry;

    public Clubcountriessort()
    {
        allclubcountriesPanel = new(this, Level.Room, buildCountries) { onDismiss = hideallclubcountriesPanel };
        sortedPanel = new(this, Level.Room, () => new ClubresultsView()) { onDismiss = closeSortedPanel };
    }

    /// <summary>
    /// A null never matches, even before the first tap, when request is null too.
    /// </summary>
    public bool isSorting(Clubrequest? answered) => answered is not null && answered == request;

    public void papulateDataInSortedPanel(List<Clubsdata> SortedList)
    {
        var view = sortedPanel.view;
        // The list doesn't name its country, so title and flag come from the last accepted choice.
        view.page.Title = Words.of("{0} Clubs", Words.of(Flags.GetCountryNameByIndex(chosenCountry)));
        view.emblem.Source = Flags.getCountryFlag(chosenCountry);
        view.found.Clear();
        view.found.Show(SortedList, club => new ClubKey(club, Clubentry.instance.visit, isCut: false));
        hideallclubcountriesPanel();
        sortedPanel.open();
    }

    public void afterSortedClubSelect()
    {
        closeSortedPanel();
        hideallclubcountriesPanel();
    }

    protected override void Created()
    {
        // Clubsfeature.buildScene adds Exploresection before this component, so its instance is
        // already set.
        var explore = Exploresection.instance.view;
        explore.topCountries.Children.AddRange(Enumerable.Range(0, topCountries).Select(topKeyOf));
        explore.moreCountriesKey.onTap(showallclubcountriesPanel);
    }

    /// <summary>
    /// Indexes 0 to 5 give the six keys. Index 5 gets the short label here, while the page of all
    /// countries takes its name from Flags.
    /// </summary>
    CountryKey topKeyOf(int id) => new(id, id == emirates ? "UAE" : Flags.GetCountryNameByIndex(id), () => onFlagSelect(id));

    void showallclubcountriesPanel()
    {
        allclubcountriesPanel.open();
        connection.CallFireBase("more_clubs");
    }

    void hideallclubcountriesPanel() => allclubcountriesPanel.close();

    void closeSortedPanel() => sortedPanel.close();

    void onFlagSelect(int flagIndex)
    {
        // Taps are dropped while a request is open, so chosenCountry stays the country that was
        // asked for.
        if (request is { isOpen: true })
            return;

        connection.CallFireBase(Flags.GetCountryNameByIndex(flagIndex) + "_club_sorted");
        chosenCountry = flagIndex;
        string json = Json.write(new Sortcountries(flagIndex), Clubrecords.Default.Sortcountries);
        request = line.fireEvent(new Clubrequest("fetchAllClubs", json, "allClubs", "allClubsErr") { covers = true });
    }

    ClubresultsView buildCountries()
    {
        var view = new ClubresultsView();
        view.page.say(Room.TitleProperty, () => Words.of("All countries"));
        view.emblem.Source = Art.Picture("globe");
        view.found.Columns = flagsInARow;
        view.found.Show(
            Enumerable.Range(0, Flags.count), id => new CountryKey(id, Flags.GetCountryNameByIndex(id), () => onFlagSelect(id)).enlarged());
        return view;
    }
}
