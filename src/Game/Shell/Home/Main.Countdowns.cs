using Avalonia;
using Avalonia.Controls;
using Avalonia.Layout;

namespace Game;

// The two running times under the top bar: video credit and XP booster.
public sealed partial class Main
{
    const double boosterInfoSeconds = 2;

    readonly PanelAnimManager<Speech> boosterInfoPanel;
    Countdown remainingVideoTime;
    Countdown remainingBoosterTime;
    bool videoIsUnlimited;
    (int video, int booster, bool isUnlimited, Language language)? shownTimes;

    public void SetVideoCreditCountDown(int remSeconds, bool isMember)
    {
        videoIsUnlimited = isMember;
        remainingVideoTime = isMember ? default : startedWith(remSeconds);
    }

    public void SetBoosterTimer(int remSeconds, bool haveBooster) => remainingBoosterTime = haveBooster ? startedWith(remSeconds) : default;

    static Countdown startedWith(int remSeconds) => remSeconds > 0 ? Countdown.Of(remSeconds + 1.0) : default;

    void updateCountdowns()
    {
        var (video, booster) = (remainingVideoTime.WholeSecondsLeft, remainingBoosterTime.WholeSecondsLeft);
        var times = (video, booster, videoIsUnlimited, Words.language);
        if (times == shownTimes)
            return;
        shownTimes = times;
        view.remVideoTimeTxt.Text = videoIsUnlimited ? Words.of("Unlimited") : Durations.text(video, displaySeconds: true);
        view.videoCreditBtn.IsVisible = videoIsUnlimited || video > 0;
        view.remBoosterTimeTxt.Text = booster > 0 ? Durations.text(booster, displaySeconds: true) : Words.of("2X XP");
        view.boosterIAPBtn.IsVisible = booster == 0;
    }

    void OnEnaleBoosterInfo()
    {
        track("Booster_icon_lobby_screen");
        if (boosterInfoPanel.isOpen)
            return;
        boosterInfoPanel.open();
        After(boosterInfoSeconds, boosterInfoPanel.close);
    }

    static Speech buildBoosterInfo()
    {
        var words = new TextBlock { Margin = new Thickness(8, 4) };
        words.say("An XP booster doubles the XP that you earn.");
        return new Speech
        {
            Margin = new Thickness(12, 128, 12, 0),
            HorizontalAlignment = HorizontalAlignment.Left,
            VerticalAlignment = VerticalAlignment.Top,
            PointsUp = true,
            TailAt = .12,
            Child = words,
        };
    }
}
