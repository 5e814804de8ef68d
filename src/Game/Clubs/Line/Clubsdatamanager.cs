using Avalonia.Controls;
using Avalonia.Media;

namespace Game;

/// <summary>What the club server has told in this visit of the scene.</summary>
public sealed class Clubsdatamanager : Clubpart<Clubsdatamanager>
{
    const int noCountry = -1;
    const double secondsACountHolds = 600;

    readonly Dictionary<string, (int people, Countdown holds)> counts = [];

    public List<Clubsdata> clubsDataListRecommended = [];
    public List<Clubsdata> recentClubsList = [];
    public List<Clubsdata> joinedClubList = [];
    public List<Clubsdata> followingClubList = [];

    /// <summary>None if the player has no club, or the server has not told yet.</summary>
    public Clubsdata? myClub;

    public bool userHaveClubsData;

    /// <summary>For a club without a picture.</summary>
    public static IImage dummy => Art.Picture("nook");

    public static IImage? getCountryFlag(int index) => Flags.getCountryFlag(countryOrGlobal(index));

    public static string GetCountryNameByIndex(int index) => Flags.GetCountryNameByIndex(countryOrGlobal(index));

    /// <summary>The placeholder stands there until the picture has come, and for good if it doesn't.</summary>
    public static void getClubImage(string address, Image target) => Faceloader.loader.load(target, Image.SourceProperty, address, dummy);

    /// <summary>Only the server's greeting counts the people of all rooms; a room that was visited counts its own.</summary>
    public void notePeopleIn(string clubId, int people) => counts[clubId] = (people, Countdown.Of(secondsACountHolds));

    /// <summary>0 if it is not known, or was counted too long ago.</summary>
    public int peopleIn(string clubId) => counts.GetValueOrDefault(clubId) is { holds.IsRunning: true } count ? count.people : 0;

    static int countryOrGlobal(int index) => index == noCountry ? Flags.count - 1 : index;
}
