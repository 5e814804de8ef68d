using System.Text.Json.Nodes;

namespace Server;

/// <summary>Which ads and offers the clients show. The variants take turns by day, unless the operator has fixed one.</summary>
public sealed class AdSchedule
{
    const int NoBanner = -1;
    const string NoOffer = "app_default";

    static readonly string[] EndVariants = ["variantB", "variantC", "variantD", "variantA"];

    /// <summary>One more than there are at the end of a game, so that every pair comes round.</summary>
    static readonly string[] StartVariantsByDay = [NoOffer, "mysteryprop", "twopropsonead", NoOffer, "twopropstwoad"];

    static readonly string[] Troubles = ["notReady", "failsToOpen"];

    readonly GameServer _server;
    readonly Arrivals _arrivals;

    public AdSchedule(GameServer server)
    {
        _server = server;
        _arrivals = server.Feature<Arrivals>();
        server.Rules.Writing += (session, rules) => rules["adsConfig"] = Config(session.Account);
        server.Deployment.WritingRemoteConfig += WriteRemoteConfig;
        server.Commands.Add("ads on|off", "all ads and ad offers round a game; clients learn of it at their next start", Switch);
        AddChoice("end", EndVariants, "turns", "the offer after a game", value => EndVariant = value);
        AddChoice("start", [.. StartVariantsByDay.Distinct()], "turns", "the offer before a game", value => StartVariant = value);
        AddChoice("trouble", Troubles, "none", "lets every sponsor break fail", value => Trouble = value);
    }

    /// <summary>While off, only the ads remain that a player asks for in other features.</summary>
    public bool IsOn
    {
        get => _server.Switches["ads"] != "off";
        set => _server.Switches["ads"] = value ? null : "off";
    }

    /// <summary>Set to null, the variants take turns again.</summary>
    public string? EndVariant
    {
        get => _server.Switches["adsEnd"] ?? OfToday(EndVariants);
        set => _server.Switches["adsEnd"] = value;
    }

    /// <inheritdoc cref="EndVariant"/>
    public string? StartVariant
    {
        get => _server.Switches["adsStart"] ?? OfToday(StartVariantsByDay);
        set => _server.Switches["adsStart"] = value;
    }

    public string? Trouble
    {
        get => _server.Switches["adsTrouble"];
        set => _server.Switches["adsTrouble"] = value;
    }

    string OfToday(string[] variants) => variants[_server.Calendar.Today.Number % variants.Length];

    /// <summary>A client may show its first interstitial at once, so one that was here a moment ago gets none this time.</summary>
    JsonObject Config(Account account)
    {
        bool isOn = IsOn;
        bool hasRested = _arrivals.TimeSinceLeaving(account) >= TimeSpan.FromSeconds(Tables.SecondsBetweenInterstitials);
        string range = $"{Tables.SecondsBetweenInterstitials}-{Tables.MostSecondsBetweenInterstitials}";
        var config = Json.Object(["lobbyUsualAds", "lobbyUnusualAds", "gameCycle", "gameLeaveAds"], _ => isOn);
        config["interstitial"] = isOn && hasRested && account.Stats.GamesPlayed >= Tables.GamesWithoutAds;
        config["sessionStartAds"] = false;
        config["appOpen"] = false;
        config["bannerAdsMinGames"] = isOn ? Tables.GamesWithoutAds : NoBanner;
        config["bannerAdsType"] = "adaptive";
        config["adsTimeRange"] = range;
        config["unusualAdsTimeRange"] = range;
        config["switchAdsTimeRange"] = range;
        return config;
    }

    void WriteRemoteConfig(JsonObject values)
    {
        values["isgamestartadsenabled"] = IsOn;
        values["rewardedInt"] = IsOn ? "yes" : "no";
        values["gamestartadsvariations"] = IsOn ? StartVariant : NoOffer;
        values["gameendadvariant"] = IsOn ? EndVariant : "";
        if (Trouble is { } trouble)
            values["sponsorTrouble"] = trouble;
    }

    string? Switch(string[] words)
    {
        if (words is not ["ads", "on" or "off"])
            return null;

        IsOn = words[1] == "on";
        return $"ads: {words[1]}";
    }

    /// <param name="usual">The word that takes the operator's choice back.</param>
    void AddChoice(string subject, string[] values, string usual, string purpose, Action<string?> set) =>
        _server.Commands.Add($"ads {subject} {string.Join('|', values)}|{usual}", purpose, words =>
        {
            if (words is not ["ads", var named, var value] || named != subject || !values.Append(usual).Contains(value))
                return null;

            set(value == usual ? null : value);
            return $"ads {subject}: {value}";
        });
}
