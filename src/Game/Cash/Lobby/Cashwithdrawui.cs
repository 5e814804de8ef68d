/*
 * Offers the lobby's popup that invites the player to the cash programme. Its main key leads to
 * the dashboard through Withdrawcashui, and its other key closes it.
 */
namespace Game;

/// <summary>The lobby's invitation to the programme.</summary>
public sealed class Cashwithdrawui : Component
{
    readonly PanelAnimManager<RewardcardView> cashWithDrawPromotionalPanel;

    public Cashwithdrawui() => cashWithDrawPromotionalPanel = new(this, Level.Room, build) { onDismiss = closePromotionalPanel };

    protected override void Created()
    {
        // Only members take this step, and it comes before the offer, which is made for members
        // too.
        if (Withdrawmanager.instance.isLoyal)
            state.checkPanelExisInPanelQueueOrNot(Popup.cashwithdraw);
        Popups.offer(this, Popup.cashwithdraw, showPromotionalPanel);
    }

    async Task showPromotionalPanel()
    {
        connection.CallFireBase("cashwithdraw_promotional_panel_displayed");
        cashWithDrawPromotionalPanel.view.tiles.showTiles(Cashstage.waysToEarn());
        // The task that Popups gets lasts as long as the panel is open.
        await cashWithDrawPromotionalPanel.showUntilClosed();
    }

    void closePromotionalPanel()
    {
        // The "No thanks" key and a dismissal both end here, so either one is reported.
        connection.CallFireBase("promotional_panel_closed");
        cashWithDrawPromotionalPanel.close();
    }

    RewardcardView build()
    {
        var view = Cashstage.of("points-1", "NuzoCash", "Earn NuzoPoints and exchange them for play money.");
        view.collectKey.IsVisible = true;
        view.collectKey.say("No thanks");
        view.collectKey.onTap(closePromotionalPanel);
        return view.withMainKey("Have a look", Withdrawcashui.onWithDrawClickFreeJoin);
    }
}
