/*
 * Shows the remaining video credit and XP booster time on the home page, and explains the booster
 * on a tap. Main's Update calls updateCountdowns again and again; it reads both times from the
 * purse and rewrites the controls only if something they depend on differs from shownTimes. The
 * explanation is a separate panel, built by buildBoosterInfo and opened by OnEnaleBoosterInfo.
 */
using Avalonia;
using Avalonia.Automation;
using Avalonia.Controls;
using Avalonia.Layout;

namespace Game;

// The two running times under the top bar: video credit and XP booster.
public sealed partial class Main
{
    const double boosterInfoSeconds = 2;
    const int daySeconds = 24 * 60 * 60;
    const int weekSeconds = 7 * daySeconds;

    readonly PanelAnimManager<Speech> boosterInfoPanel;
    (int video, int booster, bool isMember, bool isKnown, Language language)? shownTimes;

    /// <summary>The texts are written anew only when a whole second has passed.</summary>
    void updateCountdowns()
    {
        int video = (int)purse.shown(Rewarditem.videoCredits);
        int booster = (int)purse.shown(Rewarditem.xpBoosters);
        bool isMember = state.users.hasMembership;
        // Membership, loading and language belong to the comparison because each changes what is
        // shown even while both times stand still. shownTimes starts as null, so the first call
        // always writes.
        var times = (video, booster, isMember, connection.isLobbyLoaded, Words.language);
        if (times == shownTimes)
            return;
        shownTimes = times;
        view.runningTimes.IsVisible = connection.isLobbyLoaded;
        view.subscriptionBtn.IsVisible = !isMember;
        SetVideoCreditCountDown(video, isMember);
        SetBoosterTimer(booster);
    }

    void SetVideoCreditCountDown(int remSeconds, bool isMember)
    {
        view.remVideoTimeTxt.Text = isMember ? Words.of("Unlimited") : Durations.text(remSeconds, displaySeconds: true);
        // Members, an empty credit and a week or more all get the plain "video" picture. For
        // others 3600 seconds gives "credits-1" and 90000, being over a day (86400), gives
        // "credits-2".
        bool isCounted = !isMember && remSeconds is > 0 and < weekSeconds;
        view.remVideoTimeTxt.Picture = Art.Picture(!isCounted ? "video" : remSeconds < daySeconds ? "credits-1" : "credits-2");
        AutomationProperties.SetName(view.videoCreditBtn, $"{Words.of("Video credits")} {view.remVideoTimeTxt.Text}".TrimEnd());
    }

    void SetBoosterTimer(int remSeconds)
    {
        string left = Durations.text(remSeconds, displaySeconds: true);
        view.remBoosterTimeTxt.Text = remSeconds > 0 ? left : Words.of("Booster");
        AutomationProperties.SetName(view.boosterBtn, $"{Words.of("XP booster")} {left}".TrimEnd());
        view.remBoosterTimeTxt.Picture = Art.Picture(remSeconds > 0 ? "boosters-1" : "bolt");
        view.boosterFlash.IsVisible = remSeconds > 0;
        // The buying key appears once the booster has run out, when the label reads "Booster"
        // instead of a time.
        view.boosterIAPBtn.IsVisible = remSeconds == 0;
    }

    void OnEnaleBoosterInfo()
    {
        connection.CallFireBase("Booster_icon_lobby_screen");
        // A tap while the panel is open is still reported to analytics but doesn't open it again.
        if (!boosterInfoPanel.isOpen)
            boosterInfoPanel.openFor(boosterInfoSeconds);
    }

    static Speech buildBoosterInfo()
    {
        var words = new TextBlock { Margin = new Thickness(8, 4) };
        words.say("An XP booster doubles the XP that you earn.");
        // Polite lets a screen reader finish what it is saying before it reads this text.
        AutomationProperties.SetLiveSetting(words, AutomationLiveSetting.Polite);
        return new Speech
        {
            Margin = new Thickness(12, 116, 12, 0),
            HorizontalAlignment = HorizontalAlignment.Left,
            VerticalAlignment = VerticalAlignment.Top,
            PointsUp = true,
            TailAt = .12,
            Child = words,
        };
    }
}
