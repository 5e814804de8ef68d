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
}
