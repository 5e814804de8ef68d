using Avalonia;
using Avalonia.Controls;

namespace Game;

public enum Adoutcome
{
    paid,
    skipped,
    failed,
}

/// <summary>The step that every offer shares: watch an ad, and get something for it.</summary>
public static class Adstep
{
    /// <summary>Shows one rewarded ad, and calls back exactly once with how it ended. Null while nothing can show one.</summary>
    static Action<AdName, Action<Adoutcome>>? showAd;

    static Func<bool>? isShowing;

    static int watched;

    /// <summary>An ad runs that may earn something, or whoever offered it is about to hand that over.</summary>
    public static bool isWatched => watched > 0;

    /// <summary>An ad of any kind fills the window.</summary>
    public static bool isOnScreen => isShowing?.Invoke() == true;

    /// <summary>From now on every key with the sign of a film says what that means, and is not pressed by Enter from elsewhere.</summary>
    public static void explainSigns() => Key.IconProperty.Changed.AddClassHandler<Key>((key, change) =>
    {
        var film = Art.Icon("video");
        if (change.NewValue == film || change.OldValue == film)
            explain(key, startsAd: change.NewValue == film);
    });

    /// <summary>For a key that has the sign beside it, or another one.</summary>
    public static void explain(Key key, bool startsAd = true)
    {
        key.Explain(startsAd ? () => Words.of("Starts an ad") : null);
        key.Classes.Set("costly", startsAd);
    }

    /// <summary>The ads layer says how an ad is shown, for as long as it lives.</summary>
    public static void offer(Component owner, Action<AdName, Action<Adoutcome>> show, Func<bool>? isOpen = null)
    {
        showAd = show;
        isShowing = isOpen;
        owner.WhenDestroyed(() =>
        {
            showAd = null;
            isShowing = null;
        });
    }

    /// <summary>
    /// Locks the keys, shows the ad, and says on the banner why if it paid nothing. Await it in a routine: it is over when the ad is gone.
    /// </summary>
    /// <param name="earn">Claims and credits. It runs for a watched ad even if the routine is gone, so it touches no view.</param>
    /// <param name="keys">The first one shows that it is busy.</param>
    public static async Task<bool> watch(Component owner, AdName purpose, Action earn, params Control[] keys) =>
        await outcomeOf(owner, purpose, earn, keys) == Adoutcome.paid;

    /// <summary>As <see cref="watch"/>, for an offer that treats a skipped ad and a failed one differently.</summary>
    public static async Task<Adoutcome> outcomeOf(Component owner, AdName purpose, Action earn, params Control[] keys)
    {
        Adoutcome? outcome = null;
        var unlock = Routine.AtEnd(lockKeys(keys));
        watched++;
        var leave = Routine.AtEnd(() => watched--);
        if (showAd is null)
            end(Adoutcome.failed);
        else
            showAd(purpose, end);

        await owner.Until(() => outcome is not null && !isOnScreen);
        unlock.RunNow();
        state.After(0, leave.RunNow);
        return outcome!.Value;

        void end(Adoutcome how)
        {
            outcome = how;
            if (how == Adoutcome.paid)
                Log.Guard(earn);
            else
                tell(how == Adoutcome.skipped ? "Ad Skipped" : "Loading Failed, Try Again...!");
        }
    }

    static void tell(string notice) => Genericbanner.banner.hideNotificationBanner(
        notice, Scenemanager.onBoard ? Genericbanner.longSeconds : Genericbanner.usualSeconds);

    /// <summary>The result unlocks them.</summary>
    static Action lockKeys(Control[] keys)
    {
        var open = keys.Where(key => key.IsEnabled).ToList();
        var busy = keys.FirstOrDefault() as Key;
        open.ForEach(key => key.IsEnabled = false);
        busy?.IsBusy = true;
        return () =>
        {
            open.ForEach(key => key.IsEnabled = true);
            busy?.IsBusy = false;
        };
    }
}
