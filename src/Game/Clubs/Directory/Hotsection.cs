/*
 * Asks for the busiest clubs and draws them twice, the leaders on a podium and the full list as
 * cards. The request turns the grid busy, and its end turns that off again. The drawing itself
 * waits for papulateDataInHotList to be called with the clubs.
 */
using Avalonia.Automation;

namespace Game;

/// <summary>The second tab: where most is going on.</summary>
public sealed class Hotsection : Clubpart<Hotsection>
{
    const double podiumPicture = 96;

    Clubrequest? request;

    public HotView view => field ??= new();

    public bool fetchingData => request is { isOpen: true };

    public void getFreshExploreListFromServer()
    {
        if (fetchingData)
            return;
        view.clubs.IsBusy = true;
        // This text stands until papulateDataInHotList replaces it, so a grid that stays empty for
        // want of an answer does not claim that there are no clubs.
        sayWhyEmpty("The club server did not answer. Please try again.");
        request = line.fireEvent(new Clubrequest("fetchHotClubs", null, "hotClubs")
        {
            isHeardLate = true,
            onEnd = _ => view.clubs.IsBusy = false,
        });
    }

    public void papulateDataInHotList(IReadOnlyList<Clubsdata> clubs)
    {
        view.podium.Items.Clear();
        // Fewer clubs than places give a shorter podium. The index starts at 0, so the first club
        // gets place 1.
        foreach (var (index, club) in clubs.Take(Rankedlist.podiumPlaces).Index())
            view.podium.Items.Add(winner(club, index + 1));
        view.clubs.Show(clubs, club => new ClubKey(club, Clubentry.instance.visit, isCut: false, hasFrame: false));
        sayWhyEmpty("No clubs found");
    }

    void sayWhyEmpty(string why) => view.clubs.say(Rows.EmptyTextProperty, () => Words.of(why));

    static Winner winner(Clubsdata club, int place)
    {
        var face = new Face { Classes = { "place" }, Width = podiumPicture };
        Faceloader.loader.load(face, Face.PictureProperty, club.picture, Clubsdatamanager.dummy);
        var key = new Key { Classes = { "bare" }, Content = face };
        AutomationProperties.SetName(key, $"{place}. {club.name}");
        key.onTap(() => Clubentry.instance.visit(club._id));
        // With nobody inside, the place carries no amount at all instead of a 0.
        int people = data.peopleIn(club._id);
        var heat = people > 0 ? new Amount { Picture = Art.Picture("fire"), Text = $"{people}" } : null;
        return new Winner { Place = $"{place}", Text = club.name, Lead = key, Content = heat };
    }
}
