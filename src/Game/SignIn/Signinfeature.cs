using System.Text.Json.Serialization;

namespace Game;

sealed class Signinfeature : IFeature
{
    /// <summary>This listens before the lobby does, which forgets who was signed in.</summary>
    public void startForRun() => tracker.handlers.Listen(tracker, [("accountDeleted", _ => Signinkeys.forget(connection.socialId))]);

    public void startForConnection() => GameLoop.AddForRun(new Rememberedlogin());

    public void joinScene(Scene scene)
    {
        if (scene != Scene.lobby)
            return;

        var page = GameLoop.Add(new Signinpage());
        Facebookmanager.create(page);
        var apple = GameLoop.Add(new AppleLogin(page));
        Main.main_!.offerSignIn(Facebookmanager.facebookmanager!.loginWithFacebookCall, apple.loginToAppleID, Signinkeys.copyOwnKey);
    }
}

[JsonSerializable(typeof(Servicerequest))]
[JsonSerializable(typeof(Knownperson[]))]
partial class Signinrecords : JsonSerializerContext;
