/*
 * Checks consent and then the connection before it hands an Apple sign-in to the base class, which
 * later calls countOutcome to report how it ended.
 */
namespace Game;

/// <summary>The Apple way in. It brings a name and nothing else.</summary>
public sealed class AppleLogin(Signinpage page) : Socialsignin(page, isFacebook: false)
{
    public void loginToAppleID(Signinplace place)
    {
        if (!Main.hasConsent)
            tell("Please Check Privacy Policy First");
        else if (!Checkinternetconnectivity.instance.isInternetActive)
            tell("No Internet Connection");
        else
            signIn(place);
    }

    /// <summary>
    /// Whatever place isn't start counts as settings, and a cancelled attempt counts as failed.
    /// </summary>
    protected override void countOutcome(bool isSuccess) => connection.CallFireBase(loginState switch
    {
        Signinplace.start => isSuccess ? "singin_apple_success_start" : "singin_apple_failed_start",
        _ => isSuccess ? "singin_apple_success_settings" : "singin_apple_failed_settings",
    });
}
