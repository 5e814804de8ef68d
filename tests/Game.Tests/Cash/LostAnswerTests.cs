namespace Game.Tests;

/// <summary>The server has done what was asked, and its answer is lost or late.</summary>
public sealed class LostAnswerTests
{
    const string NoAnswer = "The server has not answered. Please try again.";
    const string Saved = "Banking Information Submitted Successfully!";

    [AvaloniaTheory]
    [InlineData("purchaseWithDrawPackageSent", "On its way!")]
    [InlineData("emailVerificationSent", "Email verified!")]
    [InlineData("userAccountSubmitted", Saved)]
    [InlineData("countryAdded", "Country Selected!")]
    public void What_was_done_all_the_same_is_told_as_done_and_never_as_unanswered(string lost, string told)
    {
        using var game = Testgame.AtHome().OpenDashboard().JoinProgramme();
        game.World.Wire.Drop(lost, times: 1);
        Make(game, lost);

        bool isBlamed = false;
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
            game.World.Wire.Drop("nuzoDashBoardMessage");
            game.TapEach("Buy");
        }
    }
}
