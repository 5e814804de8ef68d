/*
 * Decides when two popups about the free rewards are queued, and shows them when their turn comes:
 * a lesson panel, and a hand beside the free gifts key. One stored status drives both. At 1 the
 * lesson may be queued; at 2, written as the lesson is shown, the lesson is over and the hand may
 * come. offerHints registers the two show routines and raises the status when the shop tab is
 * shown, while the two checks only add to the queue.
 */
using Avalonia;
using Avalonia.Layout;

namespace Game;

// The lesson on free rewards, shown once, and after it the hand that points at their key once a day.
public sealed partial class DailyTasksManager
{
    const string statusPreference = "adtutorialwatchstatus";
    const string visitPreference = "uservisitedrewardedadssection";
    const string hintPreference = "utcforfreereward";
    const int lessonIsDue = 1;
    const int lessonWasShown = 2;
    const int enoughCoins = 500;
    const int enoughGems = 3;
    const double hintSeconds = 5;
    const double secondsBetweenHints = 24 * 60 * 60;

    static int lessonStatus => Device.Preferences.GetInt(statusPreference);

    /// <summary>Says on the key what the player lacks most.</summary>
    static string? message =>
        state.users.coins < enoughCoins ? "Free Coins"
        : state.users.diamonds < enoughGems ? "Free Gems"
        : !state.totalvidoCreditsTime.IsRunning ? "Free Video Credit"
        : null;

    /// <summary>
    /// Built on first use and then reused. Dismissing it and tapping GOT IT both end in
    /// HideRewardPnl, and that close is what showUntilClosed waits for.
    /// </summary>
    PanelAnimManager<Question> RewadTutorialPnl => field ??= new(this, Level.Question, buildLesson) { onDismiss = HideRewardPnl };

    /// <summary>Who has found the videos needs no lesson.</summary>
    public static void changeUserAdsWatchStatus() => Device.Preferences.SetInt(visitPreference, 1);

    /// <summary>The lesson may come from the first look into the shop on, as from the first board. The status only grows.</summary>
    static void CheckShopAdTutorial()
    {
        if (lessonStatus < lessonIsDue)
            Device.Preferences.SetInt(statusPreference, lessonIsDue);
    }

    static void CheckHomebtnAdTotorial()
    {
        // A null message means at least 500 coins, at least 3 gems and running video credit time.
        // With 500 coins and 2 gems it is "Free Gems", so the player still counts as lacking
        // something.
        bool hasEnough = message is null && state.userHaveXpBooster;
        bool knowsVideos = Device.Preferences.GetInt(visitPreference) == 1;
        if (!knowsVideos && !Adshandler.isVipOrPayingUser() && !hasEnough && lessonStatus == lessonIsDue)
            state.addPanelToQueue(Popup.watchadstoearnrewards);
    }

    static void determinFreeRewardHintTime()
    {
        bool isWanted = connection.connected == Connected.Connected && lessonStatus == lessonWasShown && !Adshandler.isVipOrPayingUser();
        // The stored moment is asked last, so a start without a connection or before the lesson
        // doesn't reach it.
        if (isWanted && Storedmoment.isDueAgain(hintPreference, secondsBetweenHints))
            state.addPanelToQueue(Popup.freerewardindicatorafter24hours);
    }

    void offerHints()
    {
        Popups.offer(this, Popup.watchadstoearnrewards, showRewardTurtorialPanel);
        Popups.offer(this, Popup.freerewardindicatorafter24hours, showFreeRewardHintInCaseOfEmpty);
        Signals.tabShown.Listen(this, tab =>
        {
            if (tab == Tab.shop)
                CheckShopAdTutorial();
        });
    }

    Task showRewardTurtorialPanel()
    {
        // Written before the panel opens, so a player who quits during the lesson doesn't get it
        // again: the check wants the status to be exactly 1.
        Device.Preferences.SetInt(statusPreference, lessonWasShown);
        return RewadTutorialPnl.showUntilClosed();
    }

    void HideRewardPnl() => RewadTutorialPnl.close();

    Question buildLesson()
    {
        var lesson = new Question { Picture = Art.Picture("credits-2") };
        lesson.sayTitle("Free Rewards");
        lesson.say("Every day there are videos that bring you coins, gems and more. Look for the gift on the home page.");
        lesson.sayYes("GOT IT", HideRewardPnl);
        return lesson;
    }

    async Task showFreeRewardHintInCaseOfEmpty()
    {
        var main = Main.main_!;
        var handHintForfreeReward = new PointingHand
        {
            Width = 64,
            Margin = new Thickness(66, 124, 0, 0),
            HorizontalAlignment = HorizontalAlignment.Left,
            VerticalAlignment = VerticalAlignment.Top,
        };
        main.view.homeContent.Children.Add(handHintForfreeReward);
        main.view.freeGiftsKey.say(message ?? "Free Rewards");
        bool isFollowed = false;
        main.view.freeGiftsKey.Click += follow;
        // Tied to the end of the routine, so the handler, the hand and the changed label are
        // undone even if the routine is stopped during the wait below.
        Routine.AtEnd(() =>
        {
            main.view.freeGiftsKey.Click -= follow;
            main.view.homeContent.Children.Remove(handHintForfreeReward);
            main.view.freeGiftsKey.say("Free Rewards");
        });
        // Ends at the tap or after five seconds, whichever comes first.
        await Until(() => isFollowed, hintSeconds);

        void follow(object? key, EventArgs tap) => isFollowed = true;
    }
}
