using Avalonia.Controls;
using Avalonia.Headless;

namespace Game.Tests;

/// <summary>People at a desk write, click on something beside it, and write on.</summary>
public sealed class WriteAndClickTests
{
    /// <summary>Above all that is on the page.</summary>
    const string emptyPart = "";

    [AvaloniaTheory]
    [InlineData("clubs-room", "Follow")]
    [InlineData("clubs-room", "Mute all")]
    [InlineData("clubs-room", emptyPart)]
    [InlineData("clubs-room-seated", "Mute my microphone")]
    [InlineData("clubs-search", emptyPart)]
    [InlineData("chat-talk", "Emojis")]
    [InlineData("chat-talk", emptyPart)]
    [InlineData("social-finder", emptyPart)]
    [InlineData("profile-name", "Save")]
    [InlineData("profile-report", "Submit")]
    [InlineData("lobby-code", "OK")]
    [InlineData("cash-form", emptyPart)]
    [InlineData("signin-page", "Create")]
    public void Who_writes_and_clicks_beside_the_field_writes_on(string scene, string clicked)
    {
        using var game = Gallery.Open(scene, Language.english);
        var field = game.Usable().Select(key => key.Owner).OfType<TextBox>().First();
        game.ClickOn(field);
        field.SelectAll();
        game.TypeOn("bastard ");

        if (clicked == emptyPart)
            game.ClickAt(new(270, 4));
        else
            game.ClickOn(clicked);
        game.Pass(.5);
        game.TypeOn("say so");

        Assert.Equal("bastard say so", field.Text);
    }

    [AvaloniaTheory]
    [InlineData("clubs-room")]
    [InlineData("signin-page")]
    [InlineData("cash-form")]
    [InlineData("clubs-room-counts")]
    public void What_opens_for_writing_has_the_keyboard_in_its_field(string scene)
    {
        using var game = Gallery.Open(scene, Language.english);
        var field = game.Usable().Select(key => key.Owner).OfType<TextBox>().First();

        game.Window.KeyTextInput("5");

        Assert.EndsWith("5", field.Text);
    }

    [AvaloniaFact]
    public void After_a_gift_the_line_in_the_room_goes_on()
    {
        using var game = new Testgame().EnterRoom();
        game.TypeOn("one ");
        game.ClickOn("Gifts");
        game.ClickOn("Close");
        game.TypeOn("more");

        Assert.Equal("one more", game.Find<ClubroomView>().messageField.Text);
    }
}
