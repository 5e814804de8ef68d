/*
 * Brings a test game to the rankings, the league and the season events for drawing. The helpers at
 * the end carry most of the work: Ranked gives the player a standing, Open picks a list, ShowAfter
 * lets days go by until a popup comes, and InEvent opens the season tab with some xp earned. A
 * season is chosen before going home, and a popup is allowed before the return that brings it up.
 * Scenes that show other players finish with LetFacesLoad so that the pictures are there.
 */
namespace Scenes;

static class RankScenes
{
    const int LeagueXp = 260;

    [Scene("ranks-home")]
    static void Home(Testgame game) => Ranked(game);

    [Scene("ranks-overview")]
    static void Overview(Testgame game) => Ranked(game.InSeason("miles")).TapEach("Rankings");

    [Scene("ranks-overview-cash")]
    static void OverviewWithCash(Testgame game) => game.InSeason("cash").GoHome().TapEach("Rankings");

    [Scene("ranks-failed")]
    static void Failed(Testgame game)
    {
        // Set before going home, so the document fails however early the game asks for it.
        game.World.Wire.Answer("/docs/globalRank.json", 404);
        game.GoHome().TapEach("Rankings");
    }

    [Scene("ranks-expert")]
    static void Expert(Testgame game) => Open(Ranked(game), "Global Expert");

    [Scene("ranks-billionaire")]
    static void Billionaire(Testgame game) => Open(Ranked(game), "Billionaire");

    [Scene("ranks-legend")]
    static void Legend(Testgame game) => Open(game.GoHome(), "League of Legends");

    [Scene("ranks-elite")]
    static void Elite(Testgame game) => Open(game.GoHome(), "RAZE VIVOR");

    [Scene("ranks-rules")]
    static void Rules(Testgame game) => Open(game.GoHome(), "Rules");

    [Scene("ranks-reward")]
    static void Reward(Testgame game)
    {
        game.GoHome().Earn(xp: 2000);
        // The xp is earned first and the two days pass afterwards, so the reward is for a day that
        // has ended.
        ShowAfter(game, days: 2, Popup.ranksreward);
    }

    [Scene("ranks-reward-shared")]
    static void RewardShared(Testgame game)
    {
        Reward(game);
        game.TapEach("Share");
    }

    [Scene("ranks-league")]
    static void Standings(Testgame game)
    {
        Ranked(game).ComeBackAfter(days: 7).Earn(coins: 3000).TapEach("League");
        // Two rows past the last promoted place, so that the border between promoted and other
        // players comes into view. It follows the constant if that changes.
        game.Find<Game.Rankedlist>().rows.ScrollTo(League.lastPromotedPlace + 2);
        game.Pass(.5);
    }

    [Scene("ranks-league-first")]
    static void LeagueLeader(Testgame game)
    {
        Ranked(game).TapEach("League");
        game.LetFacesLoad();
    }

    /// <summary>
    /// The message without a body has to come after Ranked and before the tab is opened, so that
    /// the tab is built from what it leaves behind.
    /// </summary>
    [Scene("ranks-league-locked")]
    static void LeagueLocked(Testgame game) => Ranked(game).Hear("leagueSent").TapEach("League");

    [Scene("ranks-league-rewards")]
    static void LeagueRewards(Testgame game) => Ranked(game).TapEach("League", "Rewards, info and rules");

    [Scene("ranks-league-info")]
    static void LeagueInfo(Testgame game) => Ranked(game).ComeBackAfter(days: 2).TapEach("League", "Rewards, info and rules", "Info");

    [Scene("ranks-league-rules")]
    static void LeagueRules(Testgame game) => Ranked(game).TapEach("League", "Rewards, info and rules", "Rules");

    /// <summary>
    /// Zero days: the popup comes from the return itself, with no league week ending in between.
    /// </summary>
    [Scene("ranks-league-unlocked")]
    static void Unlocked(Testgame game) => ShowAfter(Ranked(game), days: 0, Popup.leaguereward);

    [Scene("ranks-league-promoted")]
    static void Promoted(Testgame game) => ShowAfter(Ranked(game), days: 2, Popup.leaguereward);

    /// <summary>
    /// Nine days pass in two steps. The popup is allowed only after the first two, so the one drawn
    /// belongs to the return seven days later, before which nothing more was earned.
    /// </summary>
    [Scene("ranks-league-demoted")]
    static void Demoted(Testgame game) => ShowAfter(Ranked(game).ComeBackAfter(days: 2), days: 7, Popup.leaguereward);

    [Scene("ranks-season-popup")]
    static void Announcement(Testgame game) => Announce(game, "cash");

    [Scene("ranks-season-popup-goals")]
    static void AnnouncementWithGoals(Testgame game) => Announce(game, "goals");

    [Scene("ranks-season-popup-map")]
    static void AnnouncementWithMap(Testgame game) => Announce(game, "miles");

    [Scene("ranks-season")]
    static void Daily(Testgame game) => InEvent(game, "miles");

    [Scene("ranks-season-cash")]
    static void Monthly(Testgame game)
    {
        InEvent(game, "cash").TapEach("Monthly");
        game.LetFacesLoad();
    }

    [Scene("ranks-season-rules")]
    static void SeasonRules(Testgame game) => InEvent(game, "cash").TapEach("Rules");

    [Scene("ranks-season-reward")]
    static void SeasonReward(Testgame game)
    {
        // Allowed before InEvent, whose own return could otherwise meet the popup while it is
        // still held back. InEvent earns 47 xp, so with these 400 the player has 447 from this
        // scene when the day ends.
        game.AllowedPopups.Add(Popup.ramadanranksrewarddisplayed);
        InEvent(game, "cash").Earn(xp: 400).ComeBackTomorrowLoyal().Pass(2);
    }

    [Scene("ranks-miles")]
    static void Miles(Testgame game)
    {
        InEvent(game, "miles").Tap("Miles");
        game.Pass(2);
    }

    /// <summary>
    /// Stops with a team tapped but not confirmed. Cup goes on from here with Confirm, so an extra
    /// tap added here would move Cup and Teams as well.
    /// </summary>
    [Scene("ranks-cup-picker")]
    static void Picker(Testgame game) => game.InSeason("asiacup").GoHome().TapEach("Rankings", "Season", "Pakistan");

    [Scene("ranks-cup")]
    static void Cup(Testgame game)
    {
        Picker(game);
        game.Tap("Confirm");
        game.Pass(1.5);
        game.LetFacesLoad();
    }

    [Scene("ranks-cup-teams")]
    static void Teams(Testgame game)
    {
        Cup(game);
        game.TapEach("Teams");
    }

    /// <summary>
    /// Coming back after zero days starts the game again with the earnings behind it, while the
    /// clock stays on the same day. A day's jump here would shift the day counts of the league
    /// scenes.
    /// </summary>
    static Testgame Ranked(Testgame game) => game.GoHome().Earn(LeagueXp, coins: 24_000).ComeBackAfter(days: 0);

    /// <summary>
    /// The list is named by its label in the rankings. The game must already be home, since the
    /// first tap looks for Rankings there.
    /// </summary>
    static void Open(Testgame game, string list)
    {
        game.TapEach("Rankings", list);
        game.LetFacesLoad();
    }

    /// <summary>
    /// The popup is allowed before the return, because the return is what brings it up. Callers
    /// must have earned what the popup is about beforehand.
    /// </summary>
    static void ShowAfter(Testgame game, double days, Popup popup)
    {
        game.AllowedPopups.Add(popup);
        game.ComeBackAfter(days).Pass(2);
    }

    static void Announce(Testgame game, string kind)
    {
        game.AllowedPopups.Add(Popup.ramadanrankspanel);
        // The season has to be running before the game goes home, and the xp is earned only then,
        // so that it counts within the season.
        game.InSeason(kind).GoHome().Earn().Earn(xp: 5).Pass(2.2);
    }

    static Testgame InEvent(Testgame game, string kind)
    {
        game.InSeason(kind).GoHome().TapEach("Rankings", "Season");
        // The first visit sees the event before anything is earned. Coming back leaves the tab, so
        // it is opened a second time, now with 47 xp.
        game.Earn(xp: 47).ComeBackAfter(days: 0).TapEach("Rankings", "Season");
        game.LetFacesLoad();
        return game;
    }
}
