/*
 * Rolls the scripted dice and passes their values to the pawn, by the player's taps or by timers
 * while IsAutoPlay is set. offerDice opens a roll, StartRollingDice closes it, and
 * ShowDiceRollingResults adds the value to Dices and offers the pawn, or another roll after a six.
 * startAutoPlay begins the script anew after the emoji lesson; AutPlayOff gives the dice back to
 * the player for the capture.
 */
namespace Game;

// The dice of the script, and the automatic play that rolls and moves for the player.
public sealed partial class GamePlayTutorial
{
    const double RollingTime = .4;
    const double pauseAfterSix = 1;
    const double firstAutoRollAfter = 3;
    const double AutoPlayRollingtime = .8;
    const double autoMoveAfter = .3;
    const double autoOffSeconds = 1;

    /// <summary>By the number of rolls so far; the last value repeats.</summary>
    static readonly int[] script = [6, 5, 3, 4, 6, 2];

    /// <summary>The values rolled and not yet used, in their order.</summary>
    public readonly List<int> Dices = [];

    bool IsAutoPlay;

    /// <summary>How many rolls of the script have been shown. It says which board is being played.</summary>
    public int DiceItertion { get; private set; }

    public void useValue(int value)
    {
        Dices.Remove(value);
        ownSeat.showValues(Dices);
    }

    void offerDice()
    {
        ownSeat.die.canRoll = true;
        hint = ownSeat.die;
    }

    void StartRollingDice()
    {
        ownSeat.die.canRoll = false;
        hint = null;
        ownSeat.die.roll();
        Sounds.sounds.diceRollSound();
        After(RollingTime, ShowDiceRollingResults);
    }

    void ShowDiceRollingResults()
    {
        // A seventh roll would ask for index 6 and get index 5, a 2.
        int value = script[Math.Min(DiceItertion, script.Length - 1)];
        Dices.Add(value);
        ownSeat.die.show(value);
        ownSeat.showValues(Dices);
        // A six is kept while the dice are rolled again, so the first move has both 6 and 5 to
        // use.
        if (value != Rules.Dice.Six)
            offerPawn();
        else if (IsAutoPlay)
            After(AutoPlayRollingtime, rollAgainByItself);
        else
            After(pauseAfterSix, offerDice);

        if (!IsAutoPlay)
            explainRoll();
        // Counted last, since the script index and explainRoll both go by the rolls before this
        // one; the first six is explained at 0.
        DiceItertion++;
    }

    void explainRoll()
    {
        if (DiceItertion == 0)
            instruct("Great ! you have got six . Now roll it again");
        else if (DiceItertion == 1)
            instruct("Tap the token to move out of nest");
        else if (DiceItertion == 2)
            instruct("Tap your Token");
    }

    void offerPawn()
    {
        if (IsAutoPlay)
            After(autoMoveAfter, () => mover.StartPawnMovement(Dices[0]));
        else
            mover.offer();
    }

    void startAutoPlay()
    {
        DiceItertion = 0;
        IsAutoPlay = true;
        finalIteration = true;
        mover.putInNest();
        begin(Lesson.autoPlay);
        instruct("Auto play mode will be enabled if user will not roll dice");
        ownSeat.isBot = true;
        table.bar.autoPlace.IsVisible = true;
        table.bar.showAuto(isOn: true, canTap: false);
        Run(async () =>
        {
            await Tween(firstAutoRollAfter, part => ownSeat.timeLeft = part < 1 ? 1 - part : null);
            StartRollingDice();
        });
    }

    void rollAgainByItself()
    {
        table.bar.autoPlace.IsVisible = false;
        StartRollingDice();
    }

    void offerAutoPlayButton()
    {
        instruct("You can turn off AutoPlay mode after your turn");
        table.bar.autoPlace.IsVisible = true;
        table.bar.showAuto(isOn: true, canTap: true);
        hint = table.bar.autoSwitch;
    }

    void AutPlayOff()
    {
        // finalIteration stays set, so the player's own capture, on roll 3, goes on to the call
        // lesson.
        IsAutoPlay = false;
        ownSeat.isBot = false;
        hint = ownSeat.die;
        table.bar.showAuto(isOn: false, canTap: false);
        After(autoOffSeconds, () =>
        {
            table.bar.autoPlace.IsVisible = false;
            offerDice();
        });
    }
}
