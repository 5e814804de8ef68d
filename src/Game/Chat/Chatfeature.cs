namespace Game;

sealed class Chatfeature : IFeature
{
    public void startForRun() => Database.create();

    public void startForConnection()
    {
        Websocketconnection.create();
        Chatthreadsmanager.create();
        Outbox.create();
        GameLoop.AddForRun(new Websocketdatabridge());
    }

    public void joinScene(Scene scene)
    {
        if (scene == Scene.lobby)
            GameLoop.Add(new Chatsystemui());
    }
}
