namespace Scenes;

// The cash programme, step by step. Each step begins where the one above it ends.
public sealed partial class Testgame
{
    public const string PlayBank = "Terrace Bank";
    public const string TypedName = "Layla Noor";
    public const string TypedNumber = "5550123987";
    public const string TypedEmail = "layla@example.test";

    /// <summary>The code in the last letter.</summary>
    public string MailedCode => World.Wire.Sent("nuzoDashBoardMessage")[^1].NeedText("message").Split('\n')[^1];

    /// <summary>From home.</summary>
    public Testgame OpenDashboard()
    {
        TapEach("Points");
        Pass(.5);
        return this;
    }

    public Testgame JoinProgramme()
    {
        TapEach("Free Join", "Accept");
        if (State.firstInAppPurchaseStatus)
            TapEach("Accept");
        return this;
    }

    public Testgame OpenPackages()
    {
        TapEach("Withdraw", "Confirm");
        Pass(.5);
        return this;
    }

    public Testgame TapSmallestPackage()
    {
        TapEach(Words.of("{0} for {1}", "$0.10", Words.of("{0} NP", 100)));
        return this;
    }

    /// <summary>In the open form.</summary>
    public Testgame SubmitAccount(string bank = PlayBank)
    {
        Type("Account title", TypedName);
        Type("Account number", TypedNumber);
        Type("Email", TypedEmail);
        TapEach("Select Your Bank", bank, "Submit");
        return this;
    }

    /// <summary>From the first step of the verification.</summary>
    public Testgame VerifyEmail()
    {
        TapEach("Get code", "OK");
        Type("Verification code", MailedCode);
        TapEach("Verify", "OK");
        return this;
    }

    /// <summary>From home to the question whether to buy the smallest package.</summary>
    public Testgame PrepareWithdrawal(string bank = PlayBank) =>
        OpenDashboard().JoinProgramme().OpenPackages().TapSmallestPackage().SubmitAccount(bank)
            .TapSmallestPackage().VerifyEmail().TapSmallestPackage();

    /// <summary>From home and back: a loyal player with 50,000 bought coins that are frozen.</summary>
    public Testgame JoinAsPayingPlayer()
    {
        OpenShop(Shopsection.coins);
        AllowedPopups.Clear();
        AskFor(Shopsection.coins);
        Click(Find<PaymentView>().payKey);
        Pass(2);
        TapEach("Home");
        OpenDashboard().JoinProgramme().TapEach("Back");
        return this;
    }

    /// <summary>In any scene: as a tap on the section's second product.</summary>
    public void AskFor(Shopsection section)
    {
        Act(() => StoreManager.storeManager.OnRequestPurchase(StoreManager.storeManager.productsOf(section).ElementAt(1)));
        Pass(.5);
    }
}
