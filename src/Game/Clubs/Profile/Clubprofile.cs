/*
 * Shows the record of the current room in a panel with two tabs. Clubchatmanager's changed signal
 * drives it: redraw copies the whole record into the view each time, and does nothing while the
 * panel is closed. The keys are tied once, in build, to the classes that do the work; Clubedits,
 * for one, writes to the record and raises the signal, which brings its changes back here. The
 * members' tab is filled by Cluballmembers. Leaving the club closes the panel.
 */
using Avalonia.Controls;

namespace Game;

/// <summary>The profile of the club whose room the player is in. It always shows the room's record as it is.</summary>
public sealed class Clubprofile : Clubpart<Clubprofile>
{
    const int profileTab = 0;
    const double chipLetters = 16;

    readonly PanelAnimManager<ClubprofileView> clubProfilePanel;
    int tab;

    /// <summary>
    /// A dismissal takes the same way as any other closing, so the request for members is withdrawn
    /// then too.
    /// </summary>
    public Clubprofile() => clubProfilePanel = new(this, Level.Room, build) { onDismiss = closeClubProfilePanel };

    ClubprofileView view => clubProfilePanel.view;

    public void openClubProfilePanel()
    {
        if (room is null)
            return;

        // Each opening starts at the profile, whichever tab was shown last.
        clubProfileTopSectionClick(profileTab);
        clubProfilePanel.open();
        room.picture = Faces.renewed(room.picture);
        // This fills the panel. It has to follow open, because redraw returns at once while the
        // panel is closed, and the renewed address, so that the new one is drawn.
        Clubchatmanager.instance.changed.Raise();
        connection.CallFireBase("open_club_profile");
    }

    public void closeClubProfilePanel()
    {
        Cluballmembers.instance.closeAllMembersList();
        clubProfilePanel.close();
    }

    protected override void Created()
    {
        Clubchatmanager.instance.changed.Listen(this, redraw);
        Clubchatmanager.instance.left.Listen(this, closeClubProfilePanel);
        Clubchatmanager.instance.uncovered.Listen(this, closeClubProfilePanel);
        // The background is looked up among the themes, so a change there must redraw even if the
        // club's record is the same.
        Clubshopmanager.instance.themes.changed += redraw;
    }

    /// <summary>
    /// A mode with a positive number of seats is shown as that number, such as 10. For any other
    /// the mode's own text stands there.
    /// </summary>
    static string seatsOf(string micMode) => Vivoxvoicemanager.seatsOf(micMode) is > 0 and var seats ? $"{seats}" : micMode;

    static Slab chipOf(string language) => new() { Child = new Lettering { FontSize = chipLetters, Text = Words.of(language) } };

    static void copyClubProfileId()
    {
        TextCopy.CopyToClipboard(room?._id ?? "");
        tell("Copy ID Successfully", "key");
    }

    void clubProfileTopSectionClick(int selection)
    {
        // Stored before the tabs are touched, so that the callback given to onChosen already
        // returns the new tab if setting the index calls it.
        tab = selection;
        view.tabs.SelectedIndex = selection;
        view.profileSection.IsVisible = selection == profileTab;
        view.membersSection.IsVisible = selection != profileTab;
        // Runs at each choice of the second tab, so the list is asked for anew every time.
        if (selection != profileTab)
            Cluballmembers.instance.openllClubMemebersList(view);
    }

    void redraw()
    {
        if (!clubProfilePanel.isOpen || room is not { } club)
            return;

        setDataInClubProfile(club);
        checkForFollowAndUnfollowButtonText(club);
        papaulateDataInLangContainer(club);
        onAdminEnterdInClub(club.isOwn);
    }

    void setDataInClubProfile(Clubsdata club)
    {
        view.theme.Source = Clubshopmanager.instance.themes.getItemById(club.clubBackgroundImageId);
        Clubsdatamanager.getClubImage(club.picture, view.clubProfilePicture);
        view.clubNameText.Text = club.name;
        view.flagChangeButton.Picture = Clubsdatamanager.getCountryFlag(club.countryId);
        view.flagChangeButton.Content = Words.of(Clubsdatamanager.GetCountryNameByIndex(club.countryId));
        view.clubIdText.say("ID: {0}", club._id);
        view.clubLevelText.Text = $"{club.roomLevel}";
        // Counts the members in the record, so it can change once the fresh list has come.
        view.totalMembersText.Text = $"{club.members.Count}";
        view.MicPermissionText.Text = seatsOf(club.micMode);
        view.annucementText.Text = club.description;
    }

    void checkForFollowAndUnfollowButtonText(Clubsdata club)
    {
        view.followorJoinContainer.IsVisible = !club.isOwn;
        // A member sees only the join key, which then reads "Joined". The owner sees neither, as
        // the container is hidden.
        view.followunfollowButton.IsVisible = !club.isJoined;
        view.followunfollowButton.say(club.isFollowing ? "Following" : "Follow");
        view.followunfollowButton.Tone = club.isFollowing ? Tone.Violet : Tone.Teal;
        // With a cost of 50 this reads "Join for 50", next to the gem set below.
        view.JoinClubButton.say(club.isJoined ? "Joined" : "Join for {0}", club.clubJoinCost);
        view.JoinClubButton.Tone = club.isJoined ? Tone.Violet : Tone.Go;
        // Icon and picture take turns: the check for a member, the gem for others. Each is set to
        // null in the other case, since the same key is redrawn when the state changes.
        view.JoinClubButton.Icon = club.isJoined ? Art.Icon("check") : null;
        view.JoinClubButton.Picture = club.isJoined ? null : Art.Picture("gem");
        view.JoinClubButton.Explain(club.isJoined ? null : () => Words.of("Gems"));
    }

    void papaulateDataInLangContainer(Clubsdata club)
    {
        var chips = view.LaungageContainer.Children;
        // Without this every redraw would add the same chips again.
        chips.Clear();
        chips.AddRange(club.laungages.Select(chipOf));
        if (chips.Count == 0)
            chips.Add(new TextBlock { Text = Words.of("All are welcome") });
    }

    void onAdminEnterdInClub(bool isOwner)
    {
        Control[] keys = [view.nameChangeButton, view.laungagechangeButton, view.annoucementUpdateButton, view.clubImageUpdateButton];
        foreach (var key in keys)
            key.IsVisible = isOwner;
        view.storeKey.IsVisible = isOwner;
        // This button also shows the country, so visitors still see it. It just takes no taps and
        // no focus from them.
        view.flagChangeButton.IsHitTestVisible = isOwner;
        view.flagChangeButton.Focusable = isOwner;
        view.flagChangeButton.Tone = isOwner ? Tone.Violet : Tone.Night;
    }

    ClubprofileView build()
    {
        var made = new ClubprofileView();
        var edits = Clubedits.instance;
        // The second argument is read when it is needed, so it gives the tab of that moment and
        // not the one at building.
        made.tabs.onChosen(clubProfileTopSectionClick, () => tab);
        made.clubIdText.onTap(copyClubProfileId);
        made.followunfollowButton.onTap(Clubfolloworjoin.instance.FollowOrUnfollow);
        made.JoinClubButton.onTap(Clubfolloworjoin.instance.JoinedClubPressed);
        made.storeKey.onTap(Clubshopui.instance.openClubShop);
        made.nameChangeButton.onTap(edits.openNameChangePanel);
        made.annoucementUpdateButton.onTap(edits.openAnnoucementPanel);
        made.laungagechangeButton.onTap(edits.openChangeLaungage);
        made.flagChangeButton.onTap(edits.openChangeFlag);
        made.clubImageUpdateButton.onTap(edits.changeClubImage);
        return made;
    }
}
