/*
 * Drives the game's window headlessly with clicks and keys and checks that the keyboard focus is
 * where a writer expects it. A test opens a named scene through Gallery or walks there with
 * Testgame, finds its field among the usable controls or in a view, and then sends input. Most
 * checks rest on typing without clicking the field again: if the focus were lost or the text newly
 * selected, the field would end up with other content.
 */
using Avalonia.Controls;
using Avalonia.Headless;
using Avalonia.Input;

namespace Game.Tests;

/// <summary>People at a desk write, click on something beside it, and write on.</summary>
public sealed class WriteAndClickTests
{
    /// <summary>Above all that is on the page.</summary>
    const string EmptyPart = "";

    /// <summary>
    /// Each row pairs a scene with something beside its field: a named control, or EmptyPart for a
    /// bare spot of the page.
    /// </summary>
    [AvaloniaTheory]
    [InlineData("clubs-room", "Follow")]
    [InlineData("clubs-room", "Mute all")]
    [InlineData("clubs-room", EmptyPart)]
    [InlineData("clubs-room-seated", "Mute my microphone")]
    [InlineData("clubs-search", EmptyPart)]
    [InlineData("chat-talk", "Emojis")]
    [InlineData("chat-talk", EmptyPart)]
    [InlineData("social-finder", EmptyPart)]
    [InlineData("profile-name", "Save")]
    [InlineData("profile-report", "Submit")]
    [InlineData("cash-form", EmptyPart)]
    [InlineData("signin-page", "Create")]
    public void Who_writes_and_clicks_beside_the_field_writes_on(string scene, string clicked)
    {
        using var game = Gallery.Open(scene, Language.english);
        var field = game.Usable().Select(key => key.Owner).OfType<TextBox>().First();
        game.ClickOn(field);
        // Whatever the scene has already put into the field is selected, so the first typing
        // replaces it and the final text can be compared as a whole.
        field.SelectAll();
        game.TypeOn("bastard ");

        if (clicked == EmptyPart)
            game.ClickAt(new(270, 4));
        else
            game.ClickOn(clicked);
        // Time passes before the writing goes on, so that a focus change set off by the click has
        // happened by then.
        game.Pass(.5);
        game.TypeOn("say so");

        // Both halves must be there. Lost focus would leave only the first, and a selection made
        // anew by the click would leave only the second.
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

        // The key goes to the window and not to the field, so it arrives only if the field already
        // has the focus.
        game.Window.KeyTextInput("5");

        // Only the end is compared, since a scene may open with text in its field.
        Assert.EndsWith("5", field.Text);
    }

    [AvaloniaFact]
    public void After_a_gift_the_line_in_the_room_goes_on()
    {
        using var game = new Testgame().EnterRoom();
        game.TypeOn("one ");
        game.ClickOn("Gifts");
        game.ClickOn("Close");
        // The room's field is not clicked again after the gifts are closed; the focus must have
        // come back by itself, with the caret behind "one ".
        game.TypeOn("more");

        Assert.Equal("one more", game.Find<ClubroomView>().messageField.Text);
    }

    [AvaloniaFact]
    public void Escape_folds_the_banks_and_loses_nothing_of_the_form()
    {
        using var game = new Testgame().GoHome().OpenDashboard().JoinProgramme();
        game.TapEach("Bank account");
        // No field is clicked before this, so the name must land in the first field of the form,
        // which is where the last assertion looks for it.
        game.TypeOn("layla");
        game.ClickOn("Select Your Bank");

        game.Press(PhysicalKey.Escape);

        // Escape may close only the innermost thing, the list of banks: the bank can no longer be
        // tapped, yet the form is still there with its text.
        Assert.False(game.CanTap(Testgame.PlayBank));
        Assert.Equal("layla", game.Find<BankformView>().scrollContent.Children.OfType<FormfieldView>().First().value);
    }

    [AvaloniaFact]
    public void What_was_pasted_with_a_blank_at_its_end_is_taken_without_it()
    {
        using var game = new Testgame().GoHome().OpenDashboard().JoinProgramme();
        game.TapEach("Bank account");
        game.Type("Account title", Testgame.TypedName);
        // One blank here and two after the email, so trimming has to cope with more than a single
        // one.
        game.Type("Account number", Testgame.TypedNumber + " ");
        game.Type("Email", Testgame.TypedEmail + "  ");
        game.TapEach("Select Your Bank", Testgame.PlayBank, "Submit");

        // The wait is the check: the message must appear within three seconds, which takes a form
        // that accepted all its fields.
        game.PassUntil(() => game.Sees("Banking Information Submitted Successfully!"), 3);
    }

    [AvaloniaTheory]
    [InlineData("lobby-code")]
    [InlineData("vip-join-by-id")]
    [InlineData("cash-code")]
    public void The_next_code_takes_the_place_of_a_refused_one(string scene)
    {
        using var game = Gallery.Open(scene, Language.english);
        // Single also demands that the scene has exactly one usable field of this kind.
        var field = game.Usable().Select(key => key.Owner).OfType<Field>().Single();
        game.ClickOn(field);
        field.SelectAll();
        game.TypeOn("x");
        game.Press(PhysicalKey.Enter);
        // Gives the refusal time to arrive before the next code is begun.
        game.Pass(2);

        game.Window.KeyTextInput("7");

        // The refused "x" must be gone without a click or a deletion; if it had stayed, the field
        // would read "x7" or "7x".
        Assert.Equal("7", field.Text);
    }

    [AvaloniaFact]
    public void Who_chooses_a_bank_by_keys_goes_on_from_there()
    {
        using var game = new Testgame().GoHome().OpenDashboard().JoinProgramme();
        game.TapEach("Bank account");
        // The first round opens the list of banks, the second picks one from it, both with Tab and
        // Enter alone.
        foreach (string name in (string[])["Select Your Bank", Testgame.PlayBank])
        {
            while (game.FocusedName() != name)
                game.Window.KeyPressQwerty(PhysicalKey.Tab, RawInputModifiers.None);
            game.Press(PhysicalKey.Enter);
            game.Pass(1);
        }

        game.Window.KeyPressQwerty(PhysicalKey.Tab, RawInputModifiers.None);

        // After the choice, one Tab must lead to the field that follows the bank. Had the focus
        // been lost with the closed list, Tab would start from somewhere else.
        Assert.StartsWith("Email", game.FocusedName());
    }

    /// <summary>A tab, a choice or a switch that was clicked has the keyboard, and Enter means the page.</summary>
    [AvaloniaTheory]
    [InlineData("vip-host", "4 Players")]
    [InlineData("vip-host", "Blitz")]
    [InlineData("lobby-setup-private", "Play in teams of two")]
    public void After_a_click_on_a_choice_Enter_starts(string scene, string choice)
    {
        using var game = Gallery.Open(scene, Language.english);
        game.ClickOn(choice);
        game.Press(PhysicalKey.Enter);
        // Being seated at a board shows that Enter reached the page's start and did not merely
        // press the clicked choice again.
        game.PassUntil(() => game.SeatedAt is not null, 5);
    }

    /// <summary>
    /// The caret counts in reading order for both scripts, so in Arabic the left arrow raises the
    /// index and in English the right arrow does.
    /// </summary>
    [AvaloniaTheory]
    [InlineData("مرحبا يا ليلى", PhysicalKey.ArrowLeft, PhysicalKey.ArrowRight)]
    [InlineData("Hello my Layla", PhysicalKey.ArrowRight, PhysicalKey.ArrowLeft)]
    public void Ctrl_and_an_arrow_go_through_the_words_the_way_that_the_arrow_points(string text, PhysicalKey on, PhysicalKey back)
    {
        using var game = new Testgame();
        var field = KitScenes.Show(game, new Field { Text = text });
        game.Names();
        field.Focus();
        field.CaretIndex = 0;

        game.Window.KeyPressQwerty(on, RawInputModifiers.Control);
        int first = field.CaretIndex;
        game.Window.KeyPressQwerty(on, RawInputModifiers.Control);
        // The caret stops before each blank: in "Hello my Layla" at 5 and then at 8. The Arabic
        // text has its blanks at the same two places.
        Assert.Equal((text.IndexOf(' '), text.LastIndexOf(' ')), (first, field.CaretIndex));

        game.Window.KeyPressQwerty(back, RawInputModifiers.Control);
        game.Window.KeyPressQwerty(back, RawInputModifiers.Control);
        // Two steps back are enough to reach the start from the second blank.
        Assert.Equal(0, field.CaretIndex);
    }
}
