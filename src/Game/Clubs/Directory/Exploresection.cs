/*
 * Fetches the recommended clubs and shows them as cards. The open request doubles as a lock: until
 * it ends, no second one goes out and taps on cards do nothing. The answer is drawn by
 * papulateDataInExploreList, which reads the list from data.
 */
namespace Game;

/// <summary>The first tab: the clubs that the server recommends.</summary>
public sealed class Exploresection : Clubpart<Exploresection>
{
    Clubrequest? request;

    public ExploreView view { get; } = new();

    public bool fetchingData => request is { isOpen: true };

    public void getFreshExploreListFromServer()
    {
        if (!fetchingData)
            request = line.fireEvent(new Clubrequest("fetchAllClubs", null, "allClubs", "allClubsErr") { covers = true });
    }

    public void papulateDataInExploreList() => view.clubs.Show(data.clubsDataListRecommended, club => new ClubKey(club, OnSelectClub));

    protected override void Created() => view.clubs.IsBusy = true;

    void OnSelectClub(string clubId)
    {
        if (fetchingData || Clubentry.instance.isEntering)
            return;
        Clubentry.instance.visit(clubId);
        connection.CallFireBase("club_visit");
    }
}
