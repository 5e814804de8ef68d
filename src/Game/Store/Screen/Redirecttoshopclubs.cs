namespace Game;

/// <summary>Opens the shop for whoever asks. A wish from another scene waits for the lobby, and no popup comes before it.</summary>
public sealed class Redirecttoshopclubs : Component
{
    Shopsection? wanted;

    protected override void Created()
    {
        Shopdoor.sectionWanted.Listen(this, section =>
        {
            wanted = section;
            checkForRedirectionToInAppFromClubs();
        });
        Signals.identityForgotten.Listen(this, () => wanted = null);
        Popups.holdWhile(this, () => wanted is not null);
    }

    protected override void Update(float seconds) => checkForRedirectionToInAppFromClubs();

    void checkForRedirectionToInAppFromClubs()
    {
        if (wanted is not { } section || StoreUiManager.storeui is not { } shop)
            return;
        wanted = null;
        Gametypehandler.handler?.closegametypepanel();
        shop.open(section);
    }
}
