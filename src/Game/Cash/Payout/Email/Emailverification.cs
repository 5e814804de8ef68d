/*
 * Asks the server to mail a code and sends back the code that the player types. How far the player
 * has come is kept in the device's preferences, per user, and awaitsCode reads it to decide which
 * step draw shows. Answers from the server move that progress on, and dashboard data can do so
 * when an answer was lost. Other parts open the panel with showEmailVerificationPanel and reset
 * the progress with forgetCode.
 */
namespace Game;

/// <summary>Proves the address on file by a code. Whoever has asked for one comes back to its entry, also after a restart.</summary>
public sealed class Emailverification : Cashpart
{
    const string askForCode = "{ }";
    const double coverFadeSeconds = .25;
    const int noCode = 0;
    const int codeSent = 1;
    const int verified = 2;

    readonly PanelAnimManager<VerificationView> emailverificationPanel;
    readonly PanelAnimManager<Question> verificationSuccessPanel;
    /// <summary>
    /// Marks the running request as a repeat, so that its answer is confirmed with a message.
    /// </summary>
    bool isResending;
    /// <summary>
    /// The cover state of the last update, needed to notice the moment when a cover goes away.
    /// </summary>
    bool wasCovered;

    public Emailverification(Cashwithdrawdashboard dashboard) : base(dashboard)
    {
        emailverificationPanel = new(this, Level.Tray, build) { onDismiss = hideEmailVerificationPanel };
        verificationSuccessPanel = new(this, Level.Question, buildSuccess) { onDismiss = closeEmailVerified };
    }

    /// <summary>
    /// The user id is part of the key, so accounts on the same device don't share their progress.
    /// </summary>
    static string progressKey => connection.getuserId() + "verificationcodesent";

    static bool awaitsCode => Device.Preferences.GetInt(progressKey) == codeSent;

    VerificationView view => emailverificationPanel.view;

    public static void forgetCode() => Device.Preferences.SetInt(progressKey, noCode);

    public void showEmailVerificationPanel()
    {
        // Drawn before opening so that the right step is shown at once. The focus comes last
        // because focusCodeField does nothing while the panel is closed.
        draw();
        emailverificationPanel.open();
        focusCodeField();
    }

    protected override void Created()
    {
        connection.listen(this,
        [
            ("verifyEmailSent", _ => onVerificationCodeSentToEmail()),
            ("emailVerificationSent", _ => onVerificationComplete()),
            ("verifyEmailBlocked", onRefused),
            ("emailVerificationErr", onRefused),
        ]);
        dashboard.dataArrived.Listen(this, onDashboardData);
        // The stored progress outlives a restart, so a player who still owes a code gets the panel
        // back without a tap.
        if (awaitsCode)
            showEmailVerificationPanel();
    }

    protected override void Update(float seconds)
    {
        // True only in the update in which the cover has just gone. The focus waits a quarter of a
        // second, and focusCodeField checks everything again, as the panel may have closed or been
        // covered meanwhile.
        if (wasCovered && !dashboard.isCovered)
            After(coverFadeSeconds, focusCodeField);
        wasCovered = dashboard.isCovered;
    }

    void focusCodeField()
    {
        if (!emailverificationPanel.isOpen || !awaitsCode || dashboard.isCovered)
            return;
        view.codeField.takeKeyboard();
        view.codeField.SelectAll();
    }

    VerificationView build()
    {
        var made = new VerificationView();
        made.getCodeButton.onTap(getCodeClicked);
        made.resendButton.onTap(sendVerificationCodeAgain);
        made.verifyButton.onTap(verifyButtonClicked);
        made.skipButton.onTap(hideEmailVerificationPanel);
        return made;
    }

    Question buildSuccess()
    {
        var question = new Question { Picture = Art.Picture("party") };
        question.sayTitle("Email verified!");
        question.say("Tap your package again to withdraw.");
        question.sayYes("OK", closeEmailVerified);
        return question;
    }

    void draw()
    {
        string address = programme.userEmailForVerification;
        view.emailField.Text = address;
        view.addressStep.IsVisible = !awaitsCode;
        view.codeStep.IsVisible = awaitsCode;
        if (awaitsCode)
            view.verificationSubText.say(" Enter the verification code sent to {0}", address);
        else
            view.verificationSubText.say("We will send verification code on your email id.");
    }

    /// <summary>After a restart the address is known only now. And the answer to the right code may have been lost.</summary>
    void onDashboardData()
    {
        if (!emailverificationPanel.isOpen)
            return;
        // Verified by the server while the device still awaits a code means that the answer got
        // lost. Completing it stores verified, so awaitsCode turns false and the next data doesn't
        // complete it again.
        if (programme.isEmailVerified && awaitsCode)
            onVerificationComplete();
        else
            draw();
    }

    void getCodeClicked()
    {
        isResending = false;
        string[] answers = ["verifyEmailSent", "verifyEmailBlocked"];
        if (ask("verifyEmail", answers, askForCode, covers: true, whenReceived: onVerificationCodeSentToEmail))
            connection.CallFireBase("get_code_clicked_email_verification");
    }

    void sendVerificationCodeAgain()
    {
        getCodeClicked();
        // Set after the call, because getCodeClicked clears it.
        isResending = true;
    }

    void onVerificationCodeSentToEmail()
    {
        // Stored first, since the redraw below depends on it, and stored even if the panel is
        // closed: the next opening then starts at the code entry.
        Device.Preferences.SetInt(progressKey, codeSent);
        if (isResending)
            tell("Verification Code Sent", "mail");
        // Cleared so that a further call for the same request doesn't show the message again.
        isResending = false;
        if (!emailverificationPanel.isOpen)
            return;

        view.codeField.Text = "";
        showEmailVerificationPanel();
    }

    void verifyButtonClicked()
    {
        string verificationCode = view.codeField.Text?.Trim() ?? "";
        string request = Json.write(new VerifyEmail(verificationCode), Cashrecords.Default.VerifyEmail);
        // Spaces around the code are dropped, and a blank one gets a hint instead of a request.
        // The event below is logged in both cases.
        if (string.IsNullOrWhiteSpace(verificationCode))
            tell("Please Enter Verification Code", "mail");
        else
            ask("emailVerification", ["emailVerificationSent", "emailVerificationErr"], request, covers: true);
        connection.CallFireBase("verify_code_cliked");
    }

    void onVerificationComplete()
    {
        endWaiting();
        // The result is kept even if the player has closed the panel; only the success question
        // depends on its being open.
        programme.isEmailVerified = true;
        Device.Preferences.SetInt(progressKey, verified);
        if (!emailverificationPanel.isOpen)
            return;

        hideEmailVerificationPanel();
        verificationSuccessPanel.open();
        connection.CallFireBase("email_verification_completed");
    }

    void hideEmailVerificationPanel()
    {
        emailverificationPanel.close();
        // The typed code is dropped so that it doesn't stand there at the next opening.
        view.codeField.Text = "";
    }

    void closeEmailVerified() => verificationSuccessPanel.close();
}
