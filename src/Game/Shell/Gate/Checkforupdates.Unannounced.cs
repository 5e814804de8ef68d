namespace Game;

// A maintenance that begins while the line is down is announced to nobody. Only the build information tells of it.
public sealed partial class Checkforupdates
{
    const double firstLookAfter = 2;

    static bool isCutOff =>
        state.miantanceChecked && Socketconnection.connection.isConnecting && Checkinternetconnectivity.instance.isInternetActive
        && Remoteconfigmanager.instance.maintenance == "yes";

    async Task watchForUnannouncedMaintenance()
    {
        while (true)
        {
            await Until(() => isCutOff);
            await Until(() => !isCutOff, atMost: firstLookAfter);
            while (isCutOff)
            {
                var answer = await Device.Web.GetAsync(buildInfoAddress, timeLimit);
                if (isCutOff && answer.IsOk && answer.Json["maintenance"].Flag == true)
                    Reward.beginMaintenance();
                await Until(() => !isCutOff, atMost: recheckEvery);
            }
        }
    }
}
