/*
 * Lets the player choose a reason, or write one, and sends it about one user to the server.
 * openReportPanel sets the user and clears the selection; onSubmitReport checks the choice, and
 * send puts it on the line and waits. The panel is closed not by send but by onReportedToAdmin,
 * which hears the confirmation separately, so without one the player can submit again. request and
 * userIdForReport tie a confirmation to the present opening.
 */
namespace Game;

/// <param name="messageId">-1 for a listed reason, 0 for a free text.</param>
public sealed record Report(string userId, string message, int messageId);

/// <summary>Reports a player to those who run the server. The panel stays until they have it.</summary>
public sealed class Reportsection : Component
{
    /// <summary>
    /// The place of the last entry in reasons; the two must change together.
    /// </summary>
    const int others = 8;
    const int longestSmallReason = 8;
    const double secondsOnBoard = 2;

    public static Reportsection panel { get; private set; } = null!;

    /// <summary>
    /// The texts are both the labels of the keys and, except for the last, the message that is
    /// sent.
    /// </summary>
    static readonly string[] reasons =
    [
        "Porn", "Abuse", "Violence", "Illegal(Drugs,Cheat,Criminal..)", "Fraud", "Impersonate Official", "Sell Coins/Gems/Accounts",
        "Political and Religious Sensitive", "others",
    ];

    readonly PanelAnimManager<ReportView> reportPanel;
    /// <summary>
    /// Filled by build in the order of reasons, so a key's place here is the index of its reason.
    /// </summary>
    readonly List<Key> Buttons = [];
    string userIdForReport = "";

    /// <summary>The last one since the panel was opened.</summary>
    Linerequest? request;

    int? selectedIndex;

    Reportsection() => reportPanel = new(this, Level.Question, build) { onDismiss = closeReportPanel };

    ReportView view => reportPanel.view;

    string description => view.userdescriptionReportinputField.Text ?? "";

    internal static void create() => panel = GameLoop.Add(new Reportsection());

    public void openReportPanel(string userId)
    {
        userIdForReport = userId;
        // Without this, a late confirmation of an earlier report about the same user would close
        // the panel just opened.
        request = null;
        reportPanel.open();
        onSelectReason(null);
    }

    public void closeReportPanel() => reportPanel.close();

    protected override void Created() => connection.listen(this, [("reportedToAdmin", onReportedToAdmin)]);

    static void tell(string message)
    {
        if (Scenemanager.onBoard)
            Genericbanner.banner.hideNotificationBanner(message, secondsOnBoard);
        else
            Genericbanner.banner.hideNotificationBanner(message);
    }

    ReportView build()
    {
        var made = new ReportView();
        for (int index = 0; index < reasons.Length; index++)
        {
            // Violence, with 8 letters, is still small, and Impersonate Official, with 20, is
            // large; others goes with the large ones despite its 6.
            bool isSmall = index != others && reasons[index].Length <= longestSmallReason;
            (isSmall ? made.smallReasons : (Avalonia.Controls.Panel)made.largeReasons).Children.Add(addReason(index));
        }

        made.userdescriptionReportinputField.countIn(made.descriptionLength, TypedText.LongestReport);
        made.submitKey.onTap(onSubmitReport);
        return made;
    }

    Key addReason(int index)
    {
        var key = new Key { Height = 50, FontSize = 19, HorizontalAlignment = Avalonia.Layout.HorizontalAlignment.Stretch };
        key.say(reasons[index]);
        key.onTap(() => onSelectReason(index));
        Buttons.Add(key);
        return key;
    }

    void onSelectReason(int? index)
    {
        selectedIndex = index;
        foreach (var (place, key) in Buttons.Index())
            key.Tone = place == index ? Tone.Violet : Tone.Card;
        // Each choice empties the text, even a second tap on others.
        view.userdescriptionReportinputField.Text = "";
        view.reportPanelOtherSelected.IsVisible = index == others;
        if (index == others)
            view.userdescriptionReportinputField.takeKeyboard();
    }

    void onSubmitReport()
    {
        // While a report is under way, another tap does nothing, so it isn't sent twice.
        if (request is { isOpen: true })
            return;
        if (selectedIndex is not { } index)
            tell("Please choose a reason");
        else if (index != others)
            send(reasons[index], messageId: -1);
        else if (TypedText.FaultOfReport(description) is { } fault)
            tell(fault);
        else
            send(description, messageId: 0);
    }

    /// <summary>A refusal says why by itself.</summary>
    void send(string message, int messageId) => Run(async () =>
    {
        string json = Json.write(new Report(userIdForReport, message, messageId), Profilerecords.Default.Report);
        var asked = request = new Linerequest("reportToAdmin", json, "reportedToAdmin", "errorMessageSent")
        {
            lasts = Lasts.signIn,
            patience = double.PositiveInfinity,
        }.ask();
        // The local asked is used from here on, as reopening the panel sets request to null during
        // the wait.
        await asked.untilKnown(this);
        asked.withdraw();
        if (asked.answer is null)
            tell("The server has not answered. Please try again.");
    });

    /// <summary>A late confirmation leaves a report that has not been sent yet, or is about somebody else, as it is.</summary>
    void onReportedToAdmin(Payload answer)
    {
        // An answer without a userId counts as being about the present user. The banner below is
        // shown whether or not the panel closes.
        if (request is not null && (answer["userId"].Text ?? userIdForReport) == userIdForReport)
            closeReportPanel();
        tell("Reported Successfully");
    }
}
