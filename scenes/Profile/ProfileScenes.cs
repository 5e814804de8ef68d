/*
 * Brings a test game to the profile page, the picture editor, the player card and the sign-in
 * page, and leaves it in the state that is drawn under the name in the attribute. The scenes build
 * on one another: a scene calls an earlier one and taps on from there. Edit goes home and opens
 * the own profile through Guest and OpenOwn before it clicks a key, and the camera, crop and
 * gallery scenes begin from Rules. Answers, drops and device settings are put in place before the
 * step that meets them.
 */
using Server;

namespace Scenes;

static class ProfileScenes
{
    [Scene("profile-own")]
    static void Own(Testgame game)
    {
        game.GoHome().SignInAsNew("ليلى");
        // The figures of the highest resident fill the statistics, which a newly signed-in account
        // would not have earned.
        game.Account.Stats = Veteran(game).Stats;
        game.Account.Bio = "Tea cats and lucky sixes";
        game.Account.CountryId = 22;
        game.Account.Gender = Genders.female;
        game.World.Set(game.Account, Server.Reward.Xp(3160));
        game.World.Set(game.Account, Server.Reward.Membership(TimeSpan.FromDays(7)));
        // The statistics, bio, country and gender are written straight to the server's account, so
        // the profile is sent after them and before the page opens; sent earlier, it would lack
        // them.
        game.World.Server.Profiles.SendOwn(game.Account);
        OpenOwn(game);
    }

    [Scene("profile-guest")]
    static void Guest(Testgame game) => OpenOwn(game.GoHome());

    [Scene("profile-other")]
    static void Other(Testgame game)
    {
        game.GoHome();
        Userprofile.panel.open(new(Veteran(game).Id, Veteran(game).Name, null));
        game.Pass(1);
    }

    [Scene("profile-waiting")]
    static void Waiting(Testgame game)
    {
        // The drop has to stand before Other opens the panel, or the profile could arrive and end
        // the waiting.
        game.World.Wire.Drop("sendProfile");
        Other(game);
    }

    [Scene("profile-name")]
    static void Name(Testgame game) => Edit(game, page => page.nameKey);

    [Scene("profile-bio")]
    static void Bio(Testgame game) => Edit(game, page => page.bioKey);

    [Scene("profile-gender")]
    static void Gender(Testgame game) => Edit(game, page => page.genderKey);

    [Scene("profile-flags")]
    static void Countries(Testgame game) => Edit(game, page => page.flagKey).TapEach("Egypt");

    [Scene("profile-report")]
    static void Report(Testgame game)
    {
        Other(game);
        game.TapEach("Report", "others");
    }

    [Scene("picture-avatars")]
    static void AvatarsAtAPrice(Testgame game)
    {
        Edit(game, page => page.profilepicEditButton).PickAvatar(2);
        // The first avatar goes through the free upload, so that the second one is picked after a
        // change has been made.
        game.TapEach("Upload Free");
        game.Pass(4);
        game.TapEach("Change picture");
        game.PickAvatar(7);
    }

    [Scene("picture-rules")]
    static void Rules(Testgame game) => Edit(game, page => page.profilepicEditButton).TapEach("Upload");

    [Scene("picture-no-camera")]
    static void NoCamera(Testgame game)
    {
        // The state is set before Camera runs, because that scene ends with the tap on the camera.
        game.Camera.State = CaptureState.Missing;
        Camera(game);
    }

    [Scene("picture-camera")]
    static void Camera(Testgame game)
    {
        Rules(game);
        Device.Preferences.SetInt("cameraAllowed", 1);
        game.TapEach("OK", "Camera");
    }

    [Scene("picture-crop")]
    static void Crop(Testgame game)
    {
        Rules(game);
        game.TapEach("OK");
        // A picture the server already holds plays the picked file, so no image has to lie on the
        // disk.
        game.PickFile(AvatarFile(game, 5));
    }

    [Scene("picture-gallery")]
    static void Files(Testgame game)
    {
        Rules(game);
        game.TapEach("OK");
        // Numbers 1 to 7 give IMG_201.jpg to IMG_207.jpg with avatars 6, 12 and so on up to 42, so
        // the list of avatars needs at least 43 entries.
        game.ShowInGallery([.. Enumerable.Range(1, 7).Select(number => ($"IMG_20{number}.jpg", AvatarFile(game, 6 * number)))]);
        game.Pass(1);
    }

    [Scene("card-other")]
    static void Card(Testgame game)
    {
        game.GoHome().SitDown(players: 4);
        // Of the players who are not persons, the one with the highest level is taken. On a tie
        // MaxBy keeps the first.
        int seat = game.ServerBoard.Players.Where(player => !player.IsPerson).MaxBy(player => player.Account.Level)!.Seat;
        game.Hear(seat, "Yalla!");
        game.TapSeat(seat);
    }

    [Scene("card-own")]
    static void OwnCard(Testgame game) => game.GoHome().SitDown().TapSeat(0);

    [Scene("card-buddy-request")]
    static void Request(Testgame game)
    {
        // Single throws unless exactly one other player sits there, so this rests on SitDown
        // without a number making a board for two.
        var other = game.GoHome().SitDown().ServerBoard.Players.Single(player => !player.IsPerson);
        // With two dollar signs, doubled braces insert a value and single ones stay JSON. The seat
        // goes in unquoted, as a number.
        game.Hear("gameBuddyRequested", $$"""{"inviterId":"{{other.Account.Id}}","locationId":{{other.Seat}}}""").Pass(.5);
    }

    [Scene("signin-page")]
    static void Service(Testgame game)
    {
        game.GoHome().SignInAsNew("ليلى").LogOut();
        game.OpenSignIn();
    }

    [Scene("signin-key")]
    static void NewKey(Testgame game)
    {
        game.GoHome().OpenSignIn(Testgame.Apple);
        game.Type("Your name", "Sam");
        game.TapEach("Create");
    }

    [Scene("signin-failed")]
    static void Failed(Testgame game)
    {
        NewKey(game);
        // The failure is set up after NewKey, since playing as a guest asks the same path and
        // GoHome would already meet the error.
        game.World.Wire.Answer("/users/createToken", 500);
        game.TapEach("Continue");
    }

    [Scene("signin-benefits")]
    static void Benefits(Testgame game)
    {
        game.GoHome();
        Facebookmanager.facebookmanager!.openBenefitsPanel();
        game.Pass(.5);
    }

    /// <summary>
    /// Asks the server object directly, past the wire. The list of avatars must be filled and hold
    /// the index, which is why the callers go through Rules first.
    /// </summary>
    static byte[] AvatarFile(Testgame game, int index) => game.World.Server.Answer(new("GET", new(State.avatarsURLs[index]))).Body;

    static Account Veteran(Testgame game) => game.World.Server.Residents.All.MaxBy(resident => resident.Level)!;

    static void OpenOwn(Testgame game)
    {
        game.Pass(.2);
        game.Click(Game.Main.main_!.view.profileKey);
        game.Pass(1);
    }

    /// <summary>
    /// The key comes as a function because the page exists only once Guest has opened it. The game
    /// is returned so that callers can tap on.
    /// </summary>
    static Testgame Edit(Testgame game, Func<ProfileView, Key> key)
    {
        Guest(game);
        game.Click(key(game.Find<ProfileView>()));
        game.Pass(.6);
        return game;
    }
}
