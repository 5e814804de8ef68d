using Avalonia.Controls;

namespace Game;

// The pages outside the game, and the mail to support.
public sealed partial class Settings
{
    readonly PanelAnimManager<Tray> documentPanel;

    static Addresses addresses => Client.addresses;

    public void openPrivacy() => openDocument(addresses.privacy, () => Words.of("Privacy policy"), () => Words.of(
        "The server on which you play keeps your guest account: its name, picture, coins, gems, level and results. "
        + "Other players see your name, picture, flag and results. You can delete the account in the settings at any time."));

    public void openTerms() => openDocument(addresses.terms, () => Words.of("Terms"), () => Words.of(
        "Play fair and be kind to the others at the table. Coins and gems are play money: they can't be changed into real money."));

    static void openPage(string address, string? analyticsEvent = null)
    {
        if (analyticsEvent is not null)
            track(analyticsEvent);
        Desktop.current.openURL(address);
    }

    static void Sendmail()
    {
        track("help_button_lobby");
        string subject = $"  Zozi Nuzo |  {Main.accountNumber} | v {Socketconnection.version} | Help";
        string mail = $"mailto:{addresses.support}?subject={Uri.EscapeDataString(subject)}&body=%20";
        Desktop.current.openURL(addresses.support == "" ? "" : mail);
    }

    static Tray buildDocument() => new() { Content = new TextBlock { Classes = { "large", "middle" } } };

    void connectLinks(SettingsView view)
    {
        view.helpKey.onTap(Sendmail);
        view.privacyLink.onTap(openPrivacy);
        view.termsLink.onTap(openTerms);
        view.subscriptionLink.onTap(() => openPage(addresses.subscriptions));
        view.facebookLink.onTap(() => openPage(addresses.facebookPage, "like_us_on_facebook_button"));
        view.instagramLink.onTap(() => openPage(addresses.instagramPage, "like_us_on_instagram_button"));
    }

    /// <summary>The player is asked to accept these two, so they can be read even where no web site is set.</summary>
    void openDocument(string address, Func<string> title, Func<string> text)
    {
        if (address != "")
        {
            openPage(address);
            return;
        }

        documentPanel.view.Header = title();
        ((TextBlock)documentPanel.view.Content!).Text = text();
        documentPanel.open();
    }
}
