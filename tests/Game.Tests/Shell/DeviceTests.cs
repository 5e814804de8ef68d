/*
 * Tests what the client asks of the device and what it keeps there: permission for notifications,
 * microphone and camera, players' pictures and badge files. The permission tests bring the
 * question up by loading the lobby, then look at which keys can be tapped. The picture tests
 * script the answers of the wire and tell from pictures and request counts whether something was
 * downloaded, kept or dropped.
 */
using Avalonia.Controls;
using Avalonia.Input;

namespace Game.Tests;

public class DeviceTests
{
    /// <summary>
    /// Served as the badge that decodes, in contrast to "no picture" and "broken" below.
    /// </summary>
    const string OnePixel = "iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mP8z8BQDwAEhQGAhKmMIQAAAABJRU5ErkJggg==";

    [AvaloniaFact]
    public void Notifications_are_asked_for_once_a_day_and_show_only_while_the_window_is_behind()
    {
        using var game = Testgame.AtHome();
        // Each call is a new return to the lobby, so it may bring up the question as well as
        // report it.
        bool AsksOnReturn()
        {
            Scenemanager.load(Scene.lobby);
            game.Pass(1);
            return game.CanTap("Allow");
        }

        Assert.True(AsksOnReturn());
        game.Tap("Settings");
        game.Pass(20);
        game.Tap("Close");
        game.Pass(1);
        // The open question stays away from the shop and is there again at home, where "Not now"
        // settles it for the day.
        game.OpenShop(Shopsection.coins).Pass(20);
        Assert.False(game.Sees("Not now"));
        game.TapEach("Home", "Not now");
        Assert.False(AsksOnReturn());
        game.Time.Advance(TimeSpan.FromHours(24));
        game.Pass(10);
        Assert.True(AsksOnReturn());
        game.Tap("Allow");

        var push = PushNotificationManager.manager;
        // Not paused means that the window is in front: the title must not change. Once paused,
        // the title carries the message until the window is back.
        push.isPaused = false;
        push.onNotificationWillShow("Come");
        Assert.DoesNotContain("Come", game.Window.Title);
        push.isPaused = true;
        push.onNotificationWillShow("Come");
        Assert.Contains("Come", game.Window.Title);
        push.isPaused = false;
        game.Pass(.1);
        Assert.Equal("Zozi Nuzo", game.Window.Title);
    }

    [AvaloniaFact]
    public void A_question_waits_for_its_answer_and_is_the_first_thing_that_the_keyboard_reaches()
    {
        using var game = Testgame.AtHome();
        Scenemanager.load(Scene.lobby);
        game.Pass(90);
        Assert.True(game.CanTap("Allow"));

        // The first Tab lands on the refusal, so a careless key press doesn't grant anything.
        game.Press(PhysicalKey.Tab);
        Assert.Equal("Not now", (game.Window.FocusManager.GetFocusedElement() as Kit.Key)?.Content);
    }

    [AvaloniaFact]
    public void A_question_that_waits_follows_a_change_of_language()
    {
        using var game = Testgame.AtHome();
        Scenemanager.load(Scene.lobby);
        game.Pass(1);

        game.TapEach("Settings", "Language", "العربية", "Confirm", "Close");

        Assert.True(game.CanTap(Words.of("Allow")));
        // A lower-case Latin letter in any name gives away a text left in English. Names in
        // capitals alone pass.
        Assert.DoesNotContain(game.Names(), name => name.Any(char.IsAsciiLetterLower));
    }

    [AvaloniaFact]
    public void Video_credits_lead_to_the_shop_and_only_a_call_asks_for_the_devices()
    {
        using var game = new Testgame { AsksForDevices = true }.Launch().GoHome();
        game.TapEach("Video credits");
        Assert.Equal((Tab.shop, Shopsection.video), (Main.main_!.tab, StoreUiManager.storeui!.selectedShopCategoryIndex));
        Assert.False(game.CanTap("Allow") || Devicesettings.wasAsked);

        // Who talks in a club has allowed the microphone, and a "no" to the camera is none to that.
        Devicesettings.allowMicrophone();
        // The refusal settles the camera only; the microphone keeps the permission given above.
        game.GiveVideoCredit().SitDown().TapEach("Video call", "Not now");
        Assert.Equal((true, false), (Devicesettings.allowsMicrophone, Devicesettings.allowsCamera));
        game.TapEach("Video call");
        // After a "no" the question isn't put again; the way leads through the settings.
        Assert.True(game.CanTap("Settings") && !game.CanTap("Allow"));
    }

    [AvaloniaFact]
    public void A_face_that_was_given_to_another_player_never_gets_the_late_picture()
    {
        using var game = Testgame.AtHome();
        var face = new Face();
        var late = new Uri(game.World.Address, game.World.Server.Residents.All[0].Picture);
        game.World.Wire.DelayAnswer(late.AbsolutePath, seconds: 2);
        face.showPlayer("1", late.ToString());
        // The second address is no picture, so the face stays empty unless the first player's late
        // one slips in. Three seconds outlast its delay of two.
        face.showPlayer("2", game.World.Address + "none.txt");
        game.Pass(3);
        Assert.Null(face.Picture);

        // It has come meanwhile: asked for again, it is there at once.
        face.showPlayer("1", late.ToString());
        Assert.NotNull(face.Picture);
    }

    [AvaloniaFact]
    public void A_badge_is_downloaded_once_for_each_change_of_the_set_and_only_what_decodes_is_kept()
    {
        using var game = Testgame.AtHome();
        var (wire, state) = (game.World.Wire, State);
        state.badgesBaseUrl = game.World.Address + "badges/";
        (bool, int) Show(string id = "gold")
        {
            var badge = new Image();
            ImageSavetopath.instance.LoadOrderDisplayImgs(id, badge);
            game.Pass(.3);
            return (badge.Source is not null, wire.Requests.Count(call => Path.GetExtension(call.Address.AbsolutePath) == ".png"));
        }

        // An answer that doesn't decode isn't kept, so the next call asks again and the count goes
        // from 1 to 2. The call after that is served from the file.
        wire.Answer("/badges/gold.png", 200, "no picture");
        Assert.Equal((false, 1), Show());
        Assert.True(game.Sees("Downloading Failed,Please Check Internet!"));
        wire.Answer("/badges/gold.png", 200, OnePixel);
        Assert.Equal((true, 2), Show());
        Assert.Equal((true, 2), Show());
        // A damaged file is replaced by a new download, which makes 3.
        File.WriteAllText(Path.Combine(game.Folder, "Badges", "gold.png"), "broken");
        Assert.Equal((true, 3), Show());
        // A new date for the set makes the kept file out of date, which makes 4.
        state.badgesupdateDate = "today";
        Assert.Equal((true, 4), Show());
        // An id that leads out of the folder is turned down without a request, so the count stays
        // at 4.
        Assert.Equal((false, 4), Show("../gold"));
        // The space is escaped in the address, and the dot in the id isn't taken for the start of
        // an extension.
        wire.Answer("/badges/Top%201.5.png", 200, OnePixel);
        Assert.Equal((true, 5), Show("Top 1.5"));
    }

    [AvaloniaFact]
    public void Kept_badges_are_not_judged_before_the_rules_are_in()
    {
        using var game = new Testgame();
        // The client is launched but not taken home. The old date alone must not cost the kept
        // file, even though one byte is no picture.
        game.Launch(preferences => preferences.SetText("badgesupdatedate", "yesterday"));
        Device.Files.Write("Badges/gold.png", [1]);

        ImageSavetopath.instance.LoadOrderDisplayImgs("gold", new Image());
        game.Pass(1);

        Assert.NotNull(Device.Files.Read("Badges/gold.png"));
    }
}
