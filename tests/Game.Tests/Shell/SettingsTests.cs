/*
 * Plays the settings panel through its visible keys and checks what is then stored, shown and
 * sent: switches, language, logging out, deletion, outside addresses and Escape. A test taps keys
 * by name and reads the outcome from the screen, from statics such as Device.Preferences and
 * Desktop.current, or from the test game's own server and wire. Kill followed by GoHome or Launch
 * stands for a restart, so what holds after it was stored and not merely remembered. Delays and
 * cuts of the wire are arranged before the tap that sends the request.
 */
using Avalonia.Input;
using Avalonia.Media;

namespace Game.Tests;

public class SettingsTests
{
    /// <summary>
    /// The stored number is 1 for a switch that is off and 0 after it is turned on again. The keys
    /// do not follow the labels: "Sound effects" is kept under "music" and "Music" under "volume",
    /// so renaming either would lose what players have stored.
    /// </summary>
    [AvaloniaTheory]
    [InlineData("Sound effects", "music")]
    [InlineData("Music", "volume")]
    [InlineData("Vibration", "vibration")]
    [InlineData("Chat in games", "chat")]
    public void A_switch_is_stored_under_its_key_and_stands_so_tomorrow(string name, string key)
    {
        using var game = Testgame.AtHome();
        game.TapEach("Settings", name);
        game.Kill();
        game.GoHome();
        // The filter runs over all four keys, so a switch that also wrote to a neighbour's key
        // would fail here.
        Assert.Equal([key], new[] { "music", "volume", "vibration", "chat" }.Where(stored => Device.Preferences.GetInt(stored) == 1));
        // This tap gives 0 only if the restarted game has read the 1 back. Had it begun with the
        // switch on, the tap would store 1 once more.
        game.TapEach("Settings", name);
        Assert.Equal(0, Device.Preferences.GetInt(key));
    }

    [AvaloniaFact]
    public void Music_starts_by_itself_only_with_both_switches_on_and_effects_obey_theirs()
    {
        using var game = Testgame.AtHome();
        Assert.Contains(Clip.Tune, game.Speaker.Looping);
        game.TapEach("Settings", "Sound effects");
        game.Kill();
        // Forgets the sounds of the first run, so that the empty list below speaks of the new
        // start alone.
        game.Speaker.Played.Clear();
        // With effects off, neither the tune nor the sound of a tap may be heard. The last tap
        // turns Music off, so the next one turns it on, and the tune then plays although effects
        // are still off.
        game.GoHome().TapEach("Dice", "Settings", "Music");
        Assert.Empty(game.Speaker.Played);
        game.Tap("Music");
        Assert.Equal([Clip.Tune], game.Speaker.Played);
    }

    [AvaloniaFact]
    public void The_language_changes_in_place_only_when_confirmed_and_is_kept()
    {
        using var game = Testgame.AtHome();
        // The first choice of Arabic is given up with Close. Confirm in the reopened panel must
        // then leave English, which shows that a choice given up is not carried over.
        game.TapEach("Dice", "Home", "Settings", "Language", "العربية", "Close", "Language", "Confirm");
        Assert.Equal(Language.english, Words.language);

        // Keys are tapped by their English names even after the game has changed to Arabic.
        game.TapEach("Language", "العربية", "Confirm", "Close", "Dice");
        Assert.Equal(FlowDirection.RightToLeft, game.Window.layers.FlowDirection);
        Assert.Contains("خشب، مقفل", game.Names());
        game.TapEach("Home");
        // A small Latin letter in any name betrays a text left untranslated. Capitals pass, so an
        // abbreviation written in them does no harm.
        Assert.DoesNotContain(game.Names(), name => name.Any(char.IsAsciiLetterLower));

        game.Kill();
        game.GoHome().TapEach("Settings", "Language", "English", "Confirm", "Close");
        Assert.Contains("2 Players", game.Names());
    }

    [AvaloniaFact]
    public void Logging_out_leaves_nothing_of_the_player_and_the_guest_account_can_be_entered_again()
    {
        using var game = Testgame.AtHome();
        string id = game.Account.Id;
        var components = game.ComponentNames();
        game.TapEach("Settings", "Vibration");
        Assert.False(game.Sees("Log out"));
        game.LogOut();
        // Ten seconds leave time for a late reconnection or answer to bring the player back before
        // the checks.
        game.Pass(10);
        Assert.True(game.CanTap("Play as guest"));
        Assert.Equal(Socketconnection.noToken, Connection.getToken());
        Assert.Equal(0, Wallet.coins);
        Assert.DoesNotContain(game.World.Wire.Links, link => link.IsOpen);

        game.Kill();
        Assert.True(game.Launch().CanTap("Play as guest"));
        game.GoHome().LogOut();
        // Empties the record of the wire, so that the count of "loadLobby" below covers the last
        // sign-in only.
        game.World.Wire.Forget();
        game.GoHome();
        Assert.Equal(id, game.Account.Id);
        // The switch belongs to the device and not to the player, so it outlasts logging out.
        Assert.False(Settings.vibrationIsOn);
        // One request and the same components as at the start show that the earlier session has
        // left nothing behind that would do the work twice.
        Assert.Single(game.World.Wire.Received("loadLobby"));
        Assert.Equal(components, game.ComponentNames());
    }

    /// <summary>
    /// 14 seconds is longer than the 11 within which a request that never arrives is reported
    /// below, and still the panel has to go on waiting.
    /// </summary>
    [AvaloniaTheory]
    [InlineData(3)]
    [InlineData(14)]
    public void A_deletion_waits_for_the_server_and_the_next_guest_is_a_new_player(double seconds)
    {
        using var game = Testgame.AtHome();
        string id = game.Account.Id;
        game.World.Wire.Delay("deleteAccount", seconds);
        // The second tap on "Delete" and the Escape after it come while the request is under way.
        // They may neither send another one, which Assert.Single checks below, nor close the
        // notice.
        game.TapEach("Settings", "Delete account", "Delete", "Delete");
        game.Press(PhysicalKey.Escape);
        game.Pass(.5);
        Assert.True(game.Sees("Your account is being deleted. Please wait."));

        // With 14 seconds this stops about 12.5 after the request, shortly before the answer. The
        // 3 seconds allowed next reach past it.
        game.Pass(seconds - 2);
        Assert.True(game.Sees("Your account is being deleted. Please wait."));
        game.PassUntil(() => game.CanTap("Play as guest"), atMost: 3);
        Assert.Equal("{}", Assert.Single(game.World.Wire.Received("deleteAccount")).Json);
        Assert.Null(game.World.Server.Accounts.Find(id));
        Assert.NotEqual(id, game.GoHome().Account.Id);
    }

    [AvaloniaFact]
    public void A_deletion_whose_answer_dies_with_the_line_is_not_called_failed()
    {
        using var game = Testgame.AtHome();
        string id = game.Account.Id;
        // The server has already deleted the account when the line breaks at its answer, so
        // telling the player to try again would be wrong.
        game.World.Wire.CutAt("accountDeleted");
        game.TapEach("Settings", "Delete account", "Delete");
        // Looks after each second and not only at the end, since a message that came and went
        // would otherwise be missed.
        for (int second = 0; second < 40; second++)
        {
            game.Pass(1);
            Assert.False(game.Sees("The server has not answered. Please try again."), $"After {second} s.");
        }

        Assert.Null(game.World.Server.Accounts.Find(id));
        Assert.True(game.CanTap("Play as guest"), string.Join(" | ", game.Names()));
    }

    /// <summary>
    /// Both ways of deleting must report a lost request and leave the player signed in. For the
    /// second, the game must also not have quit.
    /// </summary>
    [AvaloniaTheory]
    [InlineData("Delete", "deleteAccount")]
    [InlineData("Erase my data and quit", "deleteUserInformation")]
    public void A_deletion_that_never_arrives_is_said_and_changes_nothing(string key, string request)
    {
        using var game = Testgame.AtHome();
        game.World.Wire.Drop(request);
        game.TapEach("Settings", "Delete account", key);
        game.PassUntil(() => game.Sees("The server has not answered."), atMost: 11);
        game.TapEach("Keep it", "Close");
        Assert.True(game.CanTap("2 Players"));
        Assert.False(Desktop.current.hasQuit);
    }

    [AvaloniaTheory]
    [InlineData(true)]
    [InlineData(false)]
    public void Nobody_waits_for_ever_for_a_silent_server_and_the_next_sign_in_tells_whether_the_account_is_deleted(bool isDeleted)
    {
        using var game = Testgame.AtHome();
        game.World.Wire.Drop("deleteAccount");
        // With the profile silent too, no answer tells the game how the deletion ended. Only
        // signing in again can show whether the account still exists.
        game.World.Wire.Drop("sendProfile");
        game.TapEach("Settings", "Delete account", "Delete");
        if (isDeleted)
            game.Act(() => game.World.Server.Accounts.Delete(game.Account));

        game.PassUntil(() => game.CanTap(isDeleted ? "Play as guest" : "Keep it"), atMost: 25);

        Assert.Equal(!isDeleted, game.Sees("The server has not answered. Please try again."));
    }

    [AvaloniaFact]
    public void Erasing_the_data_quits_once_the_server_has_the_request()
    {
        using var game = Testgame.AtHome();
        string id = game.Account.Id;
        game.TapEach("Settings", "Delete account");
        game.Tap("Erase my data and quit");
        game.PassUntil(() => Desktop.current.hasQuit, atMost: 1);
        // The game has quit by now, so a missing account proves that the request reached the
        // server first.
        Assert.Null(game.World.Server.Accounts.Find(id));
        game.Kill();
        Assert.True(game.Launch().CanTap("Play as guest"));
    }

    [AvaloniaTheory]
    [InlineData("Delete")]
    [InlineData("Erase my data and quit")]
    public void A_deleted_player_leaves_no_trace_on_this_computer(string deletingKey)
    {
        using var game = Testgame.AtHome().SignInAsNew("Layla Firstplayer");
        // Collected before the deletion, because these values are gone from the game afterwards.
        // The first name alone also finds places where only a part of the name was kept.
        string[] traces = ["Layla", game.Account.Id, Connection.socialId, Connection.getuserName()];
        game.TapEach("Settings", "Delete account", deletingKey);
        game.Pass(1);
        game.Kill();

        string kept = string.Concat(Directory.GetFiles(game.Folder).Select(File.ReadAllText));
        Assert.All(traces, trace => Assert.DoesNotContain(trace, kept));
    }

    [AvaloniaFact]
    public void Only_https_and_mailto_addresses_leave_the_game()
    {
        using var game = new Testgame();
        // Written before GoHome, so that the game finds the file when it starts. "terms" and
        // "facebookPage" carry schemes that must be refused, "support" is a bare mail address, and
        // Instagram is left out, so its key must not appear.
        File.WriteAllText(Path.Combine(game.Folder, "addresses.json"), """
            {"privacy": "https://example.org/privacy", "terms": "file:///bin/sh",
             "facebookPage": "http://example.org", "support": "help@example.org"}
            """);
        game.GoHome();
        List<string> opened = [];
        // Records the address in place of opening it, and reports success.
        Desktop.current.launch = address =>
        {
            opened.Add(address.OriginalString);
            return Task.FromResult(true);
        };
        game.TapEach("Settings", "Privacy policy", "Terms", "Like us on Facebook", "Help");
        Assert.False(game.Sees("Like us on Instagram"));
        // Cuts off the word "Guest": a user name "Guest123" would give "123".
        string number = Connection.getuserName()["Guest".Length..];
        string subject = $"%20%20Zozi%20Nuzo%20%7C%20%20{number}%20%7C%20v%20{Socketconnection.version}%20%7C%20Help";
        Assert.Equal(["https://example.org/privacy", $"mailto:help@example.org?subject={subject}&body=%20"], opened);
    }

    [AvaloniaFact]
    public void Escape_closes_the_highest_panel_first_and_at_last_asks_before_leaving()
    {
        using var game = Testgame.AtHome();
        game.TapEach("Settings", "Language");
        // Each entry is a key that can be tapped only after that Escape: the language panel closes
        // to "Music", the settings close to "2 Players", then the question with "Stay" opens,
        // closes and opens again.
        foreach (string next in new[] { "Music", "2 Players", "Stay", "2 Players", "Stay" })
        {
            game.Press(PhysicalKey.Escape);
            game.Pass(.4);
            Assert.True(game.CanTap(next), next);
        }

        Assert.False(Desktop.current.hasQuit);
        game.Tap("Quit");
        Assert.True(Desktop.current.hasQuit);
    }

    [AvaloniaFact]
    public void Help_without_an_address_says_that_none_is_set()
    {
        using var game = Testgame.AtHome();
        game.TapEach("Settings", "Help");
        Assert.True(game.Sees("No address has been set for this."));
    }
}
