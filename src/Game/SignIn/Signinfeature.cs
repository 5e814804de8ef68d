/*
 * Wires the sign-in into the game: the clean-up after a deleted account for the whole run, a
 * Rememberedlogin for the connection, and in the lobby the page with its two ways in.
 */
using System.Text.Json.Serialization;

namespace Game;

sealed class Signinfeature : IFeature
{
    public void startForRun() => Signals.accountDeleted.Listen(tracker, () =>
    {
        Signinkeys.forget(connection.socialId);
        Device.Preferences.DeleteAllOf(connection.getuserId());
        Ownkeys.forget();

        // The next guest is a new one, and gets the gift anew.
        if (!connection.isSocialLogin)
            Device.Preferences.Delete("guestBenifit");
    });

    public void startForConnection() => GameLoop.AddForRun(new Rememberedlogin());

    public void joinScene(Scene scene)
    {
        if (scene != Scene.lobby)
            return;

        // The page comes first because both ways share it, and create must have set
        // facebookmanager before offerSignIn reads it.
        var page = GameLoop.Add(new Signinpage());
        Facebookmanager.create(page);
        var apple = GameLoop.Add(new AppleLogin(page));
        Main.main_!.offerSignIn(Facebookmanager.facebookmanager!.loginWithFacebookCall, apple.loginToAppleID, Signinkeys.copyOwnKey);
    }
}

[JsonSerializable(typeof(Servicerequest))]
[JsonSerializable(typeof(Knownperson[]))]
partial class Signinrecords : JsonSerializerContext;
