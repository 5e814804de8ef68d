/*
 * Exercises the profile page, its editors and the report form against a server whose line can be
 * delayed, cut, reordered or made to drop events. Edits leave as updateProfile and come back as
 * profileUpdated; another player's page is filled by profileSent; reports leave as reportToAdmin.
 * Most scenarios open a page, disturb one of these events and then compare the screen, the
 * client's State and Wallet, and the messages that the server received. A fault must be set on the
 * wire before the tap that sends the message.
 */
using Avalonia.Controls;
using Avalonia.Input;
using Avalonia.VisualTree;

namespace Game.Tests;

[Trait("Server", "any")]
public sealed class ProfileTests
{
    /// <summary>
    /// The order of the checks shows where a name has several faults: three times "Chutiya!" is
    /// called too long, once is a bad word, and its exclamation mark is not mentioned. The numeric
    /// cases behave like an Int32 parse: " -12 " is a number, while 12345678901 exceeds 2147483647
    /// and "12-" has its sign behind, so both pass. "Sam\n" is there because a pattern that ends in
    /// $ would accept a final line break.
    /// </summary>
    [Theory]
    [InlineData("Sam_7 b-c", null)]
    [InlineData("12345678901", null)]
    [InlineData("12-", null)]
    [InlineData(" -12 ", "Use numbers with letters")]
    [InlineData("Sam!", "Special characters are not allowed")]
    [InlineData("Sam\n", "Special characters are not allowed")]
    [InlineData(" ", "Please enter your new name")]
    [InlineData("Chutiya!", "Bad Words are not allowed")]
    [InlineData("Chutiya! Chutiya! Chutiya!", "This text is too long")]
    [InlineData("ليلى", "No changes in name")]
    public void The_first_test_that_a_name_fails_is_the_one_that_is_told(string name, string? fault) =>
        Assert.Equal(fault, TypedText.FaultOfName(name, current: "ليلى"));

    [AvaloniaTheory]
    [InlineData("Change name", "Your name", "Sam")]
    [InlineData("Change bio", "Enter your bio", "Tea and sixes")]
    public void An_editor_whose_answer_is_lost_closes_over_the_profile_that_has_the_change(string key, string field, string text)
    {
        using var game = Testgame.AtHome();
        game.World.Wire.Drop("profileUpdated", times: 1);
        game.TapEach("My profile", key);
        game.Type(field, text);
        game.TapEach("Save");
        // The change has reached the server but its answer was dropped, so for now the editor has
        // to stay open.
        Assert.True(game.CanTap("Save"));

        game.PassUntil(() => !game.Sees("Save"), atMost: 10);
        Assert.True(game.Sees(text));
    }

    /// <summary>Each by the keys that lead to it, the one that sends it, and the event that never arrives.</summary>
    [AvaloniaTheory]
    [InlineData("updateProfile", "Save")]
    [InlineData("reportToAdmin", "Submit")]
    public void What_the_server_never_hears_is_said_to_have_failed_and_can_be_sent_again(string request, string key)
    {
        using var game = Testgame.AtHome();
        if (request == "updateProfile")
        {
            game.TapEach("My profile", "Change name");
            game.Type("Your name", "Sam");
            // Here the message vanishes on a line that stays up; in the other branch the line
            // itself breaks at the message. Both must end in the same sentence.
            game.World.Wire.Drop(request, Way.ToServer, times: 1);
        }
        else
        {
            var other = game.World.Server.Residents.All[0];
            game.Act(() => Userprofile.panel.open(new(other.Id, other.Name, null)));
            game.Pass(.5);
            game.TapEach("Report", "Fraud");
            game.World.Wire.CutAt(request, Way.ToServer);
        }

        game.TapEach(key);
        game.PassUntil(() => game.Sees("The server has not answered. Please try again."), atMost: 12);

        game.TapEach(key);
        game.PassUntil(() => !game.CanTap(key), atMost: 3);
        // The first attempt did not reach the server, so the one message counted here is the
        // second.
        Assert.Single(game.World.Wire.Received(request));
    }

    [AvaloniaFact]
    public void A_report_on_a_slow_line_is_not_called_unanswered_before_the_server_confirms_it()
    {
        using var game = Testgame.AtHome();
        var other = game.World.Server.Residents.All[0];
        game.Act(() => Userprofile.panel.open(new(other.Id, other.Name, null)));
        game.Pass(.5);
        // With null for the event's name the delay is not tied to one event. Its 14 seconds are
        // longer than the 12 within which a lost report is declared unanswered in the test above,
        // so the client has to tell slow from lost.
        game.World.Wire.Delay(null, 14, Way.ToClient);
        game.TapEach("Report", "Fraud", "Submit");

        // Waits for whichever sentence comes first; a premature failure would end the wait and
        // fail the next line.
        game.PassUntil(() => game.Sees("The server has not answered") || game.Sees("Reported Successfully"));
        Assert.True(game.Sees("Reported Successfully"));
    }

    [AvaloniaTheory]
    [InlineData(true)]
    [InlineData(false)]
    public void On_a_slow_line_each_report_goes_out_once_whomever_it_is_about(bool serverNamesPlayer)
    {
        using var game = Testgame.AtHome();
        game.World.Wire.Delay("reportedToAdmin", 8);
        // Without the userId the client cannot read from the answer which report is confirmed, and
        // must still keep the three apart.
        if (!serverNamesPlayer)
            game.World.Wire.Edit("reportedToAdmin", answer => answer.Remove("userId"));
        var others = game.World.Server.Residents.All.Take(3).ToList();
        foreach (var other in others)
        {
            game.Act(() => Userprofile.panel.open(new(other.Id, other.Name, null)));
            game.Pass(.5);
            game.TapEach("Report", "Fraud");
            // By the end of this wait the answers to the first two reports have arrived, while the
            // third form is open and unsent. They must neither close it nor count as its
            // confirmation.
            if (other == others[^1])
                game.Pass(8);
            // The doubled "Submit" checks that an impatient second tap sends nothing more.
            game.TapEach("Submit", "Submit", "Close", "Back");
        }

        game.Pass(10);
        Assert.Equal(others.Select(other => other.Id), game.World.Wire.Received("reportToAdmin").Select(report => report["userId"].Text));
        Assert.False(game.Sees("The server has not answered"));
    }

    [AvaloniaFact]
    public void Each_edit_changes_the_page_only_with_the_answer_and_closes_its_editor()
    {
        using var game = Testgame.AtHome();
        game.OpenOwnProfile();
        game.World.Wire.Delay("profileUpdated", 2, times: 1);
        game.TapEach("Change name");
        Assert.True(game.Find<Field>().IsFocused);
        game.Type("Your name", "Sam");
        game.Press(PhysicalKey.Enter);
        // One second into a delay of two, the editor must still be open; the name counts as
        // changed only when the answer is in.
        game.Pass(1);
        Assert.True(game.CanTap("Save"));
        game.Pass(2);

        game.TapEach("Change gender", "Save");
        Assert.True(game.Sees("No changes in gender"));
        game.TapEach("female", "Save", "Change bio");
        game.Type("Enter your bio", "Tea and sixes");
        game.TapEach("Save", "Change flag");
        // "Confirm" stays locked until a flag has been chosen.
        Assert.False(game.CanTap("Confirm"));
        game.TapEach("Egypt", "Confirm");

        // The server keeps gender and country as numbers: female is 2 and Egypt is 4.
        Assert.Equal(("Sam", 2, "Tea and sixes", 4), (game.Account.Name, game.Account.Gender, game.Account.Bio, game.Account.CountryId));
        Assert.All(
            ["Change name: Sam", "Change gender: female", "Change bio: Tea and sixes", "Change flag: Egypt"],
            name => Assert.True(game.CanTap(name), name));
        game.TapEach("Change bio", "Save");
        Assert.True(game.Sees("No change in bio"));
    }

    [AvaloniaTheory]
    [InlineData("jordan", "Jordan")]
    [InlineData("y", "Egypt")]
    [InlineData("nowhere", null)]
    public void Enter_saves_the_flag_that_is_seen_and_never_one_that_a_search_has_hidden(string search, string? saved)
    {
        using var game = Testgame.AtHome();
        game.OpenOwnProfile();
        int before = game.Account.CountryId;
        // Egypt is chosen before the search. "jordan" hides it and leaves Jordan to be saved, "y"
        // keeps it in view and so keeps the choice, and "nowhere" leaves nothing, so the old
        // country remains.
        game.TapEach("Change flag", "Egypt");
        game.Type("Find a country", search);
        Assert.Equal(saved is not null, game.Sees(saved ?? "Egypt"));
        game.Press(PhysicalKey.Enter);
        game.Pass(1);

        Assert.Equal(saved ?? Flags.GetCountryNameByIndex(before), Flags.GetCountryNameByIndex(game.Account.CountryId));
    }

    [AvaloniaFact]
    public void A_waiting_edit_is_replaced_by_one_of_the_same_field_only()
    {
        using var game = Line.Quiet();
        game.World.Wire.IsOffline = true;
        // Gives the client time to notice that it is offline, so that the edits below wait instead
        // of going out.
        game.Pass(.5);
        Profileedit.send("name", """{"name":"First"}""");
        Profileedit.send("countryId", """{"countryId":4}""");
        // Takes the place of "First", which is still waiting, but leaves the countryId edit alone.
        // Two messages therefore arrive, not three.
        Profileedit.send("name", """{"name":"Second"}""");

        game.World.Wire.IsOffline = false;
        game.PassUntil(() => Wallet.username == "Second");

        Assert.Equal(2, game.World.Wire.Received("updateProfile").Count);
        Assert.Equal(4, State.myFlagIndex);
    }

    [AvaloniaTheory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_profile_that_is_opened_as_the_line_breaks_or_is_slow_comes_all_the_same(bool breaks)
    {
        using var game = Testgame.AtHome();
        if (breaks)
            game.World.Wire.CutAt("profileSent");
        else
            game.World.Wire.Delay("profileSent", 14, times: 1);
        var other = game.World.Server.Residents.All[0];
        game.Act(() => Userprofile.panel.open(new(other.Id, other.Name, null)));

        // Both outcomes end the wait, so an error message is caught as soon as it shows. The limit
        // of 16 seconds leaves room for the delay of 14.
        game.PassUntil(() => game.Sees("This profile could not be loaded") || game.Sees($"{other.Stats.GamesPlayed}"), atMost: 16);
        Assert.False(game.Sees("This profile could not be loaded"));
    }

    [AvaloniaFact]
    public void A_late_answer_never_lands_on_the_player_who_is_shown_by_then_nor_on_the_own()
    {
        using var game = Line.Quiet();
        var first = game.World.Server.Residents.All[0];
        var second = game.World.Server.Residents.All[1];
        // Swaps the two answers, so the first player's profile arrives last, when the second
        // player's page is open.
        game.World.Wire.Reorder("profileSent", 2, times: 1);
        // The name "?" is a dummy; the real one on the page can only have come from the server's
        // answer.
        Userprofile.panel.open(new(first.Id, "?", null));
        game.Pass(.2);
        Userprofile.panel.open(new(second.Id, "?", null));
        game.Pass(3);

        var page = game.Find<ProfileView>();
        Assert.Equal((second.Name, $"{second.Stats.GamesPlayed}"), (page.playerName.Text, page.statistics.gamePlayed.Text));
        // An answer about somebody else must not overwrite the player's own coins and name.
        Assert.Equal((game.Account.Coins, game.Account.Name), (Wallet.coins, Wallet.username));
        Assert.False(game.Sees("Change") || game.Sees("Copy my ID"));
        Assert.All(page.badgeContent.GetVisualDescendants().OfType<Image>(), badge => Assert.NotNull(badge.Source));
        game.TapEach("Report", "Fraud", "Submit");
        Assert.Equal(second.Id, Assert.Single(game.World.Wire.Received("reportToAdmin"))["userId"].Text);
    }

    [AvaloniaFact]
    public void A_profile_that_was_seen_before_shows_the_new_name_and_picture_of_its_player()
    {
        using var game = Line.Quiet();
        var other = game.World.Join();
        // Keeps the old name and no picture. Opening the page with this same object again shows
        // whether the client asks the server afresh or trusts what it knew.
        var known = new Person(other.Id, other.Account.Name, null);
        Userprofile.panel.open(known);
        game.Pass(.5);
        game.TapEach("Back");
        other.Emit("updateProfile", """{"name":"Sam"}""");
        other.Emit("updateProfile", $$"""{"image":"{{Convert.ToBase64String(TestPictures.TwoColours(40, 40))}}"}""");
        game.Pass(.2);

        Userprofile.panel.open(known);
        game.Pass(.5);

        Assert.Equal("Sam", game.Find<ProfileView>().playerName.Text);
        Assert.NotNull(game.Find<ProfileView>().userprofilePic.Picture);
    }

    [AvaloniaFact]
    public void A_profile_that_never_comes_says_so_and_gives_the_page_back()
    {
        using var game = Line.Quiet();
        // No count is given, so asking again does not help either and the page has to give up.
        game.World.Wire.Drop("profileSent");
        Userprofile.panel.open(new(game.World.Server.Residents.All[0].Id, "Layla", null));

        game.PassUntil(() => game.Sees("This profile could not be loaded"));

        game.ExpectUsableHome();
    }

    [AvaloniaFact]
    public void A_report_needs_a_reason_of_this_opening_and_a_sound_text()
    {
        using var game = Line.Quiet();
        Userprofile.panel.open(new(game.World.Server.Residents.All[0].Id, "Layla", null));
        game.Pass(.5);
        // "Violence" was chosen before the form was closed. The reopened form must have forgotten
        // it, so "Submit" asks for a reason.
        game.TapEach("Report", "Violence", "Close", "Report", "Submit");
        Assert.True(game.Sees("Please choose a reason"));
        // This reason needs a text of its own, and each try below fails a different check until
        // the last one is accepted.
        game.TapEach("others");
        (string Text, string Answer)[] tries =
        [
            (" ", "Please enter your reason for report"), ("cheater", "Report Description is to short"),
            ("what a cheat!!", "Special characters are not allowed"), ("1234567890", "Use numbers with letters"),
            ("always rolls sixes", "Reported Successfully"),
        ];
        foreach (var (text, answer) in tries)
        {
            game.Type("What happened?", text);
            game.TapEach("Submit");
            Assert.True(game.Sees(answer), answer);
        }

        // The four refused texts were stopped in the client; only the sound one was sent, with 0
        // as the number of this reason.
        var report = Assert.Single(game.World.Wire.Received("reportToAdmin"));
        Assert.Equal(("always rolls sixes", 0), (report["message"].Text, report["messageId"].Int));
        Assert.False(game.Sees("Submit"));
    }

    /// <summary>
    /// Membership matters only over the rankings: from the home page a player who is no member sees
    /// the invitation too.
    /// </summary>
    [AvaloniaTheory]
    [InlineData("Home", false, true)]
    [InlineData("Rankings", false, false)]
    [InlineData("Rankings", true, true)]
    public void Over_the_rankings_the_own_profile_invites_friends_only_for_a_member(string page, bool isMember, bool invites)
    {
        using var game = Testgame.AtHome();
        if (isMember)
            game.AsMember();
        game.TapEach(page);

        game.Act(Userprofile.panel.openUserProfile);
        game.Pass(.5);

        Assert.Equal(invites, game.Sees("Invite a friend"));
    }

    [AvaloniaFact]
    public void Only_closing_after_an_edit_is_a_pause_for_an_ad()
    {
        using var game = Line.Quiet();
        int pauses = 0;
        Signals.naturalPause.Listen(State, _ => pauses++);

        game.OpenOwnProfile();
        // This visit opens an editor and closes it without saving; the next one opens none.
        // Together they may raise the signal just once.
        game.TapEach("Change name", "Close", "Back");
        game.OpenOwnProfile();
        game.TapEach("Back");

        Assert.Equal(1, pauses);
    }
}
