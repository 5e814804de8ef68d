/*
 * Shows the withdrawal history and, in a second panel above it, the reason given for an entry.
 * Opening the page draws the history already known to the shared Withdrawmanager and then asks for
 * a fresh one; the answer replaces the stored list and redraws the page. It can be opened from the
 * dashboard's key or from the success page of Cashpackages.
 */
namespace Game;

/// <summary>The player's withdrawals, and the reason of a refused one.</summary>
public sealed class Transactions : Cashpart
{
    readonly Cashpackages packages;
    readonly PanelAnimManager<HistoryView> transactionsPanel;
    readonly PanelAnimManager<Question> transactionRejectedPanel;

    public Transactions(Cashwithdrawdashboard dashboard, Cashpackages packages) : base(dashboard)
    {
        this.packages = packages;
        transactionsPanel = new(this, Level.Room, () => new HistoryView()) { onDismiss = hideTransactionsPanel };
        transactionRejectedPanel = new(this, Level.Question, buildReason) { onDismiss = hideTransactionRejected };
    }

    protected override void Created()
    {
        dashboard.view.historyKey.onTap(showTransactionsPanel);
        packages.historyWanted.Listen(this, showTransactionsPanel);
        connection.listen(this, [("withDrawHistorySent", onWithDrawHistorySent)]);
        // A request from before the new sign-in may stay unanswered, so its wait is ended first
        // and the history is asked for again if the page is open.
        Signals.authenticated.Listen(this, _ =>
        {
            endWaiting();
            requestTransactionHistory();
        });
    }

    protected override void Update(float seconds)
    {
        if (transactionsPanel.isOpen)
            transactionsPanel.view.transactionContent.IsBusy = isWaiting && programme.transactionhistoryList is not [_, ..];
    }

    void showTransactionsPanel()
    {
        packages.closeTransactionSuccess();
        papulateTransactionHistory();
        // Opened before the request, because requestTransactionHistory sends nothing while the
        // panel is closed.
        transactionsPanel.open();
        requestTransactionHistory();
    }

    void requestTransactionHistory()
    {
        if (transactionsPanel.isOpen)
            ask("withDrawHistory", ["withDrawHistorySent"]);
    }

    void hideTransactionsPanel() => transactionsPanel.close();

    void onWithDrawHistorySent(Payload answer)
    {
        // An answer without a list leaves the known history untouched. A good one is stored even
        // when the page is closed, ready for the next opening.
        if (answer["withDrawHistory"].ListOf(Transactionhistory.read) is not { } history)
            return;
        programme.transactionhistoryList = history;
        if (transactionsPanel.isOpen)
            papulateTransactionHistory();
    }

    void papulateTransactionHistory()
    {
        var rows = transactionsPanel.view.transactionContent;
        var history = programme.transactionhistoryList;
        // Null means that no history has ever arrived, an empty list that the server knows of no
        // withdrawals; the two need different texts.
        rows.say(Rows.EmptyTextProperty, () => Words.of(history is null ? "The server has not answered. Please try again." : "No withdrawals yet"));
        rows.Show(history ?? [], entry => HistoryrowView.of(entry, reason => showTransactionRejected("Reason", reason)));
    }

    void showTransactionRejected(string header, string reason)
    {
        transactionRejectedPanel.view.sayTitle(header);
        transactionRejectedPanel.view.say(reason);
        transactionRejectedPanel.open();
    }

    void hideTransactionRejected() => transactionRejectedPanel.close();

    Question buildReason()
    {
        var question = new Question { Picture = Art.Picture("bank") };
        question.sayYes("OK", hideTransactionRejected);
        return question;
    }
}
