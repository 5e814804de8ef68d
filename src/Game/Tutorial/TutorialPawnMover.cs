/*
 * Keeps the pawn's place on its route and turns a chosen value into a walk. putInNest and putOn
 * set the place for a board; PawnPress moves at once for a single value or opens the bubble for a
 * choice. StartPawnMovement uses up the value, walks the pawn and then lets CheckState decide what
 * follows.
 */
using Avalonia.Controls;
using Rules;

namespace Game;

/// <summary>The one blue pawn that the tutorial plays.</summary>
public sealed class TutorialPawnMover(GamePlayTutorial tutorial)
{
    public const int pawnId = 0;

    static readonly int nest = Squares.Nest(GamePlayTutorial.blueSeat, pawnId);

    /// <summary>From the start square to the middle of the board.</summary>
    static readonly int[] Path = [.. Routes.Ordinary(GamePlayTutorial.blueSeat, pawnId)[1..]];

    int currentIndex;
    bool isPawnhome = true;

    /// <summary>Only the first choice is shown: later any value will do.</summary>
    public Control? bubbleHint => tutorial.DiceItertion == GamePlayTutorial.rollsToLeaveNest ? table.bubbleValues.Children[0] : null;

    TableView table => tutorial.table;

    public void offer()
    {
        table.offer([pawnId]);
        tutorial.hint = table.pawn(pawnId);
    }

    public void putInNest()
    {
        currentIndex = 0;
        isPawnhome = true;
        table.put(pawnId, nest);
    }

    public void putOn(int index)
    {
        currentIndex = index;
        isPawnhome = false;
        table.put(pawnId, Path[index]);
    }

    public void PawnPress()
    {
        if (tutorial.Dices is [var only])
            StartPawnMovement(only);
        else
            table.openBubble(pawnId, tutorial.Dices);
    }

    public void StartPawnMovement(int value)
    {
        if (isPawnhome && value != Dice.Six)
        {
            table.openBubble(pawnId, tutorial.Dices);
            return;
        }

        int targetIndex = isPawnhome ? currentIndex : currentIndex + value;
        // A six from the nest only reaches Path[0]. A 5 from there takes Path[0..6], six squares
        // with the one it stands on, and ends at index 5.
        int[] squares = isPawnhome ? [nest, Path[targetIndex]] : Path[currentIndex..(targetIndex + 1)];
        // Place, hint and values are settled before the walk, because CheckState reads Dices right
        // after it.
        currentIndex = targetIndex;
        isPawnhome = false;
        tutorial.hint = null;
        table.offer([]);
        tutorial.useValue(value);
        tutorial.Run(async () =>
        {
            await table.walk(pawnId, squares, Sounds.sounds.playpawnmoveSound);
            tutorial.CheckState();
        });
    }
}
