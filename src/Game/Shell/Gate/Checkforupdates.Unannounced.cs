namespace Game;

// A maintenance that begins while the line is down is announced to nobody. Only the build information tells of it.
public sealed partial class Checkforupdates
{
    const double firstLookAfter = 2;

    static bool isCutOff =>
        state.miantanceChecked && connection.isConnecting && Checkinternetconnectivity.instance.isInternetActive
        && Remoteconfigmanager.instance.maintenance == "yes";

    /// <summary>A routine of a scene, which does what it would have done on the announcement.</summary>
    public static async Task watchForUnannouncedMaintenance(Component scene, Action beginMaintenance)
    {
        while (true)
        {
            await scene.Until(() => isCutOff);
            await scene.Until(() => !isCutOff, atMost: firstLookAfter);
            while (isCutOff)
            {
                var answer = await Device.Web.GetAsync(buildInfoAddress, timeLimit);
                if (isCutOff && answer.IsOk && answer.Json["maintenance"].Flag == true)
                    beginMaintenance();
                await scene.Until(() => !isCutOff, atMost: recheckEvery);
            }
        }
    }
}
