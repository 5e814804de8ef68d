/*
 * Sets up the profile components on joining any scene but the tutorial, and adds the lobby's
 * profile key or the board's seat cards where they belong. The JSON context below lists the
 * records that are written with generated serializers.
 */
using System.Text.Json.Serialization;

namespace Game;

sealed class Profilefeature : IFeature
{
    public void joinScene(Scene scene)
    {
        if (scene == Scene.tutorial)
            return;

        Flagsui.create();
        Reportsection.create();
        IG_MediaService.create();
        Userprofile.create();
        Userstatsingameplay.create();
        // Comes after Userprofile.create, because the delegate takes hold of Userprofile.panel
        // right here.
        if (scene == Scene.lobby)
            Main.main_!.offerKey(Main.main_.view.profileKey, Userprofile.panel.openUserProfile);
        if (scene == Scene.board)
            GameLoop.Add(new Seatcards(Uicontroller.uicontroller!, GameLoop.Add(new Buddyrequests())));
    }
}

[JsonSerializable(typeof(Changename))]
[JsonSerializable(typeof(Changegender))]
[JsonSerializable(typeof(Bio))]
[JsonSerializable(typeof(FlagChanged))]
[JsonSerializable(typeof(uploadImage))]
[JsonSerializable(typeof(Report))]
[JsonSerializable(typeof(Addbuddy))]
[JsonSerializable(typeof(isFriendBuddy))]
partial class Profilerecords : JsonSerializerContext;
