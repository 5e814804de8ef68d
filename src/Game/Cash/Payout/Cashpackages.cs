/*
 * Leads a withdrawal through its steps: country, packages, confirmation and success, each in its
 * own panel. Requests go out through ask, and the answers come back to the handlers registered in
 * Created, which store them in the shared Withdrawmanager. The pending withdrawal lives in
 * purchase from the confirmation until showSuccess. Because an answer can get lost, fresh
 * dashboard data can also finish the choice of a country or a withdrawal, by comparing the present
 * state with what was expected.
 */
namespace Game;

/// <summary>From the withdraw key over the country and the packages to a withdrawal.</summary>
public sealed class Cashpackages : Cashpart
{
    readonly Bankdetails bankdetails;
    readonly Emailverification verification;
    readonly PanelAnimManager<CountryView> flagSelectionPanel;
    readonly PanelAnimManager<WithdrawalView> withdrawlPackageDashboard;
    readonly PanelAnimManager<Question> confirmationPanel;
    readonly PanelAnimManager<RewardcardView> transactionSuccessPanel;

    /// <summary>The countries as they stood when the list was opened.</summary>
    List<CountriesForWithDrawls> countries = [];

    /// <summary>It stays until the server has answered it, so that another try is the same withdrawal.</summary>
    (WithdrawlPackages package, PurchasePackage request)? purchase;

    /// <summary>As they stood when the player agreed.</summary>
    long pointsBefore;

    /// <summary>
    /// Taken from each packages answer and read when a new purchase is prepared: without the
    /// server's word, no request id is sent.
    /// </summary>
    bool takesRequestIds;
    /// <summary>
    /// Starts at -1 so that a first balance of 0 still differs and gets written.
    /// </summary>
    long shownPoints = -1;

    public Cashpackages(Cashwithdrawdashboard dashboard, Bankdetails bankdetails, Emailverification verification) : base(dashboard)
    {
        this.bankdetails = bankdetails;
        this.verification = verification;
        flagSelectionPanel = new(this, Level.Tray, buildCountries) { onDismiss = closeFlagSelectionPanel };
        withdrawlPackageDashboard = new(this, Level.Room, () => new WithdrawalView()) { onDismiss = closeWithdrawlPackageDashboard };
        confirmationPanel = new(this, Level.Question, buildConfirmation) { onDismiss = hideConfirmationPanel };
        transactionSuccessPanel = new(this, Level.Room, buildSuccess) { onDismiss = closeTransactionSuccess };
    }

    /// <summary>The player wants to watch the withdrawal that was just made.</summary>
    public Signal historyWanted { get; } = new();

    public void closeTransactionSuccess()
    {
        transactionSuccessPanel.close();
        hideConfirmationPanel();
    }

    protected override void Created()
    {
        dashboard.view.withdrawKey.onTap(onWithDrawClick);
        dashboard.dataArrived.Listen(this, onDashboardData);
        connection.listen(this,
        [
            ("countryAdded", onCountryAdded),
            ("submitUserAccountErr", onRefused),
            ("withDrawalPackagesSent", onPackagesArrive),
            ("purchaseWithDrawPackageSent", onPurchased),
            ("nuzoDashBoardMessage", onNotice),
        ]);
    }

    protected override void Update(float seconds)
    {
        if (flagSelectionPanel.isOpen)
            flagSelectionPanel.view.confirmKey.IsBusy = isWaiting;
        // The question stays busy while dashboard data is awaited too, as that data may show that
        // the withdrawal has already been made.
        if (confirmationPanel.isOpen)
            confirmationPanel.view.IsBusy = isWaiting || dashboard.awaitsData;
        if (withdrawlPackageDashboard.isOpen && shownPoints != state.users.nuzoPoints)
        {
            shownPoints = state.users.nuzoPoints;
            withdrawlPackageDashboard.view.urNpOnPackages.Text = $"{shownPoints}";
        }
    }

    void onWithDrawClick()
    {
        connection.CallFireBase("withdraw_clicked");
        // A known country skips the choice and goes straight to the packages.
        if (programme.withdrawlCountryId != Withdrawmanager.noCountry)
        {
            sendPackages();
            return;
        }

        // The dropdown gives back only an index, so it must be looked up in the very list that was
        // shown. Fresh dashboard data puts a new list into the programme and leaves this one as it
        // was.
        countries = programme.withdrawlsCountries;
        flagSelectionPanel.view.flagsDropDown.show(countries.ConvertAll(country => (country.name, Flags.getCountryFlag(country.id))));
        flagSelectionPanel.open();
    }

    CountryView buildCountries()
    {
        var view = new CountryView();
        view.confirmKey.onTap(confirmCountrySelection);
        return view;
    }

    void confirmCountrySelection()
    {
        if (countries.ElementAtOrDefault(flagSelectionPanel.view.flagsDropDown.chosen) is { } selectedCountry)
        {
            string choice = Json.write(new Country(selectedCountry.id), Cashrecords.Default.Country);
            ask("submitUserAccount", ["countryAdded", "submitUserAccountErr"], choice);
        }
        else
        {
            tell("Something went wrong!", "warning");
        }
    }

    void closeFlagSelectionPanel() => flagSelectionPanel.close();

    void onCountryAdded(Payload answer)
    {
        programme.withdrawlCountryId = answer.NeedInt("countryId");
        endChoiceOfCountry();
    }

    /// <summary>
    /// Reached from the answer and from dashboard data, whichever comes first. It needs an open
    /// panel and a known country, so once the panel has closed a second call does nothing.
    /// </summary>
    void endChoiceOfCountry()
    {
        if (!flagSelectionPanel.isOpen || programme.withdrawlCountryId == Withdrawmanager.noCountry)
            return;

        // The old wait ends before sendPackages asks anew; the other way round, the new request's
        // wait would be ended.
        endWaiting();
        tell("Country Selected!", "globe");
        closeFlagSelectionPanel();
        sendPackages();
        connection.CallFireBase("country_added_success");
    }

    void sendPackages() => ask("withDrawalPackages", ["withDrawalPackagesSent"], onAnswer: showPackages, covers: true);

    void onPackagesArrive(Payload answer)
    {
        programme.takeEarnings(answer);
        // A missing flag counts as false, and a missing list empties the packages instead of
        // keeping older ones.
        takesRequestIds = answer["takesRequestIds"].Flag == true;
        programme.withdrawlPackages = answer["withDrawPackages"].ListOf(WithdrawlPackages.read) ?? [];
    }

    void showPackages()
    {
        withdrawlPackageDashboard.view.packages.Show(
            programme.withdrawlPackages.Index(), entry => CashpackageView.of(entry.Index, entry.Item, () => onPackageTapped(entry.Item)));
        withdrawlPackageDashboard.open();
    }

    void closeWithdrawlPackageDashboard() => withdrawlPackageDashboard.close();

    /// <summary>
    /// The checks run in a fixed order and only the first that fails is acted on, so the player
    /// settles one thing per tap and then taps the package again. A player with 500 points who taps
    /// a package for 800 hears about the points even if no account is connected. Exactly enough
    /// points pass. While another request is waiting, the tap has no effect.
    /// </summary>
    void onPackageTapped(WithdrawlPackages package)
    {
        if (!programme.isLoyal)
            tell("You must join the NuzoCash Withdrawal Program first");
        else if (state.users.nuzoPoints < package.nuzoPoints)
            tell("Not Enough NuzoPoints!");
        else if (programme.userAccountTitleOrBank == "")
            bankdetails.displayBankDetailsPanel();
        else if (!programme.isEmailVerified)
            verification.showEmailVerificationPanel();
        else if (!isWaiting)
            showConfirmationPanel(package);
    }

    Question buildConfirmation()
    {
        var question = new Question { Classes = { "costly" }, Picture = Art.Picture("cash-2") };
        question.sayNo("Cancel", hideConfirmationPanel);
        question.sayYes("Buy", onConfirmBuy);
        return question;
    }

    void showConfirmationPanel(WithdrawlPackages package)
    {
        // Asking again for the pending package keeps its request, and with it the same id, after a
        // cancel or a refusal as well. Another package replaces the pending one and gets an id of
        // its own.
        if (purchase?.package != package)
            purchase = (package, new(package.packageId, takesRequestIds ? Guid.NewGuid().ToString("N") : null));
        // Nothing is agreed yet. At 0, a balance of zero or more can't count as having dropped, so
        // dashboard data arriving while the question is open won't be taken for a withdrawal.
        pointsBefore = 0;
        confirmationPanel.view.Title = package.cash;
        confirmationPanel.view.say("Would you like to get this package for {0} NuzoPoints", package.nuzoPoints);
        confirmationPanel.open();
    }

    void hideConfirmationPanel() => confirmationPanel.close();

    void onConfirmBuy()
    {
        if (purchase is not { } open)
            return;

        // Noted just before sending, as the mark for later comparisons: with 5000 noted and 3000
        // in the next data, the withdrawal counts as made even without its answer.
        pointsBefore = state.users.nuzoPoints;
        string[] answers = ["purchaseWithDrawPackageSent", "nuzoDashBoardMessage"];
        ask("purchaseWithDrawPackage", answers, Json.write(open.request, Cashrecords.Default.PurchasePackage));
    }

    /// <summary>An answer may have been lost. The points tell whether a withdrawal was made.</summary>
    void onDashboardData()
    {
        endChoiceOfCountry();
        // The test needs a running request or an open question, so that points lost later, for
        // another reason, don't bring up the success page.
        if ((isWaiting || confirmationPanel.isOpen) && state.users.nuzoPoints < pointsBefore)
            showSuccess();
    }

    /// <summary>A refused withdrawal has no answer of its own: a server says why in a notice.</summary>
    void onNotice(Payload notice)
    {
        // The same notice message can arrive for other reasons, so it counts as a refusal only if
        // it answers the running request and the question is still open. The pending purchase is
        // kept for another try, and the dashboard is asked for its present state.
        if (!isAnswered(notice) || !confirmationPanel.isOpen)
            return;
        hideConfirmationPanel();
        dashboard.refresh();
    }

    RewardcardView buildSuccess()
    {
        var view = Cashstage.of("cash-3", "On its way!", "No real money is paid out here.");
        view.collectKey.IsVisible = true;
        view.collectKey.say("OK");
        view.collectKey.onTap(closeTransactionSuccess);
        return view.withMainKey("Follow it", historyWanted.Raise);
    }

    void onPurchased(Payload answer)
    {
        // Earnings are taken first so that the comparison below works with the points from this
        // answer. The comparison lets in an answer that no longer belongs to a running request.
        programme.takeEarnings(answer);
        if (isAnswered(answer) || state.users.nuzoPoints < pointsBefore)
            showSuccess();
    }

    void showSuccess()
    {
        // The answer and the dashboard data may both report the same withdrawal. The first clears
        // purchase, so the second stops here and the success page opens once. Clearing it also
        // makes the next tap on the same package a new withdrawal.
        if (purchase is not { } made)
            return;

        purchase = null;
        endWaiting();
        hideConfirmationPanel();
        transactionSuccessPanel.view.tiles.showTiles(new Prize(Art.Picture("cash-1"), made.package.cash, Tone.Blue));
        transactionSuccessPanel.open();
        Sounds.sounds.playCoinsCollectionSound();
    }
}
