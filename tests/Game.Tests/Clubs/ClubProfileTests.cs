/*
 * Plays the game against a simulated club server and checks the pages for a club's profile, the
 * player's own profile and the rankings. A test brings a Testgame to a page, taps keys by their
 * captions, and then compares the screen (Sees, CanTap) with what the server holds (Account,
 * Clubs) and with the messages logged by World.Wire. Faults such as Drop or Delay have to be set
 * on the wire before the tap whose message they should hit. Editing opens the profile of the
 * player's own club, Own reads that club on the server, and Save is the step the editor tests
 * repeat.
 */
namespace Game.Tests;

[Trait("Server", "any")]
public class ClubProfileTests
{
    /// <summary>
    /// These captions are checked for absence, so renaming one in the game alone would let that
    /// check pass unnoticed. The owner's test below taps the same four and would fail then.
    /// </summary>
    static readonly string[] OwnersKeys = ["Change club name", "Change club picture", "Change announcement", "Change languages"];

    [AvaloniaFact]
    public void Only_the_owner_has_the_keys_to_edit_whatever_the_server_says_of_owners()
    {
        using var game = new Testgame().EnterClub();
        // The claim of ownership reaches a mere visitor before the panel opens, so the panel must
        // not take its keys from this message.
        game.World.Wire.Send("clubOwner", line: LineKind.Club);
        game.DoInClubs(Clubprofile.instance.openClubProfilePanel);
        Assert.All(OwnersKeys.Append("Egypt"), key => Assert.False(game.CanTap(key)));
        // Proves that the visitor's profile is really open; on a blank panel the absence of the
        // owner's keys would mean nothing.
        Assert.True(game.CanTap("Follow") && game.CanTap("Join for 10"));

        game.TapInClubs("Members");
        var club = game.ClubNamed("Tea and Sixes");
        Assert.True(game.CanTap("Omar") && game.Sees($"{game.Clubs.Ties.MembersOf(club).Count}/{game.Clubs.CapacityOf(club)}"));
    }

    [AvaloniaFact]
    public void The_owner_changes_name_announcement_languages_flag_and_picture()
    {
        using var game = Editing().TapInClubs("Change club name");
        // The empty name and the player's own name are refused without an updateClub; the single
        // message asserted below belongs to the third try.
        Save(game, "Club name", "", "Please enter club name");
        Save(game, "Club name", game.Account.Name, "Try different name");
        Save(game, "Club name", "Lucky Sixes", "Club name Updated!");
        // A name change also carries the fields that were not edited, as -1, empty text and an
        // empty list. The server must read these as "leave as it is"; the new name is looked for
        // again after the later edits for the same reason.
        Assert.Equal(
            $$"""{"clubId":"{{Own(game).Id}}","name":"Lucky Sixes","countryId":-1,"description":"","language":[]}""",
            Assert.Single(game.World.Wire.Received("updateClub")).Json);

        game.TapInClubs("Change announcement");
        Save(game, "Announcement", "", "Please enter some text");
        Save(game, "Announcement", new('a', 48), "Annoucement Updated!");

        // Five languages are one too many. The second tap on Tamil below takes it out again, and
        // the remaining four are stored in an order other than that of the taps.
        game.TapInClubs("Change languages", "Sindhi", "Urdu", "Tamil", "French", "English", "Save");
        Assert.True(game.Sees("Your can only select 4 laungages"));
        game.TapInClubs("Tamil", "Save", "Global", "Egypt", "Confirm", "Change club picture", "Avatar 2", "Upload Free");
        Assert.Equal(["English", "Urdu", "French", "Sindhi"], Own(game).Languages);
        Assert.True(game.Sees("Club picture Updated!") && game.CanTap("Egypt") && game.Sees("Lucky Sixes"));
        Assert.EndsWith(".txt", Own(game).Picture);
        // The picture went to the club alone; the player's own must not change with it.
        Assert.Equal("", game.Account.Picture);

        // Outside the room the announcement is shortened: of its 48 letters 47 are shown, followed
        // by three dots.
        game.DoInClubs(Clubchatmanager.instance.onClubChatExist);
        Assert.True(game.Sees(new string('a', 47) + "..."));
    }

    [AvaloniaFact]
    public void An_announcement_that_was_typed_for_a_club_that_is_gone_is_not_in_the_next_ones_field()
    {
        using var game = Editing().TapInClubs("Change announcement");
        game.Type("Announcement", "Farewell party tonight");
        // Escape leaves the editor without saving, so the typed text exists only in the field when
        // the club is deleted and a new one is founded.
        game.Press(Avalonia.Input.PhysicalKey.Escape);
        game.DoInClubs(Clubchatmanager.instance.onClubChatExist).TapInClubs("Delete my club", "Delete", "Create your club", "Enter");

        game.TapInClubs("Club profile", "Change announcement");

        Assert.Equal(Own(game).Announcement, game.Find<CodeentryView>().codeField.Text);
    }

    [AvaloniaFact]
    public void A_refused_or_lost_change_says_why_and_leaves_its_panel_open_with_the_text()
    {
        using var game = Editing().TapInClubs("Change club name");
        Save(game, "Club name", "sexy club", "Bad Words are not allowed");
        // Nothing reopens the editor after this key, so the next Save can type only if the refusal
        // left it open.
        game.Press(Avalonia.Input.PhysicalKey.Escape);
        game.Pass(.5);
        game.World.Wire.Drop("updateClub", times: 1);
        Save(game, "Club name", "Lucky Sixes", "The club server did not answer. Please try again.");
        // No text is typed again: the name from the lost try must still be in the field, and only
        // one updateClub was dropped.
        game.TapInClubs("Save");
        Assert.Equal("Lucky Sixes", Own(game).Name);
    }

    [AvaloniaFact]
    public void Profiles_come_and_are_edited_by_the_club_line_and_anothers_never_becomes_the_own()
    {
        using var game = new Testgame().GoToClubs();
        var omar = game.World.Server.Residents.All.First(resident => resident.Name == "Omar");
        long coins = State.users.coins;
        // Clears the log, so that the check at the end judges only messages from here on, not
        // those of the way to the clubs.
        game.World.Wire.Forget();
        game.DoInClubs(() => Userprofile.panel.open(new(omar.Id, "", null)));
        Assert.True(game.Sees("Omar"));
        // Opening Omar's profile must not write his coins over the player's own.
        Assert.Equal(coins, State.users.coins);

        game.TapInClubs("Back", "My profile", "Change name");
        game.Type("Your name", "Sixer");
        game.TapInClubs("Save");
        Assert.Equal(("Sixer", "Sixer"), (State.users.username, game.Account.Name));
        Assert.All(game.World.Wire.Delivered, message => Assert.True(message.Line == LineKind.Club || !message.Name.Contains("Profile")));
    }

    [AvaloniaTheory]
    [InlineData(false, "7 days", "Top contributors")]
    [InlineData(true, "Last week", "Weekly gift stars")]
    public void A_ranking_asks_once_for_both_periods_and_shows_the_own_place(bool isStars, string secondPeriod, string title)
    {
        using var game = new Testgame().EnterClub();
        var club = game.ClubNamed("Tea and Sixes");
        Action open = isStars ? Weeklygiftstars.instance.openWeeklyGiftStarsPanel : Clubtopspenderslist.instance.openTopContributerPanel;
        game.DoInClubs(open);
        Assert.True(game.Sees(title) && game.Sees("My place: +"));

        // Noted on the server while the panel has already been read once, so the place can appear
        // only after the panel is opened again. The 900,000 coins are shown as 90K, a tenth.
        game.Clubs.Giving.Note(club, game.Account, Server.Reward.Coins(900_000));
        game.TapInClubs("Back").DoInClubs(open);
        Assert.True(game.Sees("My place: 1, 90K"));
        game.TapInClubs(secondPeriod);
        // A gift of today counts within the last 7 days but not in last week, so only the
        // contributors' second tab repeats the place.
        Assert.Equal(!isStars, game.Sees("My place: 1, 90K"));
        // One request for each of the two openings; the change of tab adds none.
        Assert.Equal(2, game.World.Wire.Received(isStars ? "sendClubGiftsRank" : "sendClubRating").Count);
    }

    [AvaloniaFact]
    public void The_prize_of_the_weeks_star_is_in_the_purse_at_once()
    {
        using var game = Testgame.AtHome();
        long gems = State.users.diamonds;
        game.Clubs.Giving.Note(game.ClubNamed("Tea and Sixes"), game.Account, Server.Reward.Coins(900_000));
        game.Act(() => game.World.Server.Calendar.Advance(TimeSpan.FromDays(7)));
        game.Pass(.5);
        // The purse must have grown, yet may not show more than the server's account holds.
        Assert.InRange(State.users.diamonds, gems + 1, game.Account.Diamonds);
    }

    [AvaloniaFact]
    public void A_ranking_without_an_answer_closes_and_an_empty_one_shows_zeros()
    {
        using var game = new Testgame().EnterOwnClub();
        game.World.Wire.Drop("sendClubRating", times: 1);
        game.DoInClubs(Clubtopspenderslist.instance.openTopContributerPanel);
        Assert.False(game.Sees("24 hours"));

        // Only the first request was dropped, so this opening is answered, with the empty ranking
        // of a new club.
        game.DoInClubs(Clubtopspenderslist.instance.openTopContributerPanel);
        Assert.True(game.Sees("My place: 0, 0") && game.Sees("....."));
    }

    [AvaloniaTheory]
    [InlineData("Club profile", "Members")]
    [InlineData("Club store", "Cards")]
    [InlineData("Top contributors", "7 days")]
    public void A_page_of_the_room_opens_on_its_first_tab_each_time(string page, string tab)
    {
        using var game = new Testgame().EnterClub().TapInClubs(page, tab, "Back", page);
        Assert.Equal(0, game.Find<Avalonia.Controls.Primitives.TabStrip>().SelectedIndex);
    }

    [AvaloniaFact]
    public void The_answer_to_an_earlier_name_leaves_the_editor_open_over_a_newer_one()
    {
        using var game = Editing().TapInClubs("Change club name");
        // The answer to the first name is held back for 3 s, so it arrives while the second name
        // stands unsaved in the reopened editor.
        game.World.Wire.Delay("clubUpdated", 3, times: 1);
        game.Type("Club name", "Lucky Sixes");
        game.TapEach("Save", "Close", "Change club name");
        game.Type("Club name", "Evening Tea");
        game.SettleClubs();
        Assert.Equal("Evening Tea", game.Find<Avalonia.Controls.TextBox>().Text);

        game.TapInClubs("Save");
        Assert.Equal("Evening Tea", Own(game).Name);
        Assert.False(game.CanTap("Save"));
    }

    [AvaloniaTheory]
    [InlineData("Change name", "Your name")]
    [InlineData("Change bio", "Enter your bio")]
    public void An_edit_of_the_own_profile_outlasts_the_clubs(string key, string field)
    {
        using var game = new Testgame().GoToClubs().TapInClubs("My profile", key);
        Clubsconnection.instance.fireEvent("fetchHotClubs");
        game.Type(field, "Layla");
        game.Tap("Save");
        // The clubs close straight after Save, so the edit must not depend on their staying open.
        game.Act(Clubnavigationbar.closeClubs);
        game.Pass(5);
        Assert.Equal("Layla", key == "Change name" ? game.Account.Name : game.Account.Bio);
        Assert.Equal("Layla", key == "Change name" ? Wallet.username : Wallet.bio);
    }

    [AvaloniaTheory]
    [InlineData(false)]
    [InlineData(true)]
    public void An_edit_of_the_own_profile_outlasts_a_dead_line(bool isPlain)
    {
        using var game = new Testgame { HasPlainServer = isPlain }.GoToClubs().TapInClubs("My profile", "Change name");
        game.Type("Your name", "Layla");
        game.World.Wire.IsBlackHole = true;
        game.TapInClubs("Save");
        game.Press(Avalonia.Input.PhysicalKey.Escape);
        // The wire is mended before it is cut, so that a new line can be opened and the name saved
        // into the void can still arrive within the 10 s.
        game.World.Wire.Mend();
        game.World.Wire.Cut();
        game.Pass(10);

        Assert.Equal(("Layla", "Layla"), (game.Account.Name, Wallet.username));
    }

    static Testgame Editing() => new Testgame().EnterOwnClub().DoInClubs(Clubprofile.instance.openClubProfilePanel);

    /// <summary>
    /// The account must own a club; without one the result is null in spite of the mark.
    /// </summary>
    static Server.Club Own(Testgame game) => game.Clubs.OwnedBy(game.Account)!;

    /// <summary>
    /// Needs an editor that is already open. The expected answer doubles as the failure message,
    /// which tells which of several saves went wrong.
    /// </summary>
    static void Save(Testgame game, string field, string text, string answer)
    {
        game.Type(field, text);
        game.TapInClubs("Save");
        Assert.True(game.Sees(answer), answer);
    }
}
