/*
 * Holds back sign-in until the build information reports no maintenance. On creation one routine
 * waits for the remote configuration, whose maintenance value decides whether the build
 * information is read at all; a second routine watches for a maintenance that begins while the
 * line is down. While maintenance lasts, a panel is shown and the information is read again after
 * a pause. When it ends, `tracker.dontMakeConection` chooses between a version check and loading
 * the lobby anew. The outcome is left in `state`, above all in `miantanceChecked`.
 */
using System.Net;

namespace Game;

/// <summary>The start-up gate: nobody signs in during a maintenance, and a version that is too old is told so.</summary>
public sealed partial class Checkforupdates : Component
{
    const double timeLimit = 5;
    const double recheckEvery = 5;

    public static Checkforupdates? checkforupdates { get; private set; }

    readonly PanelAnimManager<Question> maintenancePanel;
    Routine? check;

    public Checkforupdates()
    {
        maintenancePanel = new(this, Level.Alert, buildMaintenancePanel) { onDismiss = () => Main.main_?.askToLeave() };
        updateRequiredPanel = new(this, Level.Alert, () => buildUpdatePanel(closeUpdatePanel)) { onDismiss = closeUpdatePanel };
    }

    public bool showsMaintenance => maintenancePanel.isOpen;

    public bool facebookLoginEnabled { get; private set; } = true;

    public IReadOnlyList<Rewarditem> guestRewards { get; private set; } = [];

    public IReadOnlyList<Rewarditem> facebookRewards { get; private set; } = [];

    /// <summary>
    /// Worked out at each read, so it follows changes of either address; without a website the game
    /// server's address serves.
    /// </summary>
    static string website => Client.addresses.website is { Length: > 0 } site ? site : connection.defaultURL;

    static string buildInfoAddress => website + "/buildInfo.json";

    /// <summary>Reads the build information until it says that there is no maintenance. Only one such check runs at a time.</summary>
    public void checkForMaintenance()
    {
        // The wait for the remote configuration is held in the same field, so a call during that
        // wait starts nothing either.
        if (check is not { IsRunning: true })
            check = Run(waitOutMaintenance);
    }

    protected override void Created()
    {
        checkforupdates = this;
        check = Run(waitForRemoteConfig);
        Run(() => watchForUnannouncedMaintenance(this, Reward.beginMaintenance));
    }

    protected override void Destroyed() => checkforupdates = null;

    async Task waitForRemoteConfig()
    {
        await Until(() => Remoteconfigmanager.instance.remoteConfigReady);
        // Any other value opens the gate without reading the build information, and so without a
        // version check.
        if (Remoteconfigmanager.instance.maintenance == "yes")
        {
            await waitOutMaintenance();
            connection.CallFireBase("maintance_checked_proceed_to_socket_conn");
            return;
        }

        state.miantanceChecked = true;
        state.updateRequired = false;
        tracker.dontMakeConection = false;
        tracker.dataResetWhenMaintanceRecieved = false;
    }

    async Task waitOutMaintenance()
    {
        // Only an explicit true keeps the loop going. Each round fetches anew, and a fetch returns
        // only once it has an answer to go by.
        while (await fetchBuildInfo() is var buildInfo && buildInfo["maintenance"].Flag == true)
        {
            // Besides holding back sign-in, this stills the watch for unannounced maintenance,
            // which acts only while the flag is true.
            state.miantanceChecked = false;
            maintenancePanel.view.say(Widget.TextProperty, () => Words.of(buildInfo["message"].Text ?? ""));
            maintenancePanel.open();
            await Seconds(recheckEvery);
        }

        state.miantanceChecked = true;
        // Has to be asked before the panel closes: an open panel is the sign that the player was
        // kept waiting and should be told.
        if (maintenancePanel.isOpen)
            PushNotificationManager.manager.onNotificationWillShow(Words.of("The maintenance is over. Come and play!"));
        maintenancePanel.close();
        if (!tracker.dontMakeConection)
        {
            // Runs as a routine of its own, so this check ends at once and a new one can start
            // while versions are fetched.
            Run(checkAppVersionForUpdates);
            return;
        }

        // Cleared before the lobby loads, so that the scene starts without the marks of the
        // maintenance.
        tracker.dontMakeConection = false;
        tracker.dataResetWhenMaintanceRecieved = false;
        Scenemanager.load(Scene.lobby);
    }

    async Task<Payload> fetchBuildInfo()
    {
        // Tries without limit. The count starts at 1 and goes to `pauseAfter`, so the pause can
        // depend on how many tries have failed in a row.
        for (int failures = 1; ; failures++)
        {
            var answer = await Device.Web.GetAsync(buildInfoAddress, timeLimit);
            if (answer.IsOk && answer.Json is { IsObject: true } buildInfo)
            {
                connection.forgetFailure();
                // Done at each good answer, even one that reports maintenance, so login choices
                // and sign-up rewards are up to date behind the panel.
                takeBuildInfo(buildInfo);
                return buildInfo;
            }

            // An operator who publishes neither document has no way to announce a maintenance.
            if (answer.Status == (int)HttpStatusCode.NotFound && !Remoteconfigmanager.instance.wasRead)
                return default;
            connection.noteFailure(website, answer);
            reportOnce(answer);
            await connection.pauseAfter(failures, this);
        }
    }

    void takeBuildInfo(Payload buildInfo)
    {
        state.updateMaintance();
        // Only an explicit false turns this login off; a missing flag leaves it on.
        facebookLoginEnabled = buildInfo["isFacebookEnabled"].Flag != false;
        guestRewards = Rewarditem.listOf(buildInfo["signupRewards"]["guest"]);
        facebookRewards = Rewarditem.listOf(buildInfo["signupRewards"]["FB"]);
        Main.main_?.ManageLoginBenifit();
    }

    static void reportOnce(WebAnswer answer)
    {
        // The mark is set before reporting, so the endless retries send one report and not one for
        // each failure.
        if (tracker.issueAtMaintance || tracker.gameOnceLoadedForMaintanceCheck)
            return;
        tracker.issueAtMaintance = true;
        state.InformServerAboutProblem("maintanceNotReceived", answer.Failure ?? "not JSON", $"{answer.Status}");
    }

    static Question buildMaintenancePanel()
    {
        var panel = new Question { Picture = Art.Picture("maintenance"), Content = new Waiting { Margin = new(0, 14, 0, 0) } };
        panel.sayTitle("maintenance!");
        return panel;
    }
}
