using Avalonia.Controls;
using Avalonia.Layout;

namespace Game;

// Logging out, and the two ways to delete the account.
public sealed partial class Settings
{
    const double longestSilence = 10;

    readonly PanelAnimManager<Question> logoutPanel;
    readonly PanelAnimManager<Question> deleteaccountPanel;

    public void askToLogOut() => logoutPanel.open();

    /// <summary>A guest is offered the ways in, and has none out. The key that logs out bears the sign of the way that was taken.</summary>
    static void showLoginKind(SettingsView view)
    {
        bool isGuest = !connection.isSocialLogin;
        view.loginwithfacebookButton.IsVisible = isGuest && Checkforupdates.checkforupdates is { facebookLoginEnabled: true };
        view.loginwithapple.IsVisible = isGuest;
        view.logoutButton.IsVisible = !isGuest;
        view.logoutButton.Icon = Art.Icon(connection.fbLogin ? "facebook" : "apple");
    }

    Question buildLogoutQuestion()
    {
        var question = new Question { Picture = Art.Picture("wave"), YesTone = Tone.Rose };
        question.say("Log out? Your account is back when you sign in again.");
        question.sayNo("Stay", logoutPanel.close);
        question.sayYes("Log out", Main.resetGame);
        return question;
    }

    Question buildDeleteQuestion()
    {
        var alsoQuit = new HyperlinkButton { HorizontalAlignment = HorizontalAlignment.Center };
        alsoQuit.say("Erase my data and quit");
        alsoQuit.onTap(deleteUser);
        var question = new Question { Picture = Art.Picture("sad"), YesTone = Tone.Rose, Content = alsoQuit };
        question.sayNo("Keep it", closeDeleteMyAccountWrrningDialogue);
        question.sayYes("Delete", confirmAccountDelete);
        showWaiting(question, false);
        return question;
    }

    void closeDeleteMyAccountWrrningDialogue()
    {
        if (!deleteaccountPanel.view.IsBusy)
            deleteaccountPanel.close();
    }

    void confirmAccountDelete() => requestDeletion("deleteAccount", ["accountDeleted"], Main.resetGameAfterPurchase);

    /// <summary>Quits only once the server has the request; otherwise the player would believe in a deletion that never happened.</summary>
    void deleteUser() => requestDeletion("deleteUserInformation", [], () =>
    {
        Signals.accountDeleted.Raise();
        Main.forgetIdentity();
        Desktop.current.quit();
    });

    void requestDeletion(string eventName, string[] answers, Action onDeleted) => Run(async () =>
    {
        var question = deleteaccountPanel.view;
        if (question.IsBusy)
            return;
        if (!connection.isAuthenticated)
        {
            Genericbanner.banner.hideNotificationBanner("No Internet Connection");
            return;
        }

        showWaiting(question, true);
        var asked = new Linerequest(eventName, Json.empty, answers) { patience = double.PositiveInfinity }.ask();
        Routine.AtEnd(asked.withdraw);
        string playerId = connection.getuserId();
        await asked.untilKnown(this, longestSilence);

        // The next sign-in tells as well: it finds the account, or makes a new one. So a silent server is asked that way.
        if (asked.answer is null && state.awaitsOwnProfile)
        {
            asked.withdraw();
            connection.reconnect();
            await Until(() => connection.isAuthenticated);
        }

        if (asked.answer is not null || connection.getuserId() != playerId)
        {
            onDeleted();
            return;
        }

        showWaiting(question, false);
        Genericbanner.banner.hideNotificationBanner("The server has not answered. Please try again.", picture: "warning");
    });

    static void showWaiting(Question question, bool isWaiting)
    {
        question.IsBusy = isWaiting;
        ((Control)question.Content!).IsVisible = !isWaiting;
        if (isWaiting)
            question.say("Your account is being deleted. Please wait.");
        else
            question.say("Delete your account? Your coins, gems and level will be gone for good.");
    }
}
