/*
 * Fills two trays that open from the dashboard's keys: fixed advice on earning points, and answers
 * to usual questions. The answers are rebuilt from the programme's current data whenever that tray
 * is opened, except the text in about, which is downloaded on its own. Each dataArrived signal
 * compares the saved text's change time with the programme's and starts a download if they differ.
 * A finished download refills the tray if the player has it open.
 */
namespace Game;

/// <summary>How points are earned, and the usual questions with the server's own text about the programme.</summary>
public sealed class Programmehelp : Cashpart
{
    const double downloadTimeout = 5;

    readonly PanelAnimManager<CashinfoView> howtoEarnPanel;
    readonly PanelAnimManager<CashinfoView> FAQPanel;
    readonly Cataloguefile about = new("nuzocashabouttext");
    Routine? download;

    public Programmehelp(Cashwithdrawdashboard dashboard) : base(dashboard)
    {
        howtoEarnPanel = new(this, Level.Tray, buildHowToEarn) { onDismiss = closeHowToEarnPanel };
        FAQPanel = new(this, Level.Tray, () => new("FAQ", "cash-3")) { onDismiss = hideFAQ };
    }

    protected override void Created()
    {
        dashboard.view.faqKey.onTap(showFAQ);
        dashboard.view.howtoEarnCircularButton.onTap(showHowToEarnPanel);
        dashboard.dataArrived.Listen(this, fetchAboutIfChanged);
    }

    static CashinfoView buildHowToEarn()
    {
        var view = new CashinfoView("How to earn", "points-1");
        view.add("cup", "Win games", "The first places earn points. Private games count only for VIP members.");
        view.add("gift", "Daily gifts", "While you take part, each daily gift has points in it.");
        view.add("credits-1", "Watch videos", "After a game, a short video brings some more.");
        view.add("two-friends", "Invite friends", "Each friend who comes to play brings you points.");
        return view;
    }

    static string listOf(IEnumerable<string> entries) => string.Join('\n', entries.Select(entry => "-" + Words.of(entry)));

    void showHowToEarnPanel()
    {
        connection.CallFireBase("show_how_to_earn_panel_clicked");
        howtoEarnPanel.open();
    }

    void closeHowToEarnPanel() => howtoEarnPanel.close();

    void showFAQ()
    {
        fillFAQ();
        FAQPanel.open();
    }

    void hideFAQ() => FAQPanel.close();

    void fillFAQ()
    {
        var view = FAQPanel.view;
        // The same view is filled at each opening and again after a download, so without this the
        // entries would pile up. An entry whose data is still empty is left out.
        view.notes.Children.Clear();
        if (about.text != "")
            view.add("token", "What is NuzoCash?", Words.ofLines(about.text));
        if (programme.paymentMethods.Count > 0)
            view.add("bank", "How is it paid?", listOf(programme.paymentMethods));
        if (programme.withdrawlsCountries.Count > 0)
            view.add("globe", "Where is it offered?", listOf(programme.withdrawlsCountries.Select(country => country.name)));
    }

    void fetchAboutIfChanged()
    {
        // An empty saved time never counts as current, even if the programme's change time is
        // empty too, so a first download is not skipped.
        bool isCurrent = about.time != "" && about.time == programme.aboutNuzoCashProgramChangeTime;
        // The signal can come again while a download is still retrying, and a second loop must not
        // start beside it.
        if (!isCurrent && programme.s3urlforAboutNuzoCashProgram != "" && download is not { IsRunning: true })
            download = Run(fetchAboutNuzoCashFromS3);
    }

    async Task fetchAboutNuzoCashFromS3()
    {
        // Only an answer that is OK ends the loop. Counting starts at 1, so the first failure
        // waits for pauseAfter(1), the second for pauseAfter(2).
        for (int failures = 1; ; failures++)
        {
            // Read before the request, so the text is never saved under a newer time than the one
            // it was asked for. If the time changes during the download, the next dataArrived
            // finds a difference and fetches again.
            string changeTime = programme.aboutNuzoCashProgramChangeTime;
            var answer = await Device.Web.GetAsync(programme.s3urlforAboutNuzoCashProgram, downloadTimeout);
            if (answer.IsOk)
            {
                about.save(answer.Text, changeTime);
                break;
            }

            await Seconds(Retries.pauseAfter(failures));
        }

        if (FAQPanel.isOpen)
            fillFAQ();
    }
}
