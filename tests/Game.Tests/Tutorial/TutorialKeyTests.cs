/*
 * Goes through the tutorial with the keyboard alone, apart from stray clicks and the tap on Stay.
 * Each test enters by TakeTutorial and checks that keys reach the current lesson, and that a
 * question about leaving can be turned down without losing it.
 */
using Avalonia.Headless;
using Avalonia.Input;

namespace Game.Tests;

public sealed class TutorialKeyTests
{
    [AvaloniaTheory]
    [InlineData(PhysicalKey.Space, false)]
    [InlineData(PhysicalKey.Enter, false)]
    [InlineData(PhysicalKey.Space, true)]
    [InlineData(PhysicalKey.Enter, true)]
    public void One_key_leads_through_all_lessons_up_to_the_line_that_is_written(PhysicalKey key, bool clicksBesideIt)
    {
        using var game = new Testgame().TakeTutorial();
        int presses = 0;
        PressUntil(key, () => game.Sees("Now Press the send button"));
        // From the send button on Enter is used, whichever key the row names.
        PressUntil(PhysicalKey.Enter, () => game.Tracked().Contains("tutorial_completed"));

        void PressUntil(PhysicalKey pressed, Func<bool> hasHappened)
        {
            // The press sits inside the condition, so every check presses once first and then
            // looks.
            game.PassUntil(() =>
            {
                // The count runs on through both calls and rises only in rows with clicks: presses
                // 7, 14, 21 and so on are preceded by one.
                if (clicksBesideIt && ++presses % 7 == 0)
                    game.ClickAt(new(20, 168));
                game.Press(pressed);
                return hasHappened();
            }, atMost: 200);
        }
    }

    [AvaloniaFact]
    public void Tab_leads_to_the_lesson_first_and_skipping_by_key_is_asked_for()
    {
        using var game = new Testgame().TakeTutorial();
        game.Names();
        game.Window.KeyPressQwerty(PhysicalKey.Tab, RawInputModifiers.None);
        Assert.Equal(game.Tutorial.table.seat(0).die, game.Window.FocusManager.GetFocusedElement());

        game.Window.KeyPressQwerty(PhysicalKey.Tab, RawInputModifiers.None);
        game.Press(PhysicalKey.Enter);
        game.PassUntil(() => game.CanTap("Stay"), atMost: 1);
        game.Tap("Stay");
        game.Pass(1);
        Assert.True(game.CanTap("Roll the dice"));
    }

    [AvaloniaFact]
    public void Escape_in_the_middle_of_the_lessons_asks_and_takes_the_question_back()
    {
        using var game = new Testgame().TakeTutorial();
        game.FollowTutorial("Now Tap on tongue emoji to show");

        game.Press(PhysicalKey.Escape);
        game.PassUntil(() => game.CanTap("Stay"), atMost: 1);
        // The second Escape answers the question itself; the lesson's own button must then work
        // again.
        game.Press(PhysicalKey.Escape);
        game.Pass(1);

        Assert.True(game.CanTap("Tongue emoji"));
    }
}
