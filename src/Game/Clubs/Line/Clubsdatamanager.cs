using Avalonia.Controls;
using Avalonia.Media;

namespace Game;

/// <summary>What the club server has told in this visit of the scene.</summary>
public sealed class Clubsdatamanager : Clubpart<Clubsdatamanager>
{
    const int noCountry = -1;

    /// <summary>By club id. Only the server's greeting counts the people of all rooms; a room that was visited counts its own.</summary>
    public readonly Dictionary<string, int> peopleIn = [];

    public List<Clubsdata> clubsDataListRecommended = [];
    public List<Clubsdata> clubsDataListHot = [];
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

    static int countryOrGlobal(int index) => index == noCountry ? Flags.count - 1 : index;
}
