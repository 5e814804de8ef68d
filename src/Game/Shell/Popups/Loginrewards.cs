/*
 * Keeps a new account's gifts out of the purses' display until a card has shown them and coins and
 * gems have flown up. Created offers the popup to the lobby's queue, and Update starts holdBack as
 * soon as the popup is queued. Both routines share bar.onTheWay: holdBack fills it, and
 * showLoginRewardPanel stops holdBack so that flyToPurses can count it down to zero. The show ends
 * by closing the card and leaving the queue, which lets the next popup come.
 */
using Avalonia;
using Avalonia.Controls;
using Avalonia.Layout;

namespace Game;

/// <summary>
/// Shows a new player the sign-up gift flying into the purses. The profile already counts it, so the top bar holds it back until then.
/// It takes no taps: the player may start a game meanwhile.
/// </summary>
public sealed class Loginrewards : Component
{
    const double secondsToRead = .7;
    const double secondsToLinger = .4;
    const int things = 10;

    /// <summary>If something keeps the popup from opening, the purses show the truth after this time.</summary>
    const double longestHoldingBack = 1.5;

    readonly StackPanel amounts = new() { Classes = { "row" }, Spacing = 16, HorizontalAlignment = HorizontalAlignment.Center };
    readonly Image box = new() { Source = Art.Picture("gift"), Height = 96, Margin = new Thickness(0, -62, 0, 0) };
    readonly PanelAnimManager<Slab> card;
    Routine? holdingBack;

    public Loginrewards() => card = new(this, Level.OnPage, build);

    static List<Rewarditem> gifts => state.loginRewards;

    static Navigationbar bar => Navigationbar.navigationBar!;

    protected override void Created() => Popups.offer(this, "loginrewards", () => Run(showLoginRewardPanel));

    protected override void Update(float seconds)
    {
        // Nothing sets holdingBack to null again, so the amounts are held back once in this
        // component's life, however often this is asked.
        if (holdingBack is null && state.checkPanelExisInPanelQueue("loginrewards"))
            holdingBack = Run(holdBack);
    }

    static long total(string name) => gifts.Where(gift => gift.name == name).Sum(gift => (long)gift.quantity);

    async Task holdBack()
    {
        bar.onTheWay = (total(Rewarditem.coins), total(Rewarditem.diamonds));
        // The time limit counts only from the loaded lobby, so a slow login doesn't use it up.
        await Until(() => connection.isLobbyLoaded);
        await Seconds(longestHoldingBack);
        bar.onTheWay = default;
    }

    async Task showLoginRewardPanel()
    {
        // Stopped before its last line, holdBack leaves onTheWay filled. If it has already run
        // out, onTheWay is zero and the landings change nothing.
        holdingBack?.Stop();
        connection.CallFireBase("first_time_login_reward_panel_displayed");
        amounts.Children.Clear();
        amounts.Children.AddRange(gifts.Select(gift => gift.asAmount(fontSize: 24)).OfType<Control>());
        card.open();
        await card.view.Pop();
        await Seconds(secondsToRead);
        await flyToPurses();
        await Seconds(secondsToLinger);
        hideLoginRewardPanel();
    }

    void hideLoginRewardPanel()
    {
        card.close();
        state.removePanelInstanceFromPanelQueue();
    }

    Task flyToPurses()
    {
        var home = Main.main_!.view;
        var (coins, diamonds) = bar.onTheWay;
        // Multiplies before it divides, so the last landing leaves exactly zero: of 500 coins, 3
        // landings out of 10 leave 350, and 10 leave 0. The coin flight alone reports landings, so
        // it counts the diamonds down too.
        void landed(int count) =>
            Navigationbar.navigationBar?.onTheWay = (coins - coins * count / things, diamonds - diamonds * count / things);
        // With a layer on top there is no flight and no sound; the purses get the whole gift at
        // once.
        if (Client.window.layers.Top is not null)
        {
            landed(things);
            return Task.CompletedTask;
        }

        Sounds.sounds.playCoinsCollectionSound();
        return Task.WhenAll(
            Flight.Coins(box, home.totalCoins, things, landed),
            Flight.Of(Art.Picture("gem"), box, home.totalDiamonds, total(Rewarditem.diamonds) > 0 ? things / 2 : 0));
    }

    Slab build()
    {
        var title = new Lettering { Classes = { "title" } };
        title.say("Welcome! This is for you");
        return new Slab
        {
            Margin = new Thickness(0, 214, 0, 0),
            Padding = new Thickness(26, 14, 26, 18),
            HorizontalAlignment = HorizontalAlignment.Center,
            VerticalAlignment = VerticalAlignment.Top,
            CornerRadius = new CornerRadius(28),
            Lip = 7,
            Shade = 2,
            Tone = Tone.Cream,
            Child = new StackPanel { Spacing = 12, Children = { box, title, amounts } },
        };
    }
}
