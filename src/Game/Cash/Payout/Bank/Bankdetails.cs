namespace Game;

/// <summary>The account form, built as the server describes it. What is typed lives in its fields, and only while it is open.</summary>
public sealed class Bankdetails : Cashpart
{
    readonly PanelAnimManager<BankformView> bankdetailsPanel;

    /// <summary>Another for each form that is opened.</summary>
    OrderedDictionary<string, FormfieldView> userInfoDict = [];

    /// <summary>The form that was sent, and the account as the server had it then. None once it is known to be saved.</summary>
    (object form, (string bank, string email) accountBefore)? sent;

    public Bankdetails(Cashwithdrawdashboard dashboard) : base(dashboard) =>
        bankdetailsPanel = new(this, Level.Room, build) { onDismiss = hideBankDetailsPanel };

    static (string bank, string email) account => (programme.userAccountTitleOrBank, programme.userEmailForVerification);

    public void displayBankDetailsPanel()
    {
        if (!programme.isLoyal)
        {
            tell("You must join the NuzoCash Withdrawal Programme first");
            return;
        }

        userInfoDict = [];
        foreach (var description in programme.dynamicformList.Where(FormfieldView.canShow))
            userInfoDict[description.id] = FormfieldView.of(description);
        bankdetailsPanel.view.scrollContent.Children.Clear();
        bankdetailsPanel.view.scrollContent.Children.AddRange(userInfoDict.Values);
        bankdetailsPanel.open();
        userInfoDict.Values.FirstOrDefault(form => form.input.IsVisible)?.input.openForWriting();
    }

    protected override void Created()
    {
        dashboard.view.bankKey.onTap(displayBankDetailsPanel);
        dashboard.dataArrived.Listen(this, onDashboardData);
        connection.listen(this, [("userAccountSubmitted", onUserAccountSubmitted), ("submitUserAccountErr", onRefused)]);
    }

    protected override void Update(float seconds)
    {
        if (bankdetailsPanel.isOpen)
            bankdetailsPanel.view.submitButton.IsBusy = isWaiting;
    }

    /// <summary>True if the entry is refused. The player has then been told why.</summary>
    static bool validateInputField(FormfieldView form)
    {
        var description = form.description;
        if (PayoutFields.FaultOf(description.type, description.id, form.value) is not { } fault)
            return false;

        tell(Words.of(fault, Words.of(description.name)), "warning");
        form.pointOut();
        return true;
    }

    BankformView build()
    {
        var view = new BankformView();
        view.submitButton.onTap(onSubmitDetailClicked);
        return view;
    }

    void hideBankDetailsPanel()
    {
        bankdetailsPanel.close();
        foreach (var form in userInfoDict.Values)
            form.input.Text = "";
    }

    void onSubmitDetailClicked()
    {
        if (userInfoDict.Values.Any(validateInputField))
            return;

        var body = userInfoDict.ToDictionary(entry => entry.Key, entry => entry.Value.value);
        string form = Json.write(body, Cashrecords.Default.DictionaryStringString);
        if (!ask("submitUserAccount", ["userAccountSubmitted", "submitUserAccountErr"], form))
            return;
        sent = (userInfoDict, account);
        connection.CallFireBase("bank_details_submitted");
    }

    /// <summary>The answer to the form may have been lost.</summary>
    void onDashboardData()
    {
        if (isWaiting && account != sent?.accountBefore)
            onSaved();
    }

    void onUserAccountSubmitted(Payload answer)
    {
        programme.userAccountTitleOrBank = answer["bankName"].OnlyText ?? programme.userAccountTitleOrBank;
        if (answer["email"].OnlyText is { } email)
        {
            programme.isEmailVerified &= email == programme.userEmailForVerification;
            programme.userEmailForVerification = email;
        }

        if (sent is not null && (!isWaiting || isAnswered(answer)))
            onSaved();

        // A server may name only a part of the address, and two addresses may share that.
        dashboard.refresh();
    }

    void onSaved()
    {
        endWaiting();
        Emailverification.forgetCode();
        if (sent?.form == userInfoDict)
            hideBankDetailsPanel();
        sent = null;
        tell("Banking Information Submitted Successfully!", "bank");
        connection.CallFireBase("bank_details_added_success");
    }
}
