/*
 * Feeds a Field by paste, by text input and by Enter, and checks the text it keeps and what it
 * raises. KitScenes.Show puts the control into the test's window and returns it, and it needs the
 * focus before any input. The alias for Key is there because Avalonia.Input has a Key too.
 */
using Avalonia.Controls;
using Avalonia.Headless;
using Avalonia.Input;
using Key = Kit.Key;

namespace Game.Tests;

public sealed class FieldTests
{
    /// <summary>
    /// Length counts UTF-16 units, at most 20. Nineteen letters and an emoji of 2 make 21, so the
    /// emoji goes; 18 and a thumb with its skin tone (4) make 22, so both halves go rather than
    /// leaving a thumb of another colour. A family is 4 × 2 + 3 joiners = 11, so after 9 letters
    /// one fits exactly. A run of line breaks becomes one space, and none is left at the end.
    /// </summary>
    [AvaloniaTheory]
    [InlineData("one\r\ntwo\vthree\u2028\n four\n", "one two three  four")]
    [InlineData(" and more", " and more")]
    [InlineData("A line of nineteen.😄", "A line of nineteen.")]
    [InlineData("A thumb up, brown:👍🏾", "A thumb up, brown:")]
    [InlineData("A family:👩‍👩‍👧‍👦👩‍👩‍👧‍👦", "A family:👩‍👩‍👧‍👦")]
    [InlineData("A line of twenty two.", "A line of twenty two")]
    public void What_is_pasted_or_comes_from_an_input_method_is_one_line_and_ends_with_a_whole_letter(string text, string line)
    {
        using var game = new Testgame();
        var field = KitScenes.Show(game, new Field { MaxLength = 20 });
        field.Focus();
        game.Paste(text);
        Assert.Equal(line, field.Text);

        // With all selected, the typed text replaces the pasted one, so the same limit is tested
        // by the second way in.
        game.Act(field.SelectAll);
        game.Act(() => game.Window.KeyTextInput(text));
        Assert.Equal(line, field.Text);
    }

    /// <summary>As Windows types it.</summary>
    [AvaloniaFact]
    public void An_emoji_that_comes_in_two_halves_is_taken_whole_or_not_at_all()
    {
        using var game = new Testgame();
        var field = KitScenes.Show(game, new Field { MaxLength = 4 });
        field.Focus();

        // Looping over chars splits each emoji into its two surrogates. "a" and the first emoji
        // take 3 of the 4 units, the second would make 5 and is dropped, and "b" still fits.
        foreach (char half in "a😄😂b")
            game.Act(() => game.Window.KeyTextInput($"{half}"));

        Assert.Equal("a😄b", field.Text);
    }

    [AvaloniaTheory]
    [InlineData(RawInputModifiers.None, 1)]
    [InlineData(RawInputModifiers.Shift, 0)]
    [InlineData(RawInputModifiers.Control, 0)]
    [InlineData(RawInputModifiers.Alt, 0)]
    public void Only_Enter_alone_sends(RawInputModifiers with, int expected)
    {
        using var game = new Testgame();
        var own = new Field { Text = "half a" };
        var form = new Field { Text = "half a" };
        var key = new Key { Content = "Save", IsDefault = true };
        KitScenes.Show(game, new StackPanel { Children = { own, form, key } });
        int sent = 0, saved = 0;
        // Only this field has a listener. Its Enter must not also click the default key: one Enter
        // in each field gives one sent and one saved, not two saved.
        own.Submitted += (_, _) => sent++;
        key.Click += (_, _) => saved++;

        foreach (var field in (Field[])[own, form])
        {
            field.Focus();
            game.Window.KeyPressQwerty(PhysicalKey.Enter, with);
            game.Window.KeyReleaseQwerty(PhysicalKey.Enter, with);
        }

        Assert.Equal((expected, expected), (sent, saved));
        Assert.Equal(("half a", "half a"), (own.Text, form.Text));
    }
}
