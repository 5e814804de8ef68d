namespace Game;

/// <summary>Fetches the remote configuration at each start of the lobby. After two failures the last values hold.</summary>
public sealed class Remoteconfig : Component
{
    const double timeLimit = 3;
    const int attempts = 2;

    static Remoteconfigmanager values => Remoteconfigmanager.instance;

    protected override void Created()
    {
        values.remoteConfigReady = false;
        Run(iniltilizeRemoteConfig);
        connection.callOnce("app_start");
    }

    async Task iniltilizeRemoteConfig()
    {
        await Until(() => connection.defaultURL != "");
        for (int attempt = 0; attempt < attempts; attempt++)
        {
            var answer = await Device.Web.GetAsync(connection.defaultURL + "/remoteConfig.json", timeLimit);
            if (!answer.IsOk || answer.Json is not { IsObject: true } remote)
                continue;
            values.maintenance = remote["maintenance"].Text ?? Remoteconfigmanager.usualMaintenance;
            values.cashwithdrawButtonVariant = remote["cashwithdrawButtonVariant"].Text ?? values.cashwithdrawButtonVariant;
            values.wasRead = true;
            Signals.remoteConfig.Raise(remote);
            break;
        }

        values.remoteConfigReady = true;
    }
}

/// <summary>The remote values, kept for the whole run.</summary>
public sealed class Remoteconfigmanager
{
    public const string usualMaintenance = "yes";

    public static Remoteconfigmanager instance { get; private set; } = null!;

    public bool remoteConfigReady;

    /// <summary>The values are the operator's, not the usual ones.</summary>
    public bool wasRead;

    /// <summary>"yes" makes the start-up gate look for maintenance and updates at all.</summary>
    public string maintenance = usualMaintenance;

    /// <summary>The look of the key that leads to the cash programme.</summary>
    public string cashwithdrawButtonVariant = "cashwithdrawA";

    internal static void create() => instance = new();
}
