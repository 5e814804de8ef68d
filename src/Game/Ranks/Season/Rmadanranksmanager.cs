/*
 * Keeps the last accepted lists, timers, miles and cup standings, together with the player's own
 * numbers. The document hands each answer to getDataFromJSON, which either refuses it whole or
 * stores it and then asks for the player's own numbers. onUserRamadanRanksSent stores those. A
 * value missing from an accepted answer keeps its former state, so the screen can draw from here
 * at any time.
 */
namespace Game;

/// <summary>The lists of the season's event, and the player's own standing in it.</summary>
public sealed class Rmadanranksmanager
{
    /// <summary>
    /// Set in the constructor because the document needs the instance method getDataFromJSON as its
    /// reader.
    /// </summary>
    public Rmadanranksmanager() => document = new(getDataFromJSON);

    public Rankdocument document { get; }

    public IReadOnlyList<Ranked> daily { get; private set; } = [];

    public IReadOnlyList<Ranked> monthly { get; private set; } = [];

    public IReadOnlyList<Asiacupteamstats> asiacupstats { get; private set; } = [];

    public Countdown ramadanranksResetTimerDaily { get; private set; }

    public Countdown ramadanranksResetTimerMonthly { get; private set; }

    public double concuredMiles { get; private set; }

    public double totalMiles { get; private set; }

    /// <summary>The player's way towards the two goals.</summary>
    public int userRamadanXps { get; private set; }

    public int userRamadanDiamonds { get; private set; }

    /// <summary>
    /// SeasonView shows this count, or the monthly one, when the player has no row in the list.
    /// </summary>
    public long ramdanEarningCountDaily { get; private set; }

    public long ramdanEarningCountMonthly { get; private set; }

    /// <summary>The player's cup team; -1 until the server has named one.</summary>
    public int selectedCountryId { get; private set; } = -1;

    public void onUserRamadanRanksSent(Payload answer)
    {
        userRamadanXps = answer["userXps"].Int ?? userRamadanXps;
        userRamadanDiamonds = answer["userDiamonds"].Int ?? userRamadanDiamonds;
        // An answer without a team leaves the choice as it was. One with a team also marks it as
        // chosen, which turns Season.needsTeam false, so joinRanks no longer opens the picker.
        if (answer["userCountryId"].Int is { } team)
        {
            selectedCountryId = team;
            Season.markTeam(isChosen: true);
            Device.Preferences.SetInt(Season.own("asiacupselectedcountryid"), team);
        }

        // Without this entry the two counts stay as they are, instead of being worked out from
        // nothing.
        if (!answer.Has("userRanks"))
            return;
        ramdanEarningCountDaily = Ranklists.ownCount(answer["userRanks"], type => type == Season.daily);
        ramdanEarningCountMonthly = Ranklists.ownCount(answer["userRanks"], type => type == Season.monthly);
    }

    /// <summary>
    /// Everything that can refuse the answer is checked before the first assignment, so a refused
    /// one changes no property. Both remaining times are required, as the timers decide when lists
    /// must be fetched again.
    /// </summary>
    bool getDataFromJSON(Payload lists)
    {
        var ofDay = Ranklists.read(lists["ramadanDailyRanks"], Ranklists.plain);
        var ofMonth = Ranklists.read(lists["ramadanMonthlyRanks"], Ranklists.plain);
        if (!Ranklists.areUsable(ofDay, ofMonth)
            || lists["dailyRemainingTime"].Long is not { } dayLeft
            || lists["monthlyRemainingTime"].Long is not { } monthLeft)
        {
            return false;
        }

        // One list may be null here; the former one then stays.
        daily = ofDay ?? daily;
        monthly = ofMonth ?? monthly;
        // The server sends the time left, not an end date, so the countdown starts as the answer
        // is read.
        ramadanranksResetTimerDaily = Countdown.Of(dayLeft);
        ramadanranksResetTimerMonthly = Countdown.Of(monthLeft);
        concuredMiles = lists["conqueredMiles"].Number ?? concuredMiles;
        totalMiles = lists["totalMiles"].Number ?? totalMiles;
        // The standings arrive as text that holds JSON of its own, so they are parsed a second
        // time.
        if (state.season.asiaCupEnabled)
            asiacupstats = Payload.Parse(lists["countryRanks"].OnlyText).ListOf(Asiacupteamstats.read) ?? asiacupstats;
        // Asked after each accepted answer, so that the player's own numbers are renewed along
        // with the lists.
        new Linerequest("sendUserRamadanRanks", Json.empty, "userRamadanRanksSent") { isHarmlessTwice = true }.ask();
        return true;
    }
}

/// <summary>How a cup team stands.</summary>
public sealed record Asiacupteamstats(int id, string countryName, long users, long stars)
{
    /// <summary>
    /// A team without an id is dropped, while a missing name becomes empty and missing counts
    /// become 0.
    /// </summary>
    public static Asiacupteamstats? read(Payload team) =>
        team["id"].Int is { } id ? new(id, team["name"].Text ?? "", team["users"].Long ?? 0, team["stars"].Long ?? 0) : null;
}
