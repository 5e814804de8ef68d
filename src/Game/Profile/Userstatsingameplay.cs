/*
 * Fills a small card from a Person at once and from the record when there is one, keeping its
 * layout steady in between. open resets the optional keys, raises the panel and calls show; fill
 * draws, and hide stops the timer and closes. A tap on the buddy key is passed on through
 * buddyWanted, so the card itself needs to know nothing of what is done with it.
 */
namespace Game;

/// <summary>The small card about a player that opens over a board or a conversation.</summary>
public sealed class Userstatsingameplay : Profileviewer
{
    const double reportMenuSeconds = 4;

    public static Userstatsingameplay card { get; private set; } = null!;

    readonly PanelAnimManager<ProfilecardView> panel;
    Routine? reportMenu;

    Userstatsingameplay() => panel = new(this, Level.Tray, build) { onDismiss = close };

    /// <summary>The key that only a board shows was tapped for this player.</summary>
    public event Action<string>? buddyWanted;

    public ProfilecardView view => panel.view;

    internal static void create() => card = GameLoop.Add(new Userstatsingameplay());

    /// <summary>Whoever opens it shows the keys to report and to ask for a buddy, if they apply.</summary>
    public void open(Person wanted, bool isListRow = false)
    {
        // Keys shown for the last player must not carry over to this one. A caller therefore has
        // to show its keys after open has returned; what it shows before is undone here.
        view.threeDots.IsVisible = false;
        view.reportParent.IsVisible = false;
        view.buddyPlace.IsVisible = false;
        panel.open();
        show(wanted, isListRow);
        if (!wanted.isOwn && !isListRow)
            connection.CallFireBase("opponent_profile_view_during_gameplay");
    }

    protected override void fill(Person shown)
    {
        view.playerName.Text = shown.name;
        view.profilepic.showPlayer(shown.id, shown.picture, shown.isVip);
        view.vipBadge.IsVisible = shown.isVip;
        view.gemsContainer.IsVisible = shown.isOwn && record is not null;
        view.loader.IsVisible = record is null;

        // The card keeps its size while it waits, so nothing jumps when the answer comes.
        view.facts.Opacity = record is null ? 0 : 1;
        view.levelbar.IsVisible = record is not null;
        view.honours.IsVisible = record is not null;
        view.GenderImage.IsVisible = record is not null;
        // Without a record an empty Users fills the invisible facts, which gives them their space
        // and clears what the last player left there.
        setDataOnUserProfile(record ?? new(), shown.isOwn);
    }

    protected override void hide()
    {
        // Otherwise a timer started for this player could hide the report key on a card opened
        // again within its 4 seconds.
        reportMenu?.Stop();
        panel.close();
    }

    void setDataOnUserProfile(Users users, bool isOwn)
    {
        // A country without a flag picture hides the flag here; there is no globe in its place as
        // on the page.
        view.userFlag.Source = Flags.getCountryFlag(isOwn ? state.myFlagIndex : users.countryId);
        view.userFlag.IsVisible = view.userFlag.Source is not null;
        view.GenderImage.Data = Genders.iconOf(users.geneder);
        view.coins.Text = Matchmaking.getBetAmuntInKM(isOwn ? purse.shown(Rewarditem.coins) : users.coins);
        view.diamonds.Text = Matchmaking.getBetAmuntInKM(isOwn ? purse.shown(Rewarditem.diamonds) : users.diamonds);
        view.idKey.Content = ownIdLine;
        view.levelbar.determinUserLevlonProfile(users);
        view.honours.show(users, Honours.highestOrCurrent(users));
        view.statistics.show(users, StatsView.shareOfWins(users));
        view.badgeContent.show(users.badges);
    }

    ProfilecardView build()
    {
        var made = new ProfilecardView();
        made.idKey.onTap(CopyUserName);
        made.turnKey.onTap(close);
        made.threeDots.onTap(onThreeDotsClick);
        made.reportParent.onTap(() => Reportsection.panel.openReportPanel(person!.id));
        made.addgameBuddyButton.onTap(() => buddyWanted?.Invoke(person!.id));
        return made;
    }

    /// <summary>
    /// Each tap starts the time anew: taps at 0 and 3 seconds hide the key at 7, not at 4.
    /// </summary>
    void onThreeDotsClick()
    {
        view.reportParent.IsVisible = true;
        reportMenu?.Stop();
        reportMenu = After(reportMenuSeconds, () => view.reportParent.IsVisible = false);
    }
}
