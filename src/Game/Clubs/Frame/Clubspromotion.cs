/*
 * Offers the clubs to a player in a popup of the lobby. Each signal of the own profile checks
 * whether the player is due; if so, the panel joins the queue, and Popups calls showPromotionPanel
 * when its turn comes. A preference on the device remembers that it was shown.
 */
namespace Game;

/// <summary>Tells each player of the clubs once, in the lobby.</summary>
public sealed class Clubspromotion : Component
{
    public const int gamesBefore = 3;

    readonly PanelAnimManager<ClubspromotionView> clubspromotionpane;

    public Clubspromotion() => clubspromotionpane = new(this, Level.Tray, build) { onDismiss = hidePromotionPanel };

    /// <summary>
    /// Holds the user's id, so that two players on one device are each told. It is put together
    /// anew at each use and follows a change of player.
    /// </summary>
    static string preference => "clubspromo" + connection.getuserId();

    protected override void Created()
    {
        Popups.offer(this, Popup.clubPromotionPanel, showPromotionPanel);
        Signals.ownProfile.Listen(this, _ => checkForClubsPromotionPanel());
    }

    /// <summary>A new player has enough popups before and after the first two games.</summary>
    static void checkForClubsPromotionPanel()
    {
        if (Device.Preferences.GetInt(preference) == 0 && state.users.gamePlayed >= gamesBefore)
            state.addPanelToQueue(Popup.clubPromotionPanel);
    }

    Task showPromotionPanel()
    {
        // Noted before the panel opens, so that it counts as seen however the player leaves it.
        Device.Preferences.SetInt(preference, 1);
        connection.CallFireBase("clubpromo_panel_displayed");
        return clubspromotionpane.showUntilClosed();
    }

    void hidePromotionPanel() => clubspromotionpane.close();

    static void onClickVisitClub() => Clubsfeature.openClubs("clubbtn_promopanel");

    static ClubspromotionView build()
    {
        var view = new ClubspromotionView();
        view.visitKey.onTap(onClickVisitClub);
        return view;
    }
}
