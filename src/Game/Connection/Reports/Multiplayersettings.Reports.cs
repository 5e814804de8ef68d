using System.Globalization;
using System.Security.Cryptography;
using System.Text;

namespace Game;

// Connection problems that would mean nothing to a player go to the operators' log service, if one is set. None is sent twice.
public sealed partial class Multiplayersettings
{
    const double reportTimeLimit = 1;
    const double updateTimeLimit = 3;

    public void InformServerAboutProblem(string eventType, string response = "", string responseCode = "", string pingTime = "")
    {
        if (Client.settings.logService is not { } service)
            return;

        // The device id opens the guest account; its fingerprint tells devices apart just as well.
        string device = Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(connection.deviceId)));
        var issue = new Issue(
            Issue.timeNow, eventType, connection.getuserId(), responseCode, response,
            Socketconnection.version, Socketconnection.deviceOS, device, pingTime);
        tracker.Run(async () =>
        {
            var answer = await service.post("/analytics/_doc/", Json.write(issue, Connectionrecords.Default.Issue), reportTimeLimit);
            tracker._id = answer.Json["_id"].Text ?? tracker._id;
        });
    }

    /// <summary>Marks the last stored report, if there is one, as reconnected.</summary>
    public void updateMaintance()
    {
        if (Client.settings.logService is not { } service || tracker._id is not { } id)
            return;
        tracker._id = null;
        string update = Json.write(new Maintancedata(new(reconnected: true, Issue.timeNow)), Connectionrecords.Default.Maintancedata);
        tracker.Run(() => service.post("/analytics/_update/" + Uri.EscapeDataString(id), update, updateTimeLimit));
    }
}

/// <summary>Where problem reports go. It is a class, since a record's text form would show the password.</summary>
public sealed class Logservice(string address, string username, string password)
{
    /// <summary>The host whose echo time goes with a report; empty: none is measured.</summary>
    public string pingURL { get; init; } = "";

    /// <summary>The password lies in no file of the game.</summary>
    public static Logservice? fromEnvironment()
    {
        static string setting(string name) => Environment.GetEnvironmentVariable(name) ?? "";
        return setting("ZOZI_LOG_ADDRESS") is { Length: > 0 } service
            ? new(service, setting("ZOZI_LOG_USER"), setting("ZOZI_LOG_PASSWORD")) { pingURL = setting("ZOZI_PING_HOST") }
            : null;
    }

    static string authenticate(string username, string password) =>
        "Basic " + Convert.ToBase64String(Encoding.Latin1.GetBytes($"{username}:{password}"));

    public Task<WebAnswer> post(string path, string json, double seconds) => Device.Web.SendAsync(new(address.TrimEnd('/') + path)
    {
        Body = json,
        Authorization = authenticate(username, password),
        Seconds = seconds,
    });
}

public sealed record Issue(
    string timestamp, string eventType, string userId, string responseCode, string response,
    string appVersion, string Platform, string deviceId, string ping)
{
    public static string timeNow => GameLoop.Now.UtcDateTime.ToString("yyyy-MM-dd'T'HH:mm:ss'Z'", CultureInfo.InvariantCulture);
}

public sealed record Maintancedata(Updatmaintance doc);

public sealed record Updatmaintance(bool reconnected, string updatedTime);
