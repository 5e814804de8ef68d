/*
 * Plays the cash withdrawal dialogue while a chosen server message is dropped, delayed, held back
 * or cut off, and checks what the player is then told. Each test puts the fault on game.World.Wire
 * before the step that brings the message about, lets game time pass, and reads the page. The
 * theory crosses the answers in Requests with the faults, and Make walks the dialogue just far
 * enough to provoke the answer in question.
 */
using Avalonia.Input;

namespace Game.Tests;

/// <summary>The server has done what was asked, and its answer is lost or late.</summary>
public sealed class LostAnswerTests
{
    const string NoAnswer = "The server has not answered. Please try again.";
    const string Saved = "Banking Information Submitted Successfully!";

    public enum Fault
    {
        lost,
        late,
        cut,
    }

    /// <summary>
    /// The matrix pairs four answers with three faults, which makes 12 cases. The text beside an
    /// answer is what the player has to read once the server has done the work.
    /// </summary>
    public static MatrixTheoryData<(string, string), Fault> Requests => new(
        [
            ("purchaseWithDrawPackageSent", "On its way!"),
            ("emailVerificationSent", "Email verified!"),
            ("userAccountSubmitted", Saved),
            ("countryAdded", "Country Selected!"),
        ],
        Enum.GetValues<Fault>());

    [AvaloniaTheory]
    [MemberData(nameof(Requests))]
    public void What_was_done_all_the_same_is_told_as_done_and_never_as_unanswered((string Name, string Told) answer, Fault fault)
    {
        using var game = Testgame.AtHome().OpenDashboard().JoinProgramme();
        var (name, told) = answer;
        if (fault == Fault.lost)
            game.World.Wire.Drop(name, times: 1);
        else if (fault == Fault.late)
            game.World.Wire.Delay(name, 14);
        else
            game.World.Wire.CutAt(name);
        // The fault has to be in place by now, because the last step of Make sends the request.
        Make(game, name);

        bool isBlamed = false;
        // The |= keeps a refusal in mind even if its text is gone by the next look. Three more
        // seconds follow, so that a refusal after the good news is caught as well.
        game.PassUntil(() => (isBlamed |= game.Sees(NoAnswer)) || game.Sees(told));
        game.Pass(3);
        Assert.False(isBlamed || game.Sees(NoAnswer));
        Assert.False(game.CanTap("Submit") || game.CanTap("Confirm") || game.CanTap("Verify") || game.CanTap("Buy"));
    }

    [AvaloniaFact]
    public void Packages_that_come_after_they_were_given_up_leave_the_bank_form_alone()
    {
        using var game = Testgame.AtHome().OpenDashboard().JoinProgramme().OpenPackages();
        game.TapEach("Back");
        // The held packages are collected in late and handed over further down, when the bank form
        // is open and partly filled in.
        var late = game.World.Wire.Hold(message => message.Name == "withDrawalPackagesSent");
        game.TapEach("Withdraw");
        game.PassUntil(() => game.Sees(NoAnswer));
        game.World.Wire.Mend();
        game.PassUntil(() => game.CanTap("Bank account"));
        game.TapEach("Bank account");
        game.Type("Account title", Testgame.TypedName);

        foreach (var arrive in late)
            game.Act(arrive);
        game.Pass(1);
        Assert.True(game.CanTap("Submit"));
    }

    [AvaloniaFact]
    public void An_account_that_is_saved_late_leaves_the_form_alone_that_was_opened_since()
    {
        using var game = Testgame.AtHome().OpenDashboard().JoinProgramme().OpenPackages();
        // Five seconds are enough to close the first form and open a second one before the answer
        // to the first arrives. The other name typed there shows which form has survived.
        game.World.Wire.Delay("userAccountSubmitted", 5);
        game.TapSmallestPackage().SubmitAccount().Press(PhysicalKey.Escape);
        game.Pass(.5);
        game.TapSmallestPackage();
        game.Type("Account title", "Layla N");

        game.PassUntil(() => game.Sees(Saved));
        game.Pass(.5);
        Assert.True(game.CanTap("Submit") && game.Sees("Layla N"));
    }

    [AvaloniaFact]
    public void A_history_that_never_came_is_not_called_empty()
    {
        using var game = Testgame.AtHome().OpenDashboard().JoinProgramme();
        game.World.Wire.Drop("withDrawHistorySent");
        game.TapEach("Withdrawal history");
        game.PassUntil(() => game.Sees(NoAnswer));
        game.Pass(.5);
        Assert.False(game.Sees("No withdrawals yet"));

        // The same history is asked for again on a working wire. It really is empty, so the
        // missing text above was due to the lost answer.
        game.World.Wire.Mend();
        game.TapEach("Back", "Withdrawal history");
        Assert.True(game.Sees("No withdrawals yet"));
    }

    /// <summary>
    /// The steps build on each other: opening the packages brings countryAdded, sending the form
    /// userAccountSubmitted, entering the mailed code emailVerificationSent, and buying
    /// purchaseWithDrawPackageSent. An earlier return leaves the game right after the request whose
    /// answer is disturbed.
    /// </summary>
    static void Make(Testgame game, string answer)
    {
        game.OpenPackages();
        if (answer == "countryAdded")
            return;
        game.TapSmallestPackage().SubmitAccount();
        if (answer == "userAccountSubmitted")
            return;
        game.TapSmallestPackage().TapEach("Get code", "OK");
        game.Type("Verification code", game.MailedCode);
        game.TapEach("Verify");
        if (answer == "purchaseWithDrawPackageSent")
        {
            game.TapEach("OK");
            game.TapSmallestPackage();
            // Without this message the purchase has to be confirmed in some other way than by the
            // dashboard's news.
            game.World.Wire.Drop("nuzoDashBoardMessage");
            game.TapEach("Buy");
        }
    }
}
