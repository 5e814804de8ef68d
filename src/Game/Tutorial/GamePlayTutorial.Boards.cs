/*
 * Decides, after each walk of the blue pawn, what the scripted game does next, and changes the
 * board when a lesson is over. TutorialPawnMover calls CheckState once a walk has ended: unused
 * values lead to another move, the third roll to the capture, and the rest to changeBoard. That
 * covers the table, calls resetBoard and uncovers it again. DiceItertion picks both the lesson and
 * the set-up, so nextLesson and resetBoard must keep the same limits.
 */
using Avalonia.Controls;
using Rules;

namespace Game;

// What follows a walk, and the change from one board to the next.
public sealed partial class GamePlayTutorial
{
    /// <summary>The number of rolls shown when the pawn leaves its nest, captures, has walked on from there, and comes home.</summary>
    public const int rollsToLeaveNest = 2, rollsToCapture = 3, rollsToWalkOn = 4, rollsToWin = 6;

    /// <summary>
    /// An index into the blue pawn's Path, as winStart is; greenSquare is a square number given
    /// straight to the table. The scripted 3 takes the pawn from index 27 to 30, and the 6 and 2
    /// take it from 48 to 56.
    /// </summary>
    const int captureStart = 27;
    const int greenSquare = 30;
    const int winStart = 48;
    const double retreatAfter = .3;
    const double handOverAfter = 1.5;
    const double coverAfter = 1;
    const double coveredSeconds = 1.5;
    const double uncoverSeconds = 2;
    const double fadeSeconds = .35;

    /// <summary>
    /// Begins on the green pawn's square, then runs its route backwards from the square before that
    /// to the first one.
    /// </summary>
    static readonly int[] greenWayBack =
        [greenSquare, .. Routes.Ordinary(greenSeat, 0).ToArray().TakeWhile(square => square != greenSquare).Reverse()];

    /// <summary>The board that shows auto play is the last.</summary>
    bool finalIteration;

    Lesson nextLesson => DiceItertion switch
    {
        < rollsToWalkOn => IsAutoPlay ? Lesson.autoPlay : Lesson.capture,
        < rollsToWin => Lesson.win,
        _ => Lesson.emoji,
    };

    public void CheckState()
    {
        // Unused values come first: after the opening 6 and 5, the walk for the 6 leaves the 5, so
        // the pawn is offered again before the board changes.
        if (Dices.Count > 0)
        {
            if (DiceItertion == rollsToLeaveNest && !IsAutoPlay)
                instruct("Tap the token to move along the path");
            offerPawn();
        }
        else if (DiceItertion == rollsToCapture)
        {
            captureGreenPawn();
        }
        else
        {
            if (DiceItertion >= rollsToWin)
                celebrateWin();
            Run(changeBoard);
        }
    }

    void captureGreenPawn()
    {
        ownSeat.die.rest();
        Sounds.sounds.playpawnkillSound();
        table.flyStar(greenPawn, blueSeat);
        table.burst(TutorialPawnMover.pawnId);
        After(retreatAfter, () => table.walk(greenPawn, greenWayBack));
        // In the second pass the capture leads to the call lesson instead of a fourth roll.
        if (finalIteration)
        {
            After(handOverAfter, callTutorial.StartCallTutorial);
            return;
        }

        instruct("You can roll it again after Killing other player'S token");
        offerDice();
    }

    void celebrateWin()
    {
        table.burst(TutorialPawnMover.pawnId);
        ownSeat.place = 1;
        Sounds.sounds.playpawnhomeenterSound();
        instruct("Congratulations you won the Game");
    }

    async Task changeBoard()
    {
        var cover = view.TransitionPnl;
        await Seconds(coverAfter);
        view.nextTitle.say(TextBlock.TextProperty, nextLesson.title);
        view.nextPicture.Source = Art.Picture(nextLesson.picture);
        cover.IsVisible = true;
        // Opacity is full once part reaches .35 / 1.5, about .23, and Min holds it there for the
        // rest, so resetBoard moves the pawns unseen.
        await Tween(coveredSeconds, part => cover.Opacity = Math.Min(1, part * coveredSeconds / fadeSeconds));
        resetBoard();
        await Tween(uncoverSeconds, part => cover.Opacity = Math.Max(0, 1 - part * uncoverSeconds / fadeSeconds));
        cover.IsVisible = false;
    }

    void resetBoard()
    {
        ownSeat.die.rest();
        ownSeat.place = 0;
        begin(nextLesson);
        if (DiceItertion < rollsToWalkOn)
            setUpCapture();
        else if (DiceItertion < rollsToWin)
            setUpWin();
        else
            setUpEmoji();
    }

    void setUpCapture()
    {
        mover.putOn(captureStart);
        table.put(greenPawn, greenSquare);
        if (IsAutoPlay)
        {
            offerAutoPlayButton();
            return;
        }

        instruct("Look there is an opponents token. Go kill it to earn xps");
        offerDice();
    }

    /// <summary>The three other pawns are home already, so that the last one truly wins.</summary>
    void setUpWin()
    {
        mover.putOn(winStart);
        putOtherBluePawns(_ => Squares.Final(blueSeat));
        instruct("Lets Move to the end to Win");
        offerDice();
    }

    void setUpEmoji()
    {
        mover.putInNest();
        putOtherBluePawns(pawn => Squares.Nest(blueSeat, pawn));
        instruct("Tap emoji button to choose animated emoji");
        table.bar.emojisButton.IsEnabled = true;
        hint = table.bar.emojisButton;
    }

    void putOtherBluePawns(Func<int, int> squareOf)
    {
        for (int pawn = 1; pawn < Seats.PawnsEach; pawn++)
            table.put(Seats.PawnId(blueSeat, pawn), squareOf(pawn));
    }
}
