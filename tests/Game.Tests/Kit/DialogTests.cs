using Avalonia.Automation.Peers;

namespace Game.Tests;

public sealed class DialogTests
{
    [AvaloniaTheory]
    [InlineData("gifts-sign-up", "Welcome gift", "Welcome! This is for you. Coins. 25K. Gems. 50. 0. 0")]
    [InlineData("ads-leave", "Do you want to close Zozi Nuzo?", "Ad. Wear the crown. 5. Shop")]
    [InlineData("tutorial-0-offer", "New here?", "Learn the game by playing it. It takes two minutes")]
    [InlineData("settings-language", "Language", "")]
    [InlineData("profile-own", "My profile", "")]
    public void A_screen_reader_begins_with_the_title_and_ends_with_the_advertisement(string scene, string title, string rest)
    {
        using var game = Gallery.Open(scene, Language.english);
        game.Names();
        var dialog = ControlAutomationPeer.CreatePeerForElement(game.Window.layers.Top!);
        Assert.Equal((title, rest), (dialog.GetName(), $"{dialog.GetHelpText()}"));
    }
}
