/*
 * Turns the lobby's joining stage into panels. Update compares stage, team code and search state
 * with the values last shown, and showStage sets texts and opens or closes the cover and the team
 * tray when one differs. The ended notice instead follows an event of Lobby, and the cancel
 * question opens when the tray is dismissed. Lobby must exist before the constructor runs, because
 * handlers are bound to its instance there.
 */
namespace Game;

/// <summary>The small panels on the way to a board: the waiting cover, the own team's code, and two questions.</summary>
public sealed class Joinpanels : Component
{
    /// <summary>
    /// Lobby puts the same words in a banner when nothing listens to gameAlreadyEnded.
    /// </summary>
    public const string alreadyEnded = "This game has already ended.";

    const double noticeSeconds = 3;

    public static Joinpanels? panels { get; private set; }

    readonly PanelAnimManager<JoincoverView> waitingForPrivateGamePanel;
    readonly PanelAnimManager<TeamcodeView> teamupcodePanel;
    readonly PanelAnimManager<Question> cancelteamuppanel, gameAlreadyEndedPanel;
    (Joinstage stage, int teamCode, bool isEndingSearch) shown;

    public Joinpanels()
    {
        waitingForPrivateGamePanel = new(this, Level.Cover, buildCover) { onDismiss = lobby.giveUp };
        teamupcodePanel = new(this, Level.Tray, buildTeamCode) { onDismiss = oncancelteamUP };
        cancelteamuppanel = new(this, Level.Question, buildCancelQuestion) { onDismiss = hidecancelTeamUPPanel };
        gameAlreadyEndedPanel = new(this, Level.Question, buildEndedNotice) { onDismiss = hidegameAlreadyEnded };
    }

    static Lobby lobby => Lobby.lobby;

    internal static void create() => panels = GameLoop.Add(new Joinpanels());

    /// <summary>
    /// Dismissing the tray only asks; the team is given up by the question's Yes.
    /// </summary>
    public void oncancelteamUP() => cancelteamuppanel.open();

    protected override void Created()
    {
        // The instance is kept so that the handler is taken off the same Lobby it was added to.
        var source = lobby;
        source.gameAlreadyEnded += showGameAlreadyEnded;
        WhenDestroyed(() => source.gameAlreadyEnded -= showGameAlreadyEnded);
    }

    protected override void Update(float seconds)
    {
        // The code and search state count too: a new code within the teamCode stage must rewrite
        // the header, and the cover's words depend on the search.
        if (shown != (lobby.stage, state.board.teamCode, lobby.isEndingSearch))
            showStage(lobby.stage);
        if (waitingForPrivateGamePanel.isOpen)
            waitingForPrivateGamePanel.view.backButton.IsVisible = lobby.mayGiveUp;
        if (teamupcodePanel.isOpen)
            teamupcodePanel.view.showWait(lobby.attempt?.residentStepsIn?.WholeSecondsLeft, lobby.attempt is { isPartnersSeatKept: true });
        // The question may still be open when the team can no longer be removed, so its Yes must
        // go.
        if (!lobby.mayRemoveTeam)
            hidecancelTeamUPPanel();
    }

    protected override void Destroyed() => panels = null;

    static JoincoverView buildCover()
    {
        var made = new JoincoverView();
        made.backButton.onTap(lobby.giveUp);
        return made;
    }

    static void shareTeamCode(Action<Linkkind, int> share)
    {
        // The seat is kept before the share begins, and the code is read at the tap, not when the
        // panel is built.
        lobby.attempt?.keepPartnersSeat();
        share(Linkkind.team, state.board.teamCode);
    }

    /// <summary>
    /// Order matters: a rejoined VIP board says "Back to your game", and an entering stage never
    /// mentions the ending search, while creating and removingTeam do.
    /// </summary>
    static string coverText(Joinstage stage) => stage switch
    {
        Joinstage.entering when state.board.rejoinedBoard is not null => Words.of("Back to your game"),
        Joinstage.entering when state.board.isVip => Words.of("Loading game please wait.."),
        Joinstage.entering => Words.of("The board is being laid"),
        _ when lobby.isEndingSearch => Words.of(Lobby.endsSearchFirst),
        _ => Words.of("Please wait"),
    };

    TeamcodeView buildTeamCode()
    {
        var made = new TeamcodeView();
        made.copyButton.copies(() => state.board.teamCode);
        made.copyButton.onTap(() => lobby.attempt?.keepPartnersSeat(), clicks: false);
        made.shareKey.onTap(() => shareTeamCode(SocialSharing.shareCodeOnSocialMedia));
        made.whatsappKey.onTap(() => shareTeamCode(SocialSharing.shareGameCodeWithWhatsApp));
        return made;
    }

    Question buildCancelQuestion()
    {
        var made = new Question { Picture = Art.Picture("handshake"), YesTone = Tone.Rose };
        made.say("Cancel this team?");
        made.sayYes("Yes", lobby.removeTeam);
        made.sayNo("No", hidecancelTeamUPPanel);
        return made;
    }

    Question buildEndedNotice()
    {
        var made = new Question { Picture = Art.Picture("hourglass") };
        made.say(alreadyEnded);
        made.sayYes("OK", hidegameAlreadyEnded);
        return made;
    }

    void showStage(Joinstage stage)
    {
        // This must read the old stage, before shown is overwritten. It also runs when only the
        // code changes, so a share of the old code is cancelled.
        if (shown.stage == Joinstage.teamCode)
            SocialSharing.cancel();
        shown = (stage, state.board.teamCode, lobby.isEndingSearch);
        bool isCovered = stage is Joinstage.creating or Joinstage.removingTeam or Joinstage.entering;
        if (isCovered)
            waitingForPrivateGamePanel.view.cover.say(Cover.TextProperty, () => coverText(stage));
        if (stage == Joinstage.teamCode)
            setteamupHeader();
        // The change to none leaves the notice open, since Lobby can raise it just as an attempt
        // ends.
        if (stage != Joinstage.none)
            hidegameAlreadyEnded();
        waitingForPrivateGamePanel.show(isCovered);
        teamupcodePanel.show(stage == Joinstage.teamCode);
    }

    void setteamupHeader()
    {
        var view = teamupcodePanel.view;
        string modeType = state.board.modeType;
        string bet = Matchmaking.getBetAmuntInKM(state.board.currentBestAmount);
        view.teamCodetext.Text = $"{state.board.teamCode}";
        view.gametypeinteamcodeshowPanel.Picture = Gametype.pictureOf(modeType);
        view.gametypeinteamcodeshowPanel.say(Chip.TextProperty, () => Gametype.titleOf(modeType));
        view.entryText.say("Entry: {0}", bet);
        // Without an attempt the terms stay hidden.
        view.terms.IsVisible = lobby.attempt is { knowsTeamTerms: true };
    }

    void hidecancelTeamUPPanel() => cancelteamuppanel.close();

    void showGameAlreadyEnded() => gameAlreadyEndedPanel.openFor(noticeSeconds);

    void hidegameAlreadyEnded() => gameAlreadyEndedPanel.close();
}
