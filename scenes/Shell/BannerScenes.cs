/*
 * Draws the banner, called directly after launch, without a message from the server.
 */
namespace Scenes;

static class BannerScenes
{
    [Scene("banner")]
    static void Banner(Testgame game)
    {
        game.Launch();
        Genericbanner.banner.hideNotificationBanner("Close");
        game.Pass(1);
    }
}
