/*
 * Opens the operator's pages, the support mail and the two legal texts from the settings panel.
 * connectLinks ties the view's keys to these methods once, when the view is built. The addresses
 * come from Client.addresses, and an empty one selects another way: the subscription key leads to
 * the shop, the legal texts appear in documentPanel, and the two social links are hidden.
 */
using Avalonia.Controls;
using Avalonia.Media;

namespace Game;

// The pages outside the game, and the mail to support.
public sealed partial class Settings
{
    readonly PanelAnimManager<Tray> documentPanel;

    static Addresses addresses => Client.addresses;

    /// <summary>
    /// Title and text are passed as functions, so they are put together only if the panel is used,
    /// and in the language of that moment. Each passage goes through Words.of by itself, with the
    /// blank lines added outside.
    /// </summary>
    public void openPrivacy() => openDocument(addresses.privacy, () => Words.of("Privacy policy"), () => Words.of(
        "The server on which you play keeps your account: profile, picture, wallet with every change, results, purchases, buddies, "
        + "messages, clubs, and reports about players. Voices and pictures of calls are passed on and never kept. "
        + "Other players see your profile and your places in the rankings. You can delete the account in the settings at any time.")
        + "\n\n" + Words.of(
            "Of a NuzoCash account it keeps the country, the bank, the withdrawals, and masked hints of number and email address.")
        + "\n\n" + Words.of("This computer keeps your latest messages until the account is deleted or somebody else signs in."));

    public void openTerms() => openDocument(addresses.terms, () => Words.of("Terms"), () => Words.of(
        "Play fair and be kind to the others at the table. Coins and gems are play money: they can't be exchanged for real money.")
        + " " + Words.of("The same goes for NuzoPoints and for what NuzoCash pays out."));

    static void cancelSubscriptionURL()
    {
        if (addresses.subscriptions == "")
            Shopdoor.showSubscription();
        else
            Desktop.current.openURL(addresses.subscriptions);
    }

    static void openFBPage()
    {
        connection.CallFireBase("like_us_on_facebook_button");
        Desktop.current.openURL(addresses.facebookPage);
    }

    static void openInstagram()
    {
        connection.CallFireBase("like_us_on_instagram_button");
        Desktop.current.openURL(addresses.instagramPage);
    }

    static void Sendmail()
    {
        connection.CallFireBase("help_button_lobby");
        // The account number and the version in the subject tell support who writes and from which
        // version.
        SendEmail(addresses.support, $"  Zozi Nuzo |  {Main.accountNumber} | v {Socketconnection.version} | Help", body: " ");
    }

    /// <summary>
    /// Subject and body are escaped, as a space or an ampersand would otherwise break the address:
    /// the body " " becomes "%20". The mail address itself goes in unchanged.
    /// </summary>
    static void SendEmail(string address, string subject, string body) => Desktop.current.openURL(
        address == "" ? "" : $"mailto:{address}?subject={Uri.EscapeDataString(subject)}&body={Uri.EscapeDataString(body)}");

    /// <summary>
    /// openDocument casts the content to TextBlock, so the two must change together.
    /// </summary>
    static Tray buildDocument() => new()
    {
        Content = new TextBlock { Classes = { "large" }, Margin = new(8, 0), TextWrapping = TextWrapping.Wrap },
    };

    void connectLinks(SettingsView view)
    {
        view.helpKey.onTap(Sendmail);
        view.privacyLink.onTap(openPrivacy);
        view.termsLink.onTap(openTerms);
        view.subscriptionLink.onTap(cancelSubscriptionURL);
        view.facebookLink.onTap(openFBPage);
        view.instagramLink.onTap(openInstagram);
        // Decided once, when the view is built; a later change of the addresses wouldn't show
        // here.
        view.facebookLink.IsVisible = addresses.facebookPage != "";
        view.instagramLink.IsVisible = addresses.instagramPage != "";
    }

    /// <summary>The player is asked to accept these two, so they can be read even where no web site is set.</summary>
    void openDocument(string address, Func<string> title, Func<string> text)
    {
        if (address != "")
        {
            Desktop.current.openURL(address);
            return;
        }

        // Both documents share one panel, so header and text are replaced before each opening.
        documentPanel.view.Header = title();
        ((TextBlock)documentPanel.view.Content!).Text = text();
        documentPanel.open();
    }
}
