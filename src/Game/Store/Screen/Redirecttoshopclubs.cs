namespace Game;

/// <summary>Opens the shop for whoever asks. A wish from another scene waits for the lobby, and no popup comes before it.</summary>
public sealed class Redirecttoshopclubs : Component
{
    Shopwish? wanted;

    protected override void Created()
    {
        Shopdoor.sectionWanted.Listen(this, wish =>
        {
            wanted = wish;
            checkForRedirectionToInAppFromClubs();
        });
        Signals.identityForgotten.Listen(this, () => wanted = null);
        Popups.holdWhile(this, () => wanted is not null);
    }

    protected override void Update(float seconds) => checkForRedirectionToInAppFromClubs();

    void checkForRedirectionToInAppFromClubs()
    {
        if (wanted is not { } wish || StoreUiManager.storeui is not { } shop)
            return;
        wanted = null;
        Gametypehandler.handler?.closegametypepanel();
        shop.open(wish);
    }
}
