using System.Text.Json.Nodes;

namespace Server;

/// <summary>What a client reads before it signs in: remote configuration, maintenance, versions, theme and notice.</summary>
public sealed class Deployment
{
    const string UsualMaintenanceMessage = "We are tidying up and will be back in a few minutes.";
    const string SecondsBetweenThemePanels = "86400";

    /// <summary>Time for a client to leave its board and hang up by itself.</summary>
    const double SecondsBeforeCutOff = 10;

    readonly GameServer _server;
    readonly Document _buildInformation;
    string? _maintenanceMessage;

    internal Deployment(GameServer server)
    {
        _server = server;
        _ = new Document(server, "/remoteConfig.json", _ => RemoteConfiguration());
        _ = new Document(server, "/deployments/buildInfo", _ => Versions());
        _buildInformation = new(server, "/buildInfo.json", BuildInformation);
        server.Main.SignedIn += SendAwayInMaintenance;
    }

    /// <summary>A feature adds its values to the remote configuration.</summary>
    public event Action<JsonObject>? WritingRemoteConfig;

    public bool IsInMaintenance => _maintenanceMessage is not null;

    public string LatestVersion { get; set; } = "1.0";

    public string RequiredVersion { get; set; } = "1.0";

    /// <summary>"ramadan" or "eid"; anything else is none.</summary>
    public string Theme { get; set; } = "default";

    /// <summary>The lobby's moving notice; empty for none.</summary>
    public string Notice { get; set; } = "";

    /// <summary>The document says so first: a client that is sent away reads it to learn when to come back.</summary>
    public void BeginMaintenance(string? message = null)
    {
        _maintenanceMessage = string.IsNullOrEmpty(message) ? UsualMaintenanceMessage : message;
        _buildInformation.Renew();
        _server.Boards.CallOffAll();
        _server.DropSideLines();
        foreach (var session in _server.Main.Sessions)
            SendAwayInMaintenance(session);
    }

    public void EndMaintenance()
    {
        _maintenanceMessage = null;
        _buildInformation.Renew();
    }

    void SendAwayInMaintenance(Session session)
    {
        if (!IsInMaintenance)
            return;
        session.Send("disconnectClientSocket");
        _server.After(SecondsBeforeCutOff, () => _server.Main.Close(session, mayReturn: true));
    }

    /// <summary>"maintenance" here only tells the client to look into the build information at all.</summary>
    JsonObject RemoteConfiguration()
    {
        var values = new JsonObject { ["maintenance"] = "yes" };
        _server.Tell(WritingRemoteConfig, feature => feature(values));
        return values;
    }

    JsonObject BuildInformation() => new()
    {
        ["maintenance"] = IsInMaintenance,
        ["message"] = _maintenanceMessage ?? "",
        ["isFacebookEnabled"] = true,
        ["signupRewards"] = Json.Object(["guest", "FB"], _ => Reward.List(Tables.SignUpGift)),
    };

    JsonObject Versions()
    {
        var builds = Json.Object(["android", "ios"], _ => new JsonObject { ["latest"] = LatestVersion, ["required"] = RequiredVersion });
        builds["message"] = new JsonObject { ["required"] = "Please update to go on.", ["optional"] = "A new version is ready." };
        return new()
        {
            ["buildInfo"] = builds,
            ["theme"] = Theme,
            ["themePanelInterval"] = SecondsBetweenThemePanels,
            ["circularMessage"] = Notice,
        };
    }
}
