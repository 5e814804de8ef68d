/*
 * Turns an opened link into a seat at a board, a stored referrer, a move to another server, or a
 * banner that says why not. The linkOpened signal starts one routine, follow, which resolves the
 * address and picks the branch. The routine speaks to the per-frame Update through shared fields:
 * waitingText decides whether the cover shows, patience when it may be left. Cancelling means
 * stopping that routine, so clean-up is registered with Routine.AtEnd. The waits for sign-in,
 * catalogue and answer also end when hasAnotherGame turns true, so the code after them tests it
 * again.
 */
using Avalonia.Controls;

namespace Game;

/// <summary>
/// Follows an opened link, however early it comes: it waits for the sign-in and the catalogue, asks before a game that may cost
/// coins, and joins. A link names only a player or a code, and is looked up at the server on which the player is. One of another
/// server's players leads there, if the player agrees.
/// </summary>
public sealed class Deeplinks : Component
{
    const double secondsBeforeFailure = .5;
    const double secondsToWaitForTerms = 2;
    /// <summary>
    /// After this many seconds the joining goes on whether or not the catalogue has come.
    /// </summary>
    const double longestCatalogueWait = 8;
    const double secondsUntilWayBack = 10;

    /// <summary>
    /// Holds null until create has run, whatever its type says. Friendsmanager reads it without a
    /// check, so create has to come first.
    /// </summary>
    public static Deeplinks instance { get; private set; } = null!;

    readonly PanelAnimManager<JoincoverView> connectivitypanel;
    readonly PanelAnimManager<Question> questionPanel;
    readonly PanelAnimManager<Question> otherServerPanel;
    Routine? following;
    /// <summary>
    /// Restarted by cover. While it runs, the back button is hidden and giveUp does nothing.
    /// </summary>
    Countdown patience;
    /// <summary>
    /// Shared by both question panels. It is cleared before each question opens, so that an earlier
    /// yes can't answer a later question.
    /// </summary>
    bool isAgreed;
    bool serverTellsTerms;

    /// <summary>What the cover says; null while the player is needed, to sign in or to answer.</summary>
    Func<string>? waitingText;

    public Deeplinks()
    {
        connectivitypanel = new(this, Level.Cover, buildCover) { onDismiss = giveUp };
        questionPanel = new(this, Level.Question, () => buildQuestion("Join", takesBet: true)) { onDismiss = () => following?.Stop() };

        // Whoever can't reach the own server may still go to a friend's.
        otherServerPanel = new(this, Level.Alert, () => buildQuestion("Play")) { onDismiss = () => following?.Stop() };
    }

    /// <summary>
    /// Stays true through sign-in, questions and joining. Popups are held for that time, and
    /// Friendsmanager keeps its notices back.
    /// </summary>
    public bool isFollowing => following is { IsRunning: true };

    static Lobby lobby => Lobby.lobby;

    static bool hasAnotherGame => !Scenemanager.inLobby || lobby.stage != Joinstage.none || Viproomsmanager.instance.hostsOrJoins;

    static bool isSignedIn => connection is { isLobbyLoaded: true, isAuthenticated: true } && state.usercanStartOrAcceptGameChallanges;

    /// <summary>While the lobby has a cover of its own, that one is enough.</summary>
    static bool lobbyIsUncovered => Main.main_ is { } main && !connection.coversLobby && Checkinternetconnectivity.instance.isInternetActive
        && (connection.isLobbyLoaded || main.loginScreenPanel.isOpen);

    internal static void create() => instance = GameLoop.AddForRun(new Deeplinks());

    protected override void Created()
    {
        Signals.linkOpened.Listen(this, OnDynamicLink);
        // A flag that is missing from the rules counts as false, since only an explicit true
        // equals true.
        Signals.rules.Listen(this, rules => serverTellsTerms = rules["tellsBoardTerms"].Flag == true);
        Popups.holdWhile(this, () => isFollowing);
    }

    protected override void Update(float seconds)
    {
        // Decided anew in each frame, so the cover gives way as soon as the lobby shows one of its
        // own and returns when that has gone.
        connectivitypanel.show(waitingText is not null && lobbyIsUncovered);
        if (!connectivitypanel.isOpen)
            return;
        // The text is a function, so it is built afresh while the cover is open. The ! relies on
        // isOpen being false as soon as show was told false.
        connectivitypanel.view.cover.Text = waitingText!() + connection.trouble;
        connectivitypanel.view.backButton.IsVisible = !patience.IsRunning;
    }

    /// <summary>The window may only just have opened.</summary>
    static void say(string sentence) => Genericbanner.banner.hideNotificationBanner(sentence, Genericbanner.longSeconds, "link");

    static void sayAnotherGame() => say("Open the link again when you are back on the home page.");

    /// <summary>
    /// Without a token the referrer is stored for the coming sign-in. With one, nothing is stored
    /// and the player is told why.
    /// </summary>
    static void rememberReferrer(string userId)
    {
        if (connection.getToken() == Socketconnection.noToken)
            state.referralId = userId;
        else
            say("This invitation is for new players.");
    }

    static StackPanel chipsOf(string mode, int bet) => new()
    {
        Classes = { "row" },
        Spacing = 12,
        Children =
        {
            new Chip { Picture = Gametype.pictureOf(mode), Text = Gametype.titleOf(mode) },
            new Chip { Picture = Art.Picture("coin"), Text = Words.of("Entry: {0}", Matchmaking.getBetAmuntInKM(bet)) },
        },
    };

    JoincoverView buildCover()
    {
        var made = new JoincoverView();
        made.backButton.onTap(giveUp);
        return made;
    }

    Question buildQuestion(string yes, bool takesBet = false)
    {
        var made = new Question();
        made.Classes.Set("costly", takesBet);
        made.sayNo("No", () => following?.Stop());
        made.sayYes(yes, () => isAgreed = true);
        return made;
    }

    /// <summary>
    /// Reached from the back button and from dismissing the cover. Hiding the button doesn't
    /// prevent a dismissal, so the countdown is tested here too.
    /// </summary>
    void giveUp()
    {
        if (!patience.IsRunning)
            following?.Stop();
    }

    /// <summary>
    /// Each call starts the ten seconds again, so going on from "Please wait" to the joining text
    /// hides the back button once more.
    /// </summary>
    void cover(Func<string> text)
    {
        waitingText = text;
        patience = Countdown.Of(secondsUntilWayBack);
    }

    /// <summary>A newer link takes the place of one that is still being followed.</summary>
    void OnDynamicLink(string address)
    {
        // waitingText and isAgreed are shared by whatever routine runs, so the old one must stop
        // before the new one starts.
        following?.Stop();
        following = Run(() => follow(Gamelink.addressIn(address) ?? address));
    }

    async Task follow(string address)
    {
        // Registered before the cover goes up, so that it comes down however the routine ends.
        // Otherwise Update would go on showing it after a stop.
        Routine.AtEnd(() => waitingText = null);
        cover(() => Words.of("Please wait"));
        // The order matters: another server's link must be caught before this server tries to
        // resolve it, and a referral is handled before the test for another game, so it can be
        // kept even during one.
        if (Client.settings.playElsewhere is not null && await Shortlinks.findOtherServer(this, address) is { } origin)
            await offerOtherServer(origin);
        else if (await Shortlinks.resolve(this, address) is not { } link)
            say("This link can't be opened.");
        else if (link.kind == Linkkind.referral)
            rememberReferrer(link.target);
        else if (hasAnotherGame)
            sayAnotherGame();
        else
            await waitForIAPDataAndSendGameStartCodeToServer(link);
    }

    async Task offerOtherServer(Linkorigin origin)
    {
        if (hasAnotherGame)
        {
            sayAnotherGame();
            return;
        }

        if (await Shortlinks.isOfAnotherComputer(origin))
        {
            say("This invitation works only on the computer that made it.");
            return;
        }

        await ask(otherServerPanel, "link", Words.of("This invitation is from {0}. Play there?", origin.serverName));
        // ask returns on a yes, but also because another game has begun, so getting here is not
        // yet an agreement.
        if (hasAnotherGame)
            sayAnotherGame();
        else
            Client.settings.playElsewhere!(origin);
    }

    /// <summary>
    /// Goes through sign-in, catalogue, terms, question, sign-in again, coins and joining. Where
    /// the terms are unknown, their values are null, and each comparison below has to come out
    /// right for null as well.
    /// </summary>
    async Task waitForIAPDataAndSendGameStartCodeToServer(Gamelink link)
    {
        Func<string> joining = () =>
            link.kind == Linkkind.team ? Words.of("Joining Team Please Wait.....") : Words.of("Joining Game Please Wait.....");
        // Takes the cover away, as the player may have to use the login screen now.
        waitingText = null;
        if (connection.getToken() == Socketconnection.noToken && state.referralId == "")
            state.referralId = link.target;
        connection.logintoServer();
        await Until(() => isSignedIn || hasAnotherGame);
        cover(joining);
        await Until(() => !Shopdoor.awaitsCatalogue || hasAnotherGame, longestCatalogueWait);
        var terms = hasAnotherGame ? default : await askForTerms(link.code);
        // Only an explicit false ends the attempt. Unknown terms give null, which is not false, so
        // the joining is still tried.
        if (terms["isOpen"].Flag == false)
        {
            await managerErrorCaseOfPrivateGameOrTeamJoin();
            return;
        }

        // Null differs from 0, so unknown terms also lead to the question. A bet of 0 goes
        // straight on, a bet of 500 asks and shows the entry, and no bet told asks without it.
        if (terms["betAmount"].Int != 0 && !hasAnotherGame)
            await askPlayer(link, terms);
        cover(joining);
        // The connection may have been lost while the question stood open, so the sign-in is
        // awaited a second time.
        await Until(() => isSignedIn || hasAnotherGame);
        // With a bet of 500 and 300 coins the banner follows. An unknown bet is null, and null is
        // never greater than a number, so that case goes on to join.
        if (hasAnotherGame)
            sayAnotherGame();
        else if (terms["betAmount"].Int > state.users.coins)
            Genericbanner.banner.hideNotificationBanner("Not Enough Coins", picture: "coin");
        else
            await join(link);
    }

    /// <summary>Not every server tells them.</summary>
    async Task<Payload> askForTerms(int code)
    {
        // serverTellsTerms is set by the rules signal, so the rules get up to two seconds to
        // arrive before it is read.
        await Until(() => state.userhaveGameRules, secondsToWaitForTerms);
        if (!serverTellsTerms)
            return default;

        string json = Json.write(new Boardcode(code), Socialrecords.Default.Boardcode);
        // The request carries its own limit of two seconds, which is why the wait after it has
        // none.
        var asked = new Linerequest("sendBoardTerms", json) { patience = secondsToWaitForTerms }.ask();
        await Until(() => !asked.isOpen);
        return asked.payload;
    }

    Task askPlayer(Gamelink link, Payload terms)
    {
        var question = questionPanel.view;
        question.Title = link.kind == Linkkind.team ? Words.of("Join this team?") : Words.of("Join this game?");
        question.Content = terms["betAmount"].Int is { } bet ? chipsOf(terms["modeType"].Text ?? "", bet) : null;
        string picture = link.kind == Linkkind.team ? "handshake" : "hero";
        return ask(questionPanel, picture, Words.of("The bet will be taken from your coins."));
    }

    /// <summary>A no ends the routine.</summary>
    async Task ask(PanelAnimManager<Question> panel, string picture, string text)
    {
        panel.view.Picture = Art.Picture(picture);
        panel.view.Text = text;
        waitingText = null;
        isAgreed = false;
        // Registered before the panel opens, so that a no, a dismissal or a newer link, which stop
        // the routine inside the wait, close the panel too. After a yes, RunNow closes it without
        // waiting for the routine's end.
        var closing = Routine.AtEnd(panel.close);
        panel.open();
        await Until(() => isAgreed || hasAnotherGame);
        closing.RunNow();
    }

    async Task join(Gamelink link)
    {
        // One lobby is kept for the whole attempt, so that the timer is stopped and the result
        // read on the same object that was told to join.
        var joiner = lobby;
        Routine.AtEnd(joiner.stopTimerToRefireEvenet);
        if (link.kind == Linkkind.team)
            joiner.createTeamBoardWhenLinkClick(link.code);
        else
            joiner.createPrivateBoardWhenLinkClick(link.code);
        // A lobby that is gone can't finish joining, so its end must release the wait as well. The
        // seat then tells success from failure.
        await Until(() => !joiner.isJoiningByLink || !joiner.IsAlive);
        if (!joiner.isSeated)
            await managerErrorCaseOfPrivateGameOrTeamJoin();
    }

    async Task managerErrorCaseOfPrivateGameOrTeamJoin()
    {
        await Seconds(secondsBeforeFailure);
        say("Failed to Join Game");
    }

    internal sealed record Boardcode(int code);
}
