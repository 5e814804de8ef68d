namespace Game;

/// <summary>The page of the programme's scene. It follows the programme's state by itself, and shows the server's notices.</summary>
public sealed class Cashwithdrawdashboard : Component
{
    const int longestFigure = 12;

    readonly PanelAnimManager<Cover> loadingPanel;
    readonly PanelAnimManager<Question> notificationFromServerPanel;
    bool userRequestedDashBoardData;
    bool hasData;
    int coveringRequests;
    Routine? refreshing;
    (long points, long cost, bool isLoyal, long week, string total, string bank)? shown;

    public Cashwithdrawdashboard()
    {
        loadingPanel = new(this, Level.Cover, buildLoadingPanel) { onDismiss = loadLobby };
        notificationFromServerPanel = new(this, Level.Alert, buildNotice) { onDismiss = hidenotificationFromServerPanel };
    }

    public DashboardView view { get; } = new();

    /// <summary>The dashboard's data has come, and is taken in.</summary>
    public Signal dataArrived { get; } = new();

    /// <summary>A notice or the loading panel lies over everything, and has the keyboard.</summary>
    public bool isCovered => loadingPanel.isOpen || notificationFromServerPanel.isOpen;

    /// <summary>The totals may be out of date.</summary>
    public bool awaitsData => userRequestedDashBoardData;

    static Withdrawmanager programme => Withdrawmanager.instance;

    public static void loadLobby()
    {
        connection.CallFireBase("cash_withdraw_close");
        Scenemanager.goHome();

        // A new player's daily gifts come with the profile, and so does what an answer that was lost has changed.
        state.requestOwnProfile();
    }

    /// <summary>For whenever an answer may have been lost. Only the profile tells whether the player is in the programme.</summary>
    public void refresh()
    {
        state.requestOwnProfile();
        requestData();
    }

    public void coverUntilRoutineEnds()
    {
        coveringRequests++;
        Routine.AtEnd(() => coveringRequests--);
    }

    protected override void Created()
    {
        this.mount(view, onEscape: loadLobby);
        connection.listen(this,
        [
            ("nuzoPointDashboardSent", onDashboardSent),
            ("nuzoDashBoardMessage", shownotificationFromServerPanel),
            ("profileSent", onProfileSent),
        ]);
        Signals.authenticated.Listen(this, _ => refresh());
        setCircularMessage();
        setDataOnDashBoard();
        requestData();
    }

    protected override void Update(float seconds)
    {
        loadingPanel.show((!hasData || coveringRequests > 0) && connection.isAuthenticated);
        setDataOnDashBoard();
    }

    static Cover buildLoadingPanel()
    {
        var cover = Commonpanels.cover("Loading");
        cover.Content = Connectioncovers.homeKey(loadLobby);
        return cover;
    }

    static void onProfileSent(Payload profile)
    {
        if (!Fetchprofile.isOwn(profile) || !state.isNewProfile())
            return;
        programme.takeLoyalty(profile["stats"]);
        purse.takeFromServer(profile["assets"]);
        if (profile.Has("timeBasedAssets"))
            Reward.takeTimes(profile["timeBasedAssets"], profile["timeBasedRewards"]);
    }

    void requestData()
    {
        refreshing?.Stop();
        userRequestedDashBoardData = true;
        refreshing = Run(() => connection.askUntil(() => !userRequestedDashBoardData, "nuzoPointDashboard", Json.empty, inAnyScene: true));
    }

    void onDashboardSent(Payload answer)
    {
        if (!answer.Has("countryId"))
            return;
        programme.takeDashboard(answer);
        userRequestedDashBoardData = false;
        hasData = true;
        dataArrived.Raise();
    }

    void setCircularMessage()
    {
        view.checkforMaintanceBanner.Text = state.circularMessageFromServer;
        view.checkforMaintanceBanner.IsVisible = state.circularMessageFromServer != "";
    }

    void setDataOnDashBoard()
    {
        var now = (
            points: state.users.nuzoPoints,
            cost: programme.totalCostToJoinWithdrawPrograme,
            programme.isLoyal,
            week: programme.earningThisWeek,
            total: programme.totalEarning,
            bank: programme.userAccountTitleOrBank);
        if (now == shown)
            return;

        shown = now;
        view.urNP.Text = $"{now.points}";
        view.earningThisWeek.Text = $"{now.week}";
        view.totalEarnings.Text = now.total;
        view.showLoyalty(now.isLoyal, now.cost);
        view.setBankName(now.bank);
    }

    Question buildNotice()
    {
        var notice = new Question { Picture = Art.Picture("mail") };
        notice.sayYes("OK", hidenotificationFromServerPanel);
        return notice;
    }

    /// <summary>A short last line with digits is an amount or a code, and stands out.</summary>
    void shownotificationFromServerPanel(Payload news)
    {
        string[] lines = (news["message"].OnlyText ?? "").Split('\n');
        bool endsInFigure = lines is [_, .., { Length: <= longestFigure } last] && last.Any(char.IsAsciiDigit);
        var notice = notificationFromServerPanel.view;
        notice.Title = Words.of(news["header"].OnlyText ?? "");
        notice.Text = Words.ofLines(string.Join('\n', endsInFigure ? lines[..^1] : lines));
        notice.Content = endsInFigure ? new Lettering { Classes = { "pot", "golden" }, Text = lines[^1] } : null;
        notificationFromServerPanel.open();
    }

    void hidenotificationFromServerPanel() => notificationFromServerPanel.close();
}
