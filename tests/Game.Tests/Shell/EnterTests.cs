/*
 * Guards what the keyboard can set off by itself. The first test reads the default key of many
 * scenes without pressing it; the others press real keys and look at what follows. They cover
 * focus moved on purpose, modifier keys, and a second Enter that comes too soon after the first
 * and would hit whatever has just appeared.
 */
using Avalonia.Headless;
using Avalonia.Input;

namespace Game.Tests;

/// <summary>Enter alone never pays, starts an ad or settles something for good.</summary>
public sealed class EnterTests
{
    /// <summary>Null: nothing.</summary>
    [AvaloniaTheory]
    [InlineData("store-payment", null)]
    [InlineData("store-vip", null)]
    [InlineData("store-vip-payment", null)]
    [InlineData("store-offer-special", null)]
    [InlineData("store-offer-on-board", "OK")]
    [InlineData("store-dice-question", null)]
    [InlineData("home-video-credits", null)]
    [InlineData("clubs-room-join", null)]
    [InlineData("clubs-room-gifts", null)]
    [InlineData("clubs-store-theme", null)]
    [InlineData("picture-avatars", null)]
    [InlineData("gifts-sign-up", "Collect")]
    [InlineData("gifts-chest-summary", "Collect")]
    [InlineData("gifts-picks-picked", "Collect")]
    [InlineData("gifts-videos", null)]
    [InlineData("ads-end-wheel", null)]
    [InlineData("ads-end-double", "Claim")]
    [InlineData("ads-mystery", null)]
    [InlineData("ads-props-both", null)]
    [InlineData("cash-country", null)]
    [InlineData("cash-confirm", null)]
    [InlineData("cash-frozen", null)]
    [InlineData("cash-invitation", "Have a look")]
    [InlineData("ranks-cup-picker", null)]
    [InlineData("link-question", null)]
    [InlineData("lobby-setup", "Start")]
    public void Enter_takes_the_harmless_key_or_nothing(string scene, string? expected)
    {
        using var game = Gallery.Open(scene, Language.english);
        game.Names();
        var key = game.Window.layers.DefaultKey;
        // Uses the name that assistive tools get, so a key without visible text can be compared
        // too.
        Assert.Equal(expected, key is null ? null : Avalonia.Automation.Peers.ControlAutomationPeer.CreatePeerForElement(key).GetName());
    }

    [AvaloniaFact]
    public void Who_leads_the_ring_to_a_price_pays_with_Enter()
    {
        using var game = Gallery.Open("store-payment", Language.english);
        // Without focus on a price, Enter must leave the payment open.
        game.Press(PhysicalKey.Enter);
        game.Pass(1);
        Assert.True(game.CanTap("Pay"));

        // FocusedName may be null while nothing has the focus; the comparison with true counts
        // that as not yet there.
        while (game.FocusedName()?.StartsWith("Pay") != true)
            game.Window.KeyPressQwerty(PhysicalKey.Tab, RawInputModifiers.None);
        game.Press(PhysicalKey.Enter);
        game.Pass(1);

        Assert.False(game.CanTap("Pay"));
    }

    [AvaloniaTheory]
    [InlineData(RawInputModifiers.Alt)]
    [InlineData(RawInputModifiers.Control)]
    [InlineData(RawInputModifiers.Meta)]
    public void With_a_key_of_the_desktop_Enter_and_Space_press_nothing(RawInputModifiers with)
    {
        // The set-up has "Start" as its default key, so a plain Enter would join a board. That
        // makes the missing message below meaningful.
        using var game = Testgame.AtHome().SetUp();
        game.Names();
        // Press and release both carry the modifier, since a key may act on either.
        foreach (var key in (PhysicalKey[])[PhysicalKey.Enter, PhysicalKey.Space])
        {
            game.Window.KeyPressQwerty(key, with);
            game.Window.KeyReleaseQwerty(key, with);
        }

        game.Pass(1);
        Assert.Empty(game.World.Wire.Received("joinPublicBoard"));
    }

    [AvaloniaFact]
    public void A_second_Enter_after_Get_code_leaves_the_mail_open()
    {
        using var game = Gallery.Open("cash-address", Language.english);
        game.Press(PhysicalKey.Enter);
        // Waits for the mail, whose "OK" would be the next thing for Enter to press. The second
        // Enter must not close it unread.
        game.PassUntil(() => game.CanTap("OK"), 2);
        game.Press(PhysicalKey.Enter);
        game.Pass(1);

        Assert.True(game.Sees("You have mail"));
    }

    [AvaloniaFact]
    public void A_second_Enter_after_Stay_starts_no_game()
    {
        using var game = Testgame.AtHome().Host();
        // With Ann admitted the game can be started, so a stray Enter would have something to set
        // off.
        game.Admit("Ann");
        game.Tap("Leave the game");
        game.Pass(.5);

        // The first Enter answers the question with "Stay". The second, a quarter of a second
        // later, must be ignored.
        game.Press(PhysicalKey.Enter);
        game.Pass(.25);
        game.Press(PhysicalKey.Enter);
        game.Pass(1);
        Assert.False(State.board.gameStarted);

        // The block is only brief: after another second Enter starts the game, which also proves
        // that the key was there to be hit.
        game.Press(PhysicalKey.Enter);
        game.PassUntil(() => State.board.gameStarted);
    }
}
