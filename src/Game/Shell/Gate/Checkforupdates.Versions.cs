/*
 * Fetches the deployment information, puts its theme and notice into the shared state, raises it
 * as a signal and offers an update if the installed version is behind. The need found by comparing
 * versions is kept in `state.updateRequired`. The panel's texts and its closing read that value
 * later, so it has to be set before the panel opens.
 */
namespace Game;

public enum Updateneed
{
    none,
    optional,
    required,
}

// The game server's deployment information: versions, theme and notice.
public sealed partial class Checkforupdates
{
    readonly PanelAnimManager<Question> updateRequiredPanel;

    /// <summary>Dotted numbers of two to four parts; a missing part ranks below any other. Anything else asks for no update.</summary>
    public static Updateneed comapreVersions(string installed, string? required, string? latest) =>
        isOlder(installed, required) ? Updateneed.required : isOlder(installed, latest) ? Updateneed.optional : Updateneed.none;

    /// <summary>
    /// A version that is null or can't be parsed counts as not older. With 1.4 installed, required
    /// 1.3 and latest 1.5, the first test fails and the second holds, so the update is optional.
    /// 1.4 is also older than 1.4.0.
    /// </summary>
    static bool isOlder(string installed, string? other) =>
        Version.TryParse(installed, out var own) && Version.TryParse(other, out var theirs) && own < theirs;

    async Task checkAppVersionForUpdates()
    {
        var answer = await Device.Web.GetAsync(connection.defaultURL + "/deployments/buildInfo");
        // A failed or malformed answer leaves theme, notice and update state as they were; nothing
        // here asks again.
        if (!answer.IsOk || answer.Json is not { IsObject: true } deployment)
            return;
        state.ramadanthemeEnable = deployment["theme"].Text == "ramadan";
        state.eidthemeEnable = deployment["theme"].Text == "eid";
        state.circularMessageFromServer = deployment["circularMessage"].Text ?? "";
        if (state.circularMessageFromServer != "")
            Main.main_?.view.notificationPanel.Content = new Marquee { Text = state.circularMessageFromServer };
        Signals.deployment.Raise(deployment);
        offerUpdate(deployment["buildInfo"]);
    }

    void offerUpdate(Payload buildInfo)
    {
        var versions = buildInfo[Socketconnection.deviceOS];
        var need = comapreVersions(Socketconnection.version, versions["required"].Text, versions["latest"].Text);
        // Set in both directions, so an earlier demand is withdrawn when the server no longer
        // makes it.
        state.updateRequired = need == Updateneed.required;
        if (need == Updateneed.none)
            return;
        var panel = updateRequiredPanel.view;
        state.updateMessage = buildInfo["message"][state.updateRequired ? "required" : "optional"].Text ?? "";
        panel.say(Widget.TextProperty, () => Words.of(state.updateMessage));
        panel.say(Asking.NoTextProperty, () => state.updateRequired ? "" : Words.of("Later"));
        updateRequiredPanel.open();
    }

    /// <summary>
    /// Takes the action for "Later" from its caller, so that other panels can share the look and
    /// put the update off in their own way.
    /// </summary>
    internal static Question buildUpdatePanel(Action later)
    {
        var panel = new Question { Picture = Art.Picture("update") };
        panel.sayTitle("New version!");
        panel.sayNo("Later", later);
        panel.sayYes("Update", openAndroidStoreURL);
        return panel;
    }

    static void openAndroidStoreURL()
    {
        if (Client.addresses.download == "")
            Genericbanner.banner.hideNotificationBanner("Get the new version where you got this one.", picture: "update");
        else
            Desktop.current.openURL(Client.addresses.download);
    }

    /// <summary>
    /// Serves both the "Later" key and a dismissal. A required update keeps its panel open and asks
    /// about leaving instead.
    /// </summary>
    void closeUpdatePanel()
    {
        if (state.updateRequired)
            Main.main_?.askToLeave();
        else
            updateRequiredPanel.close();
    }
}
