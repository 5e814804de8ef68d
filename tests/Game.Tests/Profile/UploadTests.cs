/*
 * Checks that a confirmed picture reaches the account or club it was chosen for, or that its
 * failure is told, while the player moves on, loses the line or logs out. An upload has two stages
 * that can be stretched separately: fetching the avatar, slowed by SlowDownAvatars, and waiting
 * for the server, disturbed through World.Wire. The scenarios confirm a picture, change the
 * surroundings in between and then compare the server's account or club with the client's State
 * and Wallet. The order matters, because a disturbance must fall into the intended stage.
 */
namespace Game.Tests;

/// <summary>A confirmed picture goes where it was meant to, whatever the player does meanwhile, and is paid once or not at all.</summary>
public class UploadTests
{
    const string NotAnswered = "The picture was not changed: the server has not answered";

    [AvaloniaFact]
    public void A_clubs_picture_stays_the_clubs_when_the_own_is_looked_at_while_the_avatar_is_fetched()
    {
        using var game = ChangingClubPicture();
        game.PickAvatar(2);
        // The avatar is fetched again after the confirmation. Three seconds of that leave time to
        // close the panel and open the own picture's before anything is sent.
        SlowDownAvatars(game, 3);
        game.TapEach("Upload Free", "Close");
        OpenOwnPicture(game);
        game.Pass(10);

        Assert.Equal("", game.Account.Picture);
        Assert.EndsWith(".txt", game.Clubs.OwnedBy(game.Account)!.Picture);
    }

    [AvaloniaFact]
    public void An_upload_that_was_taken_is_no_failure_when_the_other_panel_is_open_by_then()
    {
        using var game = new Testgame().EnterOwnClub();
        OpenOwnPicture(game);
        game.PickAvatar(2);
        // The server takes the picture at once, but its confirmation comes only after the panel
        // has been switched to the club's picture.
        game.World.Wire.Delay("profileUpdated", 8);
        game.TapEach("Upload Free", "Close", "Back");
        game.DoInClubs(Clubprofile.instance.openClubProfilePanel).Tap("Change club picture");

        // Looks every second for half a minute, as a false message might show only briefly.
        for (int second = 0; second < 30; second++, game.Pass(1))
            Assert.False(game.Sees(NotAnswered));
        Assert.NotEqual("", game.Account.Picture);
    }

    [AvaloniaFact]
    public void What_could_not_leave_the_clubs_is_never_charged_later()
    {
        using var game = new Testgame().EnterOwnClub();
        OpenOwnPicture(game);
        game.PickAvatar(1);
        // Uses up the free upload, so that the next picture has a price that could be charged
        // wrongly.
        game.TapInClubs("Upload Free", "Change picture");
        game.PickAvatar(2);
        var (gems, picture) = (game.Account.Diamonds, game.Account.Picture);

        // Only the clubs' line fails. An upload begun inside the clubs must not wait for it and go
        // out after the player was told of a failure.
        game.World.Wire.TakeDown(LineKind.Club);
        game.Tap("Upload for 10");
        game.PassUntil(() => game.Sees(NotAnswered));
        game.World.Wire.Mend();
        // A full minute with the line mended gives a forgotten request time to show itself in the
        // gems or the picture.
        game.Pass(60);

        Assert.Equal((gems, picture), (game.Account.Diamonds, game.Account.Picture));
        Assert.Equal(gems, Wallet.diamonds);
    }

    [AvaloniaTheory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_failure_is_told_when_the_line_is_back_and_the_player_looks_again(bool isPanelOpen)
    {
        using var game = Testgame.AtHome();
        OpenOwnPicture(game);
        game.PickAvatar(2);
        game.World.Wire.TakeDown(LineKind.Main);
        game.Tap("Upload Free");
        if (!isPanelOpen)
            game.Act(IG_MediaService.instance.closeChangeImageAndvatarsPanel);
        game.Pass(60);
        // While the line is down the outcome is still open, so nothing may be said yet.
        Assert.False(game.Sees(NotAnswered));

        game.World.Wire.Mend();
        game.PassUntil(() => game.Sees(NotAnswered));
        // If the panel was left open its key must work again; if it was closed, the failure must
        // not reopen it.
        Assert.Equal((isPanelOpen, ""), (game.CanTap("Upload Free"), game.Account.Picture));
    }

    /// <summary>
    /// The seconds place the move in one of the two stages: with 0 the avatar is there at once and
    /// the upload itself is interrupted, with 3 the player leaves while the avatar is still being
    /// fetched.
    /// </summary>
    [AvaloniaTheory]
    [InlineData("clubs", "the lobby", 0)]
    [InlineData("clubs", "the lobby", 3)]
    [InlineData("lobby", "the clubs", 3)]
    [InlineData("lobby", "a game", 3)]
    [InlineData("clubs", "a maintenance", 0)]
    [InlineData("clubs", "a maintenance", 3)]
    [InlineData("lobby", "a maintenance", 3)]
    [InlineData("lobby", "a cut line", 3)]
    [InlineData("clubs", "a cut line", 0)]
    [InlineData("clubs", "a silent server", 0)]
    [InlineData("lobby", "a silent server", 0)]
    public void Wherever_the_player_goes_meanwhile_the_picture_arrives_or_its_failure_is_told(string from, string to, double secondsToFetch)
    {
        using var game = Testgame.AtHome();
        if (from == "clubs")
            game.EnterClub();
        OpenOwnPicture(game);
        game.PickAvatar(2);
        SlowDownAvatars(game, secondsToFetch);
        game.Tap("Upload Free");
        game.Act(() => GoTo(game, to));

        bool wasTold = false;
        for (int second = 0; second < 90; second++, game.Pass(1))
        {
            // Remembers the message once seen, because it may be gone again before the 90 seconds
            // are over.
            wasTold |= game.Sees(NotAnswered);
            // Half a minute in, maintenance and silence are ended. For the other destinations
            // these calls change nothing that matters.
            if (second != 30)
                continue;
            game.World.Server.Commands.EndMaintenance();
            game.Act(() => game.World.Server.Main.IsSilent = game.World.Server.Club.IsSilent = false);
        }

        // Exactly one of the two must hold: the picture is with the server, or the player was told
        // that it is not.
        Assert.Equal(wasTold, game.Account.Picture == "");
        Assert.Equal(game.Account.Diamonds, Wallet.diamonds);
        // Only the file names are compared, since the client holds a full address.
        Assert.Equal(Path.GetFileName(game.Account.Picture), Path.GetFileName(State.userImageURLTxt));
    }

    [AvaloniaTheory]
    [InlineData("nothing", true)]
    [InlineData("profileUpdated", true)]
    [InlineData("updateProfile", false)]
    public void A_server_that_names_no_uploads_and_keeps_the_address_is_understood_too(string lostEvent, bool isTaken)
    {
        using var game = new Testgame();
        // Takes away both signs of success: the support for upload ids and a new address for each
        // picture. It has to happen before GoHome, when the first profile arrives.
        foreach (string told in (string[])["profileSent", "profileUpdated"])
        {
            game.World.Wire.Edit(told, profile =>
            {
                profile.Remove("takesUploadIds");
                profile["image"] = $"{game.World.Address}pictures/{game.Account.Id}.kept.txt";
            });
        }

        game.GoHome();
        for (int avatar = 1; avatar <= 2; avatar++)
        {
            OpenOwnPicture(game);
            game.PickAvatar(avatar);
            game.World.Wire.Drop(lostEvent, times: 1);
            // The second avatar costs 10 if the first was taken, and is still free if the first
            // was lost.
            game.Tap(game.CanTap("Upload Free") ? "Upload Free" : "Upload for 10");
            // PassUntil returns the seconds that went by. An undisturbed upload must be settled
            // within 1, one with a lost event within 17.
            Assert.InRange(game.PassUntil(() => !State.ownPicture.isUploading), 0, lostEvent == "nothing" ? 1 : 17);
            game.Pass(.5);

            Assert.Equal((isTaken, !isTaken), (game.CanTap("Change picture"), game.Sees(NotAnswered)));
            Assert.Equal(game.Account.Diamonds, Wallet.diamonds);
            if (!isTaken)
                game.TapEach("Close");
        }
    }

    [AvaloniaFact]
    public void Another_player_never_gets_the_picture_that_was_on_its_way_at_the_logout()
    {
        using var game = Testgame.Launched().SignInAsNew("Layla");
        var first = game.Account;
        OpenOwnPicture(game);
        game.PickAvatar(2);
        SlowDownAvatars(game, 3);
        game.TapEach("Upload Free", "Close", "Back");
        string before = first.Picture;
        // The avatar is still being fetched at this point, so the upload has an owner but has not
        // been sent.
        game.LogOut();
        // Twenty seconds are well beyond the fetch of 3, enough for a leftover upload to land on
        // the new account.
        game.SignInAsNew("Omar", Testgame.Apple).Pass(20);

        Assert.NotEqual(first, game.Account);
        Assert.Equal((before, ""), (first.Picture, game.Account.Picture));
    }

    [AvaloniaFact]
    public void A_picture_costs_what_the_key_says_and_the_purse_is_right_also_when_gems_went_elsewhere()
    {
        using var game = Testgame.AtHome();
        OpenOwnPicture(game);
        game.PickAvatar(1);
        game.TapEach("Upload Free", "Change picture");
        game.PickAvatar(2);
        int gems = game.Account.Diamonds;
        // Ends the countdown in the client only, so the key offers a free upload that the server
        // has not agreed to.
        State.imageUpdatePendingTime = default;
        game.Pass(.1);

        game.TapEach("Upload Free", "Close");
        // The key said free, so no gems may be taken. A picture with a price has to be confirmed
        // by a separate tap on the key that names it.
        Assert.Equal((gems, gems), (game.Account.Diamonds, Wallet.diamonds));
        // Sets the gems on the server to 15, so after paying 10 both sides must show 5.
        game.World.Set(game.Account, Server.Reward.Diamonds(15));
        game.TapEach("Upload for 10");
        Assert.Equal((5, 5), (game.Account.Diamonds, Wallet.diamonds));
    }

    [AvaloniaFact]
    public void The_picture_of_a_club_that_is_deleted_meanwhile_is_refused_and_changes_no_other()
    {
        using var game = ChangingClubPicture();
        game.PickAvatar(2);
        SlowDownAvatars(game, 4);
        game.Tap("Upload Free");
        // The club is deleted within the 4 seconds of the fetch, so its picture is ready only when
        // there is no club to receive it.
        game.Act(() => Clubsconnection.instance.fireEvent("deleteClub", Deleteclub.own));
        game.PassUntil(() => game.CanTap("Create your club"));
        Assert.False(game.Sees("Change club picture"));
        game.Pass(10);
        game.TapEach("Close");
        // A new club of the same owner is the likeliest wrong receiver of the old picture.
        game.FoundClub().Pass(20);

        Assert.DoesNotContain(".txt", game.Clubs.OwnedBy(game.Account)!.Picture);
        Assert.Equal("", game.Account.Picture);
    }

    [AvaloniaFact]
    public void The_picture_of_the_sign_in_service_never_takes_the_place_of_one_that_is_on_its_way()
    {
        using var game = Testgame.Launched().SignInAsNew("Layla");
        game.World.Wire.DelayAnswer(new Uri(State.socialAccount!.dpUrl).AbsolutePath, 4);
        game.World.Wire.Delay("profileUpdated", 6);
        game.Account.Picture = "";
        // Sends the client a profile without a picture, which makes it fetch the one of the
        // sign-in service. That answer takes 4 seconds and would arrive during the avatar's
        // upload.
        game.Act(() => game.World.Server.Profiles.SendOwn(game.Account));
        game.Pass(.2);

        OpenOwnPicture(game);
        game.PickAvatar(2);
        game.Tap("Upload Free");
        // Outlasts both the fetch of 4 seconds and the confirmation after 6, so a second upload
        // would be seen by now.
        game.Pass(10);
        Assert.Equal("avatar", Assert.Single(game.World.Wire.Received("updateProfile"))["imageSource"].Text);
    }

    static Testgame ChangingClubPicture()
    {
        var game = new Testgame().EnterOwnClub().DoInClubs(Clubprofile.instance.openClubProfilePanel);
        game.Tap("Change club picture");
        return game;
    }

    static void OpenOwnPicture(Testgame game)
    {
        game.Act(Userprofile.panel.openUserProfile);
        // Inside the clubs the page needs this pause before its keys can be tapped.
        game.Pass(Testgame.ClubGap);
        game.TapEach("Change picture");
    }

    /// <summary>
    /// A place that matches no name falls through to the last branch and cuts the line, which is
    /// how "a cut line" gets there.
    /// </summary>
    static void GoTo(Testgame game, string place)
    {
        if (place == "the lobby")
            Clubnavigationbar.closeClubs();
        else if (place == "the clubs")
            Clubsfeature.openClubs("");
        else if (place == "a game")
            Scenemanager.load(Scene.board);
        else if (place == "a maintenance")
            game.World.Server.Commands.BeginMaintenance();
        else if (place == "a silent server")
            game.World.Server.Main.IsSilent = game.World.Server.Club.IsSilent = true;
        else
            game.World.Wire.Cut();
    }

    /// <summary>
    /// Delays the answer for each avatar in the client's list, by the path of its address, so call
    /// it once that list is filled.
    /// </summary>
    static void SlowDownAvatars(Testgame game, double seconds)
    {
        foreach (string avatar in State.avatarsURLs)
            game.World.Wire.DelayAnswer(new Uri(avatar).AbsolutePath, seconds);
    }
}
