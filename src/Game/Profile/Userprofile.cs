/*
 * Shows a player's page in two stages: fill puts name and picture there from the Person, and the
 * facts follow once record is no longer null, with a loader in their place until then. Both open
 * methods lead through open, which raises the panel and hands the person to show; hide is the way
 * out and closes the editors too. build wires the keys once for the view, so the handlers look up
 * the person at the moment of the tap. What tells the own page from another's is decided anew at
 * each fill.
 */
using Avalonia.Controls;

namespace Game;

/// <summary>For a scene that talks about profiles with another server than the game's.</summary>
/// <param name="ask">Anybody's profile by id; null if it doesn't come.</param>
/// <param name="update">Sends the body of an "updateProfile".</param>
public sealed record Profileline(Func<string, Task<Payload?>> ask, Func<string, Outgoing> update);

/// <summary>The profile page. It shows the own player, who can edit there, or anybody else, who can be reported.</summary>
public sealed class Userprofile : Profileviewer
{
    /// <summary>What a server may call the country of a player who has never chosen one.</summary>
    const int unsetFlagIndex = -3;

    public static Userprofile panel { get; private set; } = null!;

    readonly PanelAnimManager<ProfileView> openProfile;
    Profileeditors editors = null!;
    /// <summary>
    /// Set by edit and read by hide, which raises the pause signal just for a visit that went into
    /// an editor and then clears it for the next one.
    /// </summary>
    bool userEnteredInEditSection;

    Userprofile() => openProfile = new(this, Level.Room, build) { onDismiss = close };

    /// <summary>Null: the main connection.</summary>
    public Profileline? line { get; set; }

    ProfileView view => openProfile.view;

    internal static void create() => panel = GameLoop.Add(new Userprofile());

    /// <summary>
    /// Also the way back from the shop, where it is passed as comeBack.
    /// </summary>
    public void openUserProfile()
    {
        if (Scenemanager.inLobby)
            connection.CallFireBase("Profile_click_lobby_screen");
        open(Person.own());
    }

    public void open(Person wanted)
    {
        // Back to the top, or a page scrolled down for one player could open halfway down for the
        // next.
        view.profileContent.ScrollToHome();
        openProfile.open();
        show(wanted, isListRow: true);
    }

    protected override void Created()
    {
        base.Created();
        Signals.profileWanted.Listen(this, open);
        editors = GameLoop.Add(new Profileeditors());
        // The condition is passed as a function, so it is judged when asked and not once at
        // creation.
        Popups.holdWhile(this, () => openProfile.isOpen);
    }

    protected override void fill(Person shown)
    {
        bool isOwn = shown.isOwn;
        view.room.Title = Words.of(isOwn ? "My profile" : "Profile");
        view.playerName.Text = shown.name;
        view.userprofilePic.showPlayer(shown.id, shown.picture, shown.isVip);
        view.id.Text = ownIdLine;
        // The name must be in view.playerName by now, because showKeys reads it from there for the
        // spoken name.
        showKeys(isOwn);
        showOffers(isOwn);
        view.loader.IsVisible = record is null;
        // The diamonds are not in this list: showKeys shows them by ownership alone, with or
        // without a record.
        foreach (var part in new Control[] { view.facts, view.levelbar, view.bioKey, view.genderKey, view.flagKey, view.coins })
            part.IsVisible = record is not null;
        // Must come after the loop, which has just shown the flag key: showRecord hides it again
        // for another player whose country has no name.
        if (record is not null)
            showRecord(record, isOwn);
    }

    protected override void hide()
    {
        openProfile.close();
        editors.closeAll();
        if (userEnteredInEditSection)
            Signals.naturalPause.Raise(("unusual", "closing_profile"));
        userEnteredInEditSection = false;
    }

    void showKeys(bool isOwn)
    {
        view.reportKey.IsVisible = !isOwn;
        foreach (var part in new Control[] { view.profilepicEditButton, view.namePencil, view.bioPencil, view.idKey, view.diamonds })
            part.IsVisible = isOwn;
        // For another player these keys stay as plain displays. Both settings are needed: the
        // first keeps the pointer off, the second the keyboard.
        foreach (var key in new[] { view.nameKey, view.bioKey, view.genderKey, view.flagKey })
        {
            key.IsHitTestVisible = isOwn;
            key.Focusable = isOwn;
        }

        view.nameKey.sayName(isOwn ? "Change name: {0}" : "{0}", view.playerName.Text);
    }

    /// <summary>
    /// While the rankings are open, a member sees the referral and anybody else the VIP block; with
    /// the rankings closed, someone without membership sees both.
    /// </summary>
    void showOffers(bool isOwn)
    {
        view.offers.IsVisible = isOwn && Scenemanager.inLobby;
        view.vipBlock.IsVisible = !state.users.hasMembership;

        // Over the rankings one of the two is enough.
        view.profileRefferal.IsVisible = state.users.hasMembership || !RankingManager.rankingsOpen();
        // Without a login yet, the block needs the setting that allows it; a checkforupdates that
        // is still null counts as not allowed.
        view.signInBlock.IsVisible = connection.isSocialLogin || Checkforupdates.checkforupdates is { facebookLoginEnabled: true };
        view.signInTitle.Text = Words.of(connection.isSocialLogin ? "You are signed in" : "Keep your progress");
        view.loginWithFacebookInProfile.IsVisible = !connection.isSocialLogin;
        view.copySignInKey.IsVisible = connection.isSocialLogin;
    }

    void showRecord(Users users, bool isOwn)
    {
        // The own flag comes from state, not from the record. At -3 the picture is that of
        // usualFlagIndex and the name "KSA"; another player's countryId is looked up as it is.
        bool isUnset = isOwn && state.myFlagIndex == unsetFlagIndex;
        int country = isUnset ? Multiplayersettings.usualFlagIndex : isOwn ? state.myFlagIndex : users.countryId;
        string countryName = Words.of(isUnset ? "KSA" : Flags.GetCountryNameByIndex(country));
        // The own key stays even when the country has no name, since it is the way to the flag
        // picker.
        view.flagKey.IsVisible = isOwn || countryName != "";
        view.flagKey.Picture = Flags.getCountryFlag(country) ?? Art.Picture("globe");
        view.flagKey.Content = countryName;
        view.flagKey.sayName(isOwn ? "Change flag: {0}" : "{0}", countryName);
        view.genderKey.Icon = Genders.iconOf(users.geneder);
        view.genderKey.Content = Genders.wordOf(users.geneder);
        view.genderKey.sayName(isOwn ? "Change gender: {0}" : "{0}", view.genderKey.Content);
        view.bioText.Text = users.bio == "" ? Words.of("Bio is left empty.") : users.bio;
        view.bioKey.sayName(isOwn ? "Change bio: {0}" : "{0}", view.bioText.Text);
        // Own amounts are taken from the purse, so that the page agrees with what the purse shows
        // at the moment, even if the record holds another figure.
        view.coins.Text = Matchmaking.getBetAmuntInKM(isOwn ? purse.shown(Rewarditem.coins) : users.coins);
        view.diamonds.Text = Matchmaking.getBetAmuntInKM(isOwn ? purse.shown(Rewarditem.diamonds) : users.diamonds);
        view.levelbar.determinUserLevlonProfile(users);
        // An own highest league that is empty is left out, while for others the current league
        // steps in. The win rate differs likewise: the own one is read from the record, that of
        // others is worked out from their games.
        view.honours.show(users, isOwn ? users.heighestLeagueID : Honours.highestOrCurrent(users));
        view.statistics.show(users, isOwn ? users.winRate : StatsView.shareOfWins(users));
        view.badgeContent.show(users.badges);
    }

    /// <summary>By keyboard only the keys can be reached.</summary>
    string? spokenRecord() => record is not { } users ? null : string.Join(
        ". ",
        Words.of("Level {0}", users.number),
        $"{Words.of("Coins")}: {view.coins.Text}",
        $"{Words.of("Gems")}: {view.diamonds.Text}",
        $"{Words.of("Games played")}: {users.gamePlayed}",
        $"{Words.of("Games won")}: {users.gameWon}");

    ProfileView build()
    {
        var page = new ProfileView();
        // The function is passed, not its result, so the words are put together from the record
        // and the texts that showRecord has written by then; null while there is no record.
        page.Explain(spokenRecord);
        page.reportKey.onTap(() => Reportsection.panel.openReportPanel(person!.id));
        page.idKey.onTap(CopyUserName);
        page.nameKey.onTap(() => edit(editors.openNameChangePanel));
        page.genderKey.onTap(() => edit(editors.openGenderClick));
        page.flagKey.onTap(() => edit(editors.openFlagPicker));
        page.profilepicEditButton.onTap(() => edit(IG_MediaService.instance.changeImageButton));
        page.bioKey.onTap(editors.onBioClick);
        page.loginWithFacebookInProfile.onTap(() => Main.main_!.loginWithFacebook(Signinplace.profile));
        page.copySignInKey.onTap(() => Main.main_!.copySignInKey());
        page.inviteKey.onTap(() => Signals.invitationWanted.Raise("profile_section_invite_earn"));
        page.becomeVipButton.onTap(openTryVIPForFree);
        return page;
    }

    void edit(Action openEditor)
    {
        userEnteredInEditSection = true;
        openEditor();
    }

    /// <summary>
    /// Closes the profile before the shop opens, and has the shop lead back to the own profile.
    /// </summary>
    void openTryVIPForFree()
    {
        close();
        Shopdoor.open(Shopsection.vip, comeBack: openUserProfile);
    }
}
