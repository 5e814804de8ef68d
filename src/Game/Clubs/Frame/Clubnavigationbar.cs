/*
 * Holds the three tabs of the club directory and puts the view of the chosen section under them. A
 * tap on a tab goes through openClubSection, which counts it, to showFresh, which shows the
 * section and asks the server for its content. Other code calls showFresh directly when nothing is
 * to be counted.
 */
namespace Game;

/// <summary>
/// The values serve as indexes of the tabs, so their order must match that of the view.
/// </summary>
public enum Clubsection
{
    explore,
    hot,
    myClubs,
}

/// <summary>The frame of the directory: its three tabs, the own face, and the way back to the lobby.</summary>
public sealed class Clubnavigationbar : Clubpart<Clubnavigationbar>
{
    public ClubsView view { get; } = new();

    public Clubsection section { get; private set; }

    /// <summary>The line and the voice end with the scene.</summary>
    public static void closeClubs()
    {
        Scenemanager.goHome();
    }

    public void openClubSection(Clubsection chosen)
    {
        // The hot tab has no event of its own and goes uncounted.
        if (chosen != Clubsection.hot)
            connection.CallFireBase(chosen == Clubsection.explore ? "clubexplore_click" : "clubmysection_click");
        showFresh(chosen);
    }

    public void showFresh(Clubsection chosen)
    {
        // The section changes at once and shows what it already has, while the request brings the
        // rest.
        show(chosen);
        Action ask = chosen switch
        {
            Clubsection.explore => Exploresection.instance.getFreshExploreListFromServer,
            Clubsection.hot => Hotsection.instance.getFreshExploreListFromServer,
            Clubsection.myClubs => Myclubsection.instance.getMyClubs,
        };
        ask();
    }

    /// <summary>A room lies over the tab that it was entered from.</summary>
    public void refreshAfterRoom() => showFresh(section);

    protected override void Created()
    {
        this.mount(view, onEscape: closeClubs);
        view.backKey.onTap(closeClubs);
        view.profileKey.onTap(Userclubprofile.openUserProfile);
        // Done before the tabs are listened to, so the first section appears without being counted
        // and without a request. That is left to a later showFresh.
        show(Clubsection.explore);
        view.tabs.onChosen(index => openClubSection((Clubsection)index), () => (int)section);
        showOwnFace();
        Signals.ownProfile.Listen(this, _ => showOwnFace());
        Signals.profileChanged.Listen(this, _ => showOwnFace());
    }

    void showOwnFace() => view.ownFace.showPlayer(connection.getuserId(), state.myAvatar, state.users.hasMembership);

    void show(Clubsection chosen)
    {
        section = chosen;
        view.tabs.SelectedIndex = (int)chosen;
        view.section.Child = chosen switch
        {
            Clubsection.explore => Exploresection.instance.view,
            Clubsection.hot => Hotsection.instance.view,
            Clubsection.myClubs => Myclubsection.instance.view,
        };
    }
}
