/*
 * Shows what a player meets when the server sends a message, the stored keys are gone, or a newer
 * version is required. The last two kill the game, change its folder or the server, and launch it
 * again.
 */
namespace Scenes;

static class ServerMessageScenes
{
    [Scene("server-message")]
    static void Message(Testgame game) => Show(game, "The tournament starts at eight. See you at the board!", canClose: true);

    [Scene("server-message-blocked")]
    static void Blocked(Testgame game) => Show(game, "Your account is blocked until tomorrow.", canClose: false);

    static void Show(Testgame game, string message, bool canClose)
    {
        game.GoHome().World.Server.Commands.ShowMessage(message, canClose);
        game.Pass(1);
    }

    [Scene("account-unreadable")]
    static void Unreadable(Testgame game)
    {
        game.GoHome().Kill();
        // Delete throws if the folder is missing, so the first run has to have made it.
        Directory.Delete(Path.Combine(game.Folder, "keys"), recursive: true);
        game.Launch().Pass(2);
    }

    [Scene("gate-update-on-board")]
    static void UpdateOnBoard(Testgame game)
    {
        game.GoHome().SitDown().Kill();
        // Raised between Kill and Launch, so the first run gets to the board under the old
        // requirement and only the second meets the new one.
        game.World.Server.Deployment.RequiredVersion = "1.1";
        game.Launch().PassUntil(() => Scenemanager.onBoard);
        game.Pass(1);
    }
}
