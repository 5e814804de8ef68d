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

    /// <summary>If something keeps the popup from opening, the purses show the truth after this time.</summary>
    const double longestHoldingBack = 1.5;

    readonly StackPanel amounts = new() { Classes = { "row" }, Spacing = 16, HorizontalAlignment = HorizontalAlignment.Center };
    readonly Image box = new() { Source = Art.Picture("gift"), Height = 96, Margin = new Thickness(0, -62, 0, 0) };
    readonly PanelAnimManager<Slab> card;
    Routine? holdingBack;

    public Loginrewards() => card = new(this, Level.OnPage, build);

    static List<Rewarditem> gifts => state.loginRewards;

    protected override void Created()
    {
        Popups.offer(this, Popup.loginrewards, showLoginRewardPanel);
        Signals.ownProfile.Listen(this, _ =>
        {
            if (holdingBack is null && state.checkPanelExisInPanelQueue(Popup.loginrewards))
                holdingBack = Run(holdBack);
        });
    }

    async Task holdBack()
    {
        purse.holdBack(gifts);
        await Seconds(longestHoldingBack);
    }

    async Task showLoginRewardPanel()
    {
        holdingBack?.Stop();
        var underWay = purse.holdBack(gifts);
        Routine.AtEnd(card.close);
        connection.CallFireBase("first_time_login_reward_panel_displayed");
        amounts.Children.Clear();
        amounts.Children.AddRange(gifts.Select(gift => gift.asAmount(fontSize: 24)).OfType<Control>());
        card.open();
        await card.view.Pop();
        await Seconds(secondsToRead);
        if (Client.window.layers.Top is null)
            await underWay.flyFrom(box);
        underWay.release();
        await Seconds(secondsToLinger);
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
