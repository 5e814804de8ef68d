/*
 * Shows the own club, or the key that founds one, above one of three lists of clubs. Requests go
 * out through line, and the answers reach checkUserHaveCreatedClub and onListSent, which draw from
 * data. One request for the own club and one for a list may be open at a time, and while either
 * is, no club can be entered. Founding and deleting both end with asking for the own club, since
 * its presence in data tells whether they worked.
 */
namespace Game;

/// <summary>The third tab: the own club or the way to found one, and the clubs that were visited, joined and followed.</summary>
public sealed class Myclubsection : Clubpart<Myclubsection>
{
    const int lettersOfAnnouncement = 47;
    /// <summary>
    /// An index into sublists, so it must be changed together with their order.
    /// </summary>
    const int joined = 1;

    /// <summary>In the order of the three tabs. The joined clubs come with the own club, and have no request.</summary>
    static readonly Sublist[] sublists =
    [
        new("fetchRecentClubs", "recentClubs", () => data.recentClubsList, "You havent visited any Club.", "recentclub_clicked"),
        new(null, "myClub", () => data.joinedClubList, "You havent joined any Club.", "joinedclub_clicked"),
        new("fetchFollowingClubs", "followingClubs", () => data.followingClubList, "You are not following any Club.",
            "followingclub_clicked"),
    ];

    readonly PanelAnimManager<Question> deleteQuestion;
    Clubrequest? ownRequest;
    Clubrequest? listRequest;
    Clubrequest? creation;
    /// <summary>
    /// The tab that is shown, also before the view exists: build marks it.
    /// </summary>
    int shownList = joined;

    public Myclubsection() => deleteQuestion = new(this, Level.Question, buildDeleteQuestion) { closesOnDismiss = true };

    public MyclubView view => field ??= build();

    public bool fetchingData => ownRequest is { isOpen: true } || listRequest is { isOpen: true };

    public void getMyClubs()
    {
        // While the question is open it is not asked twice. Callers that need the result wait for
        // ownRequest to end.
        if (ownRequest is not { isOpen: true })
            ownRequest = askForOwnClub();
    }

    /// <summary>The server has told of the own club. If it did so unasked, a question that still waits is needless.</summary>
    public void checkUserHaveCreatedClub()
    {
        line.withdraw(ownRequest);
        view.vacancy.IsVisible = false;
        view.ownClub.IsVisible = data.myClub is not null;
        // Until the first answer neither of the two is shown. From then on it is just one of them,
        // as both follow from the same value.
        view.creation.IsVisible = data.myClub is null;
        if (data.myClub is { } club)
            showOwnClub(club);
        // This list needs no request and is drawn at once from data. It also brings the player
        // back to the joined clubs, whichever list was shown before.
        papulateMyDesiredClubList(joined);
    }

    /// <summary>It may come late, and the player may look at another list by now.</summary>
    public void onListSent(string answer)
    {
        // If the visited clubs arrive while the followed ones are shown, the answer names differ
        // and nothing is drawn. The joined list has no request and is left to
        // checkUserHaveCreatedClub.
        if (sublists[shownList] is { request: not null } list && list.answer == answer)
            showList(list, isKnown: true);
    }

    /// <summary>
    /// The optional wasDone lets a caller give its own test of success, as the deletion does with
    /// isDeleted.
    /// </summary>
    static Clubrequest askForOwnClub(Func<Task<bool>>? wasDone = null) => line.fireEvent(
        new Clubrequest("fetchMyClub", Deleteclub.own, "myClub") { covers = true, isHeardLate = true, wasDone = wasDone });

    void showOwnClub(Clubsdata club)
    {
        view.clubName.Text = club.name;
        Clubsdatamanager.getClubImage(club.picture, view.clubPicture);
        view.members.Text = $"{club.members.Count}";
        view.members.IsVisible = club.members.Count > 0;
        view.announcementLine.IsVisible = club.description != "";
        view.announcement.Text = TypedText.StartOf(club.description, lettersOfAnnouncement, "...");
        view.country.Picture = Clubsdatamanager.getCountryFlag(club.countryId);
        view.country.Text = Words.of(Clubsdatamanager.GetCountryNameByIndex(club.countryId));
    }

    void papulateMyDesiredClubList(int listIndex)
    {
        var list = sublists[listIndex];
        // Set before the tabs are marked, so that the getter handed to them in build already gives
        // the new index.
        shownList = listIndex;
        view.lists.SelectedIndex = listIndex;
        // Whoever switches lists quickly leaves just the newest request waiting.
        line.withdraw(listRequest);
        if (list.request is null)
            showList(list, isKnown: true);
        else
            listRequest = askFor(list, list.request);
        connection.CallFireBase(list.analyticsEvent);
    }

    Clubrequest askFor(Sublist list, string eventName) => line.fireEvent(new Clubrequest(eventName, null, list.answer)
    {
        covers = true,
        isHeardLate = true,
        onEnd = ended =>
        {
            // The expected answer is drawn by onListSent. On another end the clubs already held
            // are shown, without claiming that there are none.
            if (ended.answer != list.answer)
                showList(list, isKnown: false);
        },
    });

    void showList(Sublist list, bool isKnown)
    {
        var clubs = list.clubs();
        view.clubs.Clear();
        view.clubs.Show(clubs, club => new ClubKey(club, OnSelectClub));
        // The note for an empty list needs both: no clubs, and an answer that vouches for it.
        // After a failed request the grid may be empty without the note.
        view.nothinginthelist.IsVisible = isKnown && clubs.Count == 0;
        view.emptyNote.say(list.emptyText);
    }

    void onClubCreationClicked()
    {
        // A second tap while the club is being founded would otherwise send a second creation.
        if (creation is { isOpen: true })
            return;

        connection.CallFireBase("club_create_click");
        string json = Json.write(new Createclub(state.users.username, connection.getuserId()), Clubrecords.Default.Createclub);
        creation = line.fireEvent(new Clubrequest("createMyClub", json, "clubCreated", "createClubError")
        {
            covers = true,
            coverText = "Creating Club Please Wait.",
            isSentOnce = true,
            wasDone = isFounded,
            onEnd = onCreationEnded,
        });
    }

    /// <summary>
    /// Finds out whether the club exists by asking for the own club and waiting until that question
    /// has ended. If one was already open, its end is awaited instead.
    /// </summary>
    async Task<bool> isFounded()
    {
        getMyClubs();
        await Until(() => ownRequest is not { isOpen: true });
        return data.myClub is not null;
    }

    /// <summary>Who is refused may have founded one elsewhere.</summary>
    void onCreationEnded(Clubrequest ended)
    {
        Clubshopmanager.instance.forgetPurchases();
        // Without an answer nothing more happens. With "clubCreated" the new club is celebrated,
        // and with the error the own club is fetched.
        if (ended.answer is not null)
            After(0, ended.answer == "clubCreated" ? celebrate : getMyClubs);
    }

    void celebrate() => Run(async () =>
    {
        // The pop waits for both requests, so that it plays on a club that has been drawn and not
        // under a running fetch.
        await Until(() => !fetchingData);
        await view.ownClub.Pop();
    });

    /// <summary>No answer is promised, so the own club is asked for afterwards.</summary>
    void deleteClubs()
    {
        deleteQuestion.close();
        // Kept so that the club held now can be told from one that an answer puts in its place
        // later.
        var deleted = data.myClub;
        // An older question could be answered with the club that is about to go, so it is
        // withdrawn before the deletion is sent.
        line.withdraw(ownRequest);
        line.fireEvent("deleteClub", Deleteclub.own);
        Clubshopmanager.instance.forgetPurchases();
        ownRequest = askForOwnClub(wasDone: isDeleted);
        Run(async () =>
        {
            await Until(() => ownRequest is not { isOpen: true });
            // Compared by reference and not by id: the same club sent again is a new object, and
            // that shows that the server still has it.
            bool isToldOfAnew = data.myClub is not null && !ReferenceEquals(data.myClub, deleted);
            if (isToldOfAnew)
                tell("The club server did not answer. Please try again.", "offline");
        });
    }

    /// <summary>
    /// Asks once more in the background, with a request of its own that is not kept in ownRequest
    /// and so does not lock the lists.
    /// </summary>
    async Task<bool> isDeleted()
    {
        var again = line.fireEvent(new Clubrequest("fetchMyClub", Deleteclub.own, "myClub") { urgency = Urgency.background });
        await Until(() => !again.isOpen);
        return data.myClub is null;
    }

    void enterYourOwnClub()
    {
        connection.CallFireBase("visiting_myclub");
        // The visit is counted before this, even if there is no club or OnSelectClub turns it down
        // because a request is open.
        if (data.myClub is { } club)
            OnSelectClub(club._id);
    }

    void OnSelectClub(string clubId)
    {
        if (fetchingData || Clubentry.instance.isEntering)
            return;
        connection.CallFireBase("club_visit");
        Clubentry.instance.visit(clubId);
    }

    static void exploreSomeClubs() => Clubnavigationbar.instance.showFresh(Clubsection.explore);

    MyclubView build()
    {
        var made = new MyclubView();
        // Marked before onChosen is attached, so that building the view is not taken for a choice
        // and sends no request.
        made.lists.SelectedIndex = shownList;
        made.lists.onChosen(papulateMyDesiredClubList, () => shownList);
        made.createKey.onTap(onClubCreationClicked);
        made.enterKey.onTap(enterYourOwnClub);
        made.deleteKey.onTap(deleteQuestion.open);
        made.exploreKey.onTap(exploreSomeClubs);
        return made;
    }

    Question buildDeleteQuestion()
    {
        var question = new Question { Picture = Art.Picture("trash"), YesTone = Tone.Rose };
        question.say("Delete your club? Its members, themes and cards are gone for good.");
        question.sayNo("Keep it", deleteQuestion.close);
        question.sayYes("Delete", deleteClubs);
        return question;
    }

    sealed record Sublist(string? request, string answer, Func<List<Clubsdata>> clubs, string emptyText, string analyticsEvent);
}
