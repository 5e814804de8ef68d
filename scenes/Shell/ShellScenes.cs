/*
 * Brings a test game to the login page, the home tabs, the settings and the covers that appear
 * when the server or the connection fails. What the server says at the start, such as its build
 * info, version, notice or maintenance, is set before the launch or before going home. Failures
 * meant for a running game come after that, or the game would not get so far. Where the taps would
 * not lead to a state, the scene calls the server's commands or the game's own handlers.
 */
using Avalonia.Input;

namespace Scenes;

static class ShellScenes
{
    [Scene("login")]
    static void Login(Testgame game) => game.Launch().Pass(1);

    [Scene("login-all-ways")]
    static void AllWays(Testgame game)
    {
        // Answered before the launch, so that the login page is built from it. Guests and FB get
        // different prizes here, which makes the two offers distinguishable in the picture.
        game.World.Wire.Answer("/buildInfo.json", 200, """
            {"maintenance": false, "isFacebookEnabled": true, "signupRewards": {
              "guest": [{"name": "coins", "quantity": 1000}, {"name": "diamonds", "quantity": 5}],
              "FB": [{"name": "coins", "quantity": 5000}, {"name": "xpBoosters", "quantity": 7200}]}}
            """);
        game.Launch().Pass(1);
    }

    [Scene("server-unreachable")]
    static void Unreachable(Testgame game)
    {
        // The launch is left alone; the tap below is what asks for a token and meets the error.
        // The long pass afterwards lets the game get through its waiting before the picture.
        game.Launch().World.Wire.Answer("/users/createToken", 502);
        game.TapEach("Play as guest");
        game.Pass(21);
    }

    [Scene("server-refuses")]
    static void Refused(Testgame game)
    {
        game.Launch().World.Wire.Answer("/users/createToken", 429);
        game.TapEach("Play as guest");
        game.Pass(11);
    }

    [Scene("server-is-another")]
    static void Stranger(Testgame game)
    {
        // Set before the first visit. The game then reaches home twice and is killed both times,
        // and only the third launch gets 404 from /recognise, so the server fails to know a player
        // who has been there before.
        game.AsksWhoServerIs = true;
        game.GoHome();
        game.Kill();
        game.Launch().GoHome();
        game.Kill();
        game.World.Wire.Answer("/recognise", 404);
        game.Launch().Pass(1);
    }

    [Scene("login-connecting")]
    static void Connecting(Testgame game)
    {
        // Without the profile, signing in cannot finish, so the picture stays on connecting.
        game.World.Wire.Drop("profileSent");
        game.Launch().Tap("Play as guest");
        game.Pass(1);
    }

    [Scene("login-privacy")]
    static void Privacy(Testgame game) => game.Launch().TapEach("privacy policy");

    [Scene("home")]
    static void Home(Testgame game) => game.GoHome();

    [Scene("home-busy")]
    static void Busy(Testgame game)
    {
        game.World.Server.Deployment.Notice = "Welcome to the evening tables! Play fair and have fun.";
        game.GoHome();
        // Sent after going home, since the profile from signing in brings figures of its own that
        // would otherwise replace these.
        game.World.Wire.Send("minimalProfileData", """
            {"coins": 128500, "diamonds": 1240, "chests": 2, "pawnKilled": 47, "xpBooster": 5140, "VideoCredit": 2530}
            """);
        game.Tap("XP booster");
        game.Pass(4);
        game.TapEach("XP booster");
    }

    [Scene("home-plain")]
    static void Plain(Testgame game)
    {
        // The edit has to stand before going home, because the message passes by during sign-in.
        game.World.Wire.Edit("profileSent", profile => profile.Remove("timeBasedAssets"));
        game.GoHome();
    }

    [Scene("home-tab-dice")]
    static void Dice(Testgame game) => game.GoHome().TapEach("Dice");

    [Scene("home-tab-shop")]
    static void Shop(Testgame game) => game.GoHome().TapEach("Shop");

    [Scene("home-tab-social")]
    static void Social(Testgame game) => game.GoHome().TapEach("Social");

    [Scene("home-leave")]
    static void Leave(Testgame game)
    {
        game.GoHome().Press(PhysicalKey.Escape);
        game.Pass(.5);
    }

    [Scene("home-video-credits")]
    static void VideoCredits(Testgame game) => game.GoHome().TapEach("Video credits");

    [Scene("home-notifications")]
    static void Notifications(Testgame game)
    {
        game.GoHome();
        // Loads the lobby directly instead of by a tap, so the home page is built anew with its
        // player already signed in.
        Scenemanager.load(Scene.lobby);
        game.Pass(1);
    }

    [Scene("cover-reconnecting")]
    static void Reconnecting(Testgame game)
    {
        // Stops the whole world under a game that is already home. NoInternet leaves the world
        // running and tells the game's connection handler instead, so the two covers have
        // different causes.
        game.GoHome().World.Stop();
        game.Pass(1);
    }

    [Scene("cover-no-internet")]
    static void NoInternet(Testgame game)
    {
        game.GoHome();
        Checkinternetconnectivity.instance.OnInternetConnectivityChange(false);
        game.Pass(1);
    }

    [Scene("cover-elsewhere")]
    static void Elsewhere(Testgame game)
    {
        // The account is read after GoHome has run, since the call chain before the brackets is
        // worked out first. Read earlier, it could be the account from before signing in.
        game.GoHome().World.Server.Commands.ConnectElsewhere(game.Account);
        game.Pass(1);
    }

    [Scene("gate-maintenance")]
    static void Maintenance(Testgame game)
    {
        game.World.Server.Commands.BeginMaintenance(null);
        game.Launch().Pass(1);
    }

    [Scene("gate-update")]
    static void Update(Testgame game)
    {
        // The version the game compares itself with at launch, so it has to be set first.
        game.World.Server.Deployment.LatestVersion = "1.1";
        game.Launch().Pass(1);
    }

    [Scene("settings")]
    static void Switches(Testgame game) => game.GoHome().TapEach("Settings", "Vibration");

    [Scene("settings-language")]
    static void Languages(Testgame game) => game.GoHome().TapEach("Settings", "Language");

    /// <summary>
    /// Signed in by name first, so the question is put to a player with an account to return to;
    /// Delete asks as a guest.
    /// </summary>
    [Scene("settings-logout")]
    static void Logout(Testgame game) => game.GoHome().SignInAsNew("ليلى").TapEach("Settings", "Log out");

    [Scene("settings-delete")]
    static void Delete(Testgame game) => game.GoHome().TapEach("Settings", "Delete account");
}
