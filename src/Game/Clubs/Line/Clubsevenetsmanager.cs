/*
 * Ties the club server's event names to handlers as soon as the instance is created. A handler
 * parses its payload through Clubsdata, then stores the result in the shared data object or hands
 * it straight to a section, which it tells to fill itself. Stored lists are replaced whole, so an
 * answer without rows leaves an empty list and not the old one. "allClubs" and "clubVisiter" also
 * depend on the request that they answer, which line.answeredBy looks up. Refusals only show a
 * notice.
 */
namespace Game;

/// <summary>
/// Turns the club server's events into state. A screen that has asked redraws when its <see cref="Clubrequest"/> ends;
/// the store, the rankings and the club's profile read their answers themselves.
/// </summary>
public sealed class Clubsevenetsmanager : Clubpart<Clubsevenetsmanager>
{
    protected override void Created() => openClubsEvenets();

    void openClubsEvenets() => line.listen(this,
    [
        ("tokenAuthenticated", onTokenAuthenticated),
        ("clubCreated", onClubCreated),
        ("createClubError", onCreateClubError),
        ("myClub", onMyClub),
        ("followingClubs", onFollowingClubs),
        ("recentClubs", onRecentClubs),
        ("allClubs", onAllClubs),
        ("allClubsErr", onRefusal),
        ("hotClubs", onHotClubs),
        ("searchedClubs", onSearchedClubs),
        ("joinRandomClubError", onRefusal),
        ("clubVisiter", onClubVisiter),
        ("clubsStateSent", onClubsStateSent),
    ]);

    static void onTokenAuthenticated(Payload greeting)
    {
        data.clubsDataListRecommended = Clubsdata.listOf(greeting["clubs"]);
        // The raw rows are counted, not the parsed people: with three visitors of whom one has no
        // id, this notes 3, while the parsed club holds 2.
        foreach (var row in greeting["clubs"].Items)
            data.notePeopleIn(row["_id"].Text ?? "", row["visiters"].Items.Count);
        data.userHaveClubsData = true;
        Exploresection.instance.papulateDataInExploreList();
        // Comes last, so that whatever it resumes finds the list, the counts and the flag in
        // place.
        Clubentry.instance.resume();
    }

    static void onClubCreated(Payload _)
    {
        tell("Your Club Has been Created", "party");
        connection.CallFireBase("club_created");
        // The payload isn't read, so data.myClub doesn't hold the new club yet. In this class only
        // a "myClub" event puts it there.
        Myclubsection.instance.getMyClubs();
    }

    static void onMyClub(Payload answer)
    {
        // Only a club whose roomOwner is the player counts. An answer with no club, or with
        // somebody else's, sets null and so clears an earlier one.
        data.myClub = Clubsdata.read(answer["myClub"]) is { isOwn: true } own ? own : null;
        data.joinedClubList = Clubsdata.listOf(answer["clubJoined"]);
        Myclubsection.instance.checkUserHaveCreatedClub();

        // The player can still be on the way into the club that they delete.
        if (data.myClub is null && room is { isOwn: true })
            Clubchatmanager.instance.onClubChatExist();
    }

    /// <summary>One event answers both the recommended list and that of a country.</summary>
    static void onAllClubs(Payload answer)
    {
        var clubs = Clubsdata.listOf(answer["clubs"]);
        // The payload looks the same for both lists, so the request that it answers decides. Rows
        // for a country go to the sorted panel alone, and the recommended list stays as it was.
        if (Clubcountriessort.instance.isSorting(line.answeredBy("allClubs", answer)))
        {
            Clubcountriessort.instance.papulateDataInSortedPanel(clubs);
            return;
        }

        data.clubsDataListRecommended = clubs;
        Exploresection.instance.papulateDataInExploreList();
    }

    static void onCreateClubError(Payload _) => tell("Something Went Wrong!", "warning");

    static void onFollowingClubs(Payload answer)
    {
        data.followingClubList = Clubsdata.listOf(answer["clubFollowing"]);
        Myclubsection.instance.onListSent("followingClubs");
    }

    static void onRecentClubs(Payload answer)
    {
        data.recentClubsList = Clubsdata.listOf(answer["recentClubs"]);
        Myclubsection.instance.onListSent("recentClubs");
    }

    static void onHotClubs(Payload answer) => Hotsection.instance.papulateDataInHotList(Clubsdata.listOf(answer["clubs"]));

    static void onSearchedClubs(Payload answer) => Searchclubs.instance.papulateSearchedClubs(Clubsdata.listOf(answer["clubs"]));

    static void onClubsStateSent(Payload answer) => Clubentry.instance.returnTo(answer["visitorClubId"].Text);

    static void onRefusal(Payload answer) => tellMessageOf(answer, "warning");

    static void onClubVisiter(Payload entry)
    {
        // Null means that "club" bore no id. Nothing has been changed by then.
        if (Clubsdata.readRoom(entry) is not { } club)
        {
            tell("Something Went Wrong!", "warning");
            return;
        }

        // A room that nobody asked for is marked as no answer, and mayOpen decides about it. The
        // check stands before the steps below, so a room that is turned down neither counts as a
        // visit nor touches the country panel.
        if (!Clubentry.instance.mayOpen(club._id, isAnswer: line.answeredBy("clubVisiter", entry) is not null))
            return;

        connection.CallFireBase("club_visit_success");
        Clubcountriessort.instance.afterSortedClubSelect();
        Clubchatmanager.instance.onClubClick(club);
    }
}
