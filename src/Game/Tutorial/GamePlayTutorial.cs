/*
 * Sets up the tutorial scene and holds what its lessons share: the view, the hint for the next
 * tap, the pawn mover and the panels. Created mounts the view, adds the hand and the call and chat
 * lessons as components, seats both players, connects the keys and offers the first roll. From
 * then on taps drive the game through the mover and the dice, while Update leads the keyboard to
 * whatever the hand points at. Skipping and finishing both leave through MainMenubtn.
 */
using Avalonia.Controls;
using Rules;

namespace Game;

/// <summary>
/// A scripted game on the real table that needs neither server nor rules. All it knows lives and ends with its scene,
/// so a run that was left half-way leaves nothing to the next.
/// </summary>
public sealed partial class GamePlayTutorial : Component
{
    public const int blueSeat = 0;
    public const int greenSeat = 2;

    const string opponentHead = "head-girl";

    /// <summary>
    /// Set only while the scene lives, from Created to Destroyed, so callers elsewhere must expect
    /// null.
    /// </summary>
    public static GamePlayTutorial? TutorialInstance { get; private set; }

    static readonly int greenPawn = Seats.PawnId(greenSeat, 0);

    readonly TutorialPawnMover mover;
    readonly PanelAnimManager<Question> InfoPnl, skipQuestion;

    /// <summary>What the keyboard was led to last.</summary>
    Control? reached;

    public GamePlayTutorial()
    {
        mover = new TutorialPawnMover(this);
        sendEmojisPnael = new(this, Level.OnPage, buildEmojiPanel);
        // Dismissing the closing panel counts as completing the tutorial, just like its key.
        InfoPnl = new(this, Level.Question, buildInfoPanel) { onDismiss = () => MainMenubtn(tutorialcompleted: true) };
        skipQuestion = new(this, Level.Question, buildSkipQuestion) { closesOnDismiss = true };
    }

    public TutorialView view { get; } = new();

    /// <summary>
    /// Null until Created has run, as are callTutorial and chatTutorial; the constructor does not
    /// set them.
    /// </summary>
    public Tutorialhand Hand { get; private set; } = null!;

    public Callingtutorial callTutorial { get; private set; } = null!;

    public Tutorialchatmanager chatTutorial { get; private set; } = null!;

    /// <summary>What the player shall tap next.</summary>
    public Control? hint { get; set; }

    public TableView table => view.table;

    SeatPanel ownSeat => table.seat(blueSeat);

    public void instruct(string english)
    {
        view.InstructionText.say(english);
        Run(view.bulb.Pop);
    }

    public void begin(Lesson lesson)
    {
        view.lessonTitle.say(TextBlock.TextProperty, lesson.title);
        view.lessonPicture.Source = Art.Picture(lesson.picture);
        // The 100.0 keeps the division from being whole: lesson 3 of 7 gives about 42.9.
        view.progress.Value = 100.0 * lesson.number / Lesson.count;
        view.progress.sayName("Lesson {0} of {1}", lesson.number, Lesson.count);
        Shows.SetWords(view.progress, $"{lesson.number} / {Lesson.count}");
    }

    public void showClosingPanel()
    {
        InfoPnl.open();
        view.Skipbtn.IsVisible = false;
        view.InstructionPnl.IsVisible = false;
        Sounds.sounds.playrowdcheeringSound();
    }

    public static void MainMenubtn(bool tutorialcompleted)
    {
        connection.CallFireBase(tutorialcompleted ? "tutorial_completed" : "skip_tutorial_btn");
        // Skipping leads on to a first game just as finishing does, unless the tutorial was opened
        // from the settings.
        if (!state.tutorialLoadedFromSettings)
            state.startGameAfterFirtTutorial = true;
        Scenemanager.goHome();
    }

    protected override void Created()
    {
        TutorialInstance = this;
        this.mount(view, onEscape: () => skip(isMeant: DiceItertion == 0));
        // Asked anew at each reading. An open bubble takes the place of hint, and where bubbleHint
        // is null the hand points at nothing.
        Hand = GameLoop.Add(new Tutorialhand(() => table.bubblePawn is null ? hint : mover.bubbleHint));
        callTutorial = GameLoop.Add(new Callingtutorial(this));
        chatTutorial = GameLoop.Add(new Tutorialchatmanager(this));
        view.progress.FlowDirection = Client.window.layers.FlowDirection;
        view.sentence.FlowDirection = Client.window.layers.FlowDirection;
        seatPlayers();
        connectKeys();
        begin(Lesson.leaveNest);
        instruct("Tap dice to roll it");
        offerDice();
    }

    protected override void Update(float seconds)
    {
        var next = Hand.pointsAt;

        // A click beside it has taken its ring.
        if (next is { IsFocused: true } && !FocusRing.IsOn(next))
            reached = null;
        // The target is kept only when leadKeysTo succeeds, otherwise the next frame tries again.
        // A null target clears it, so that the same control can be led to a second time.
        if (next is null || (next != reached && table.leadKeysTo(next)))
            reached = next;
    }

    protected override void Destroyed()
    {
        TutorialInstance = null;
        Sounds.sounds.stopcrowdcheeringSound();
    }

    static Question buildInfoPanel()
    {
        var panel = new Question { Picture = Art.Picture("party") };
        panel.sayTitle("Well done!");
        panel.say("You are ready to play. You can replay the tutorial from the settings.");
        panel.sayYes("Let's play", () => MainMenubtn(tutorialcompleted: true));
        return panel;
    }

    Question buildSkipQuestion()
    {
        var question = new Question { Picture = Art.Picture("door"), YesTone = Tone.Rose };
        question.say("Skip the tutorial?");
        question.sayYes("Skip", () => MainMenubtn(tutorialcompleted: false));
        // Bound when the question is built, so this must not run before the constructor has
        // assigned skipQuestion.
        question.sayNo("Stay", skipQuestion.close);
        return question;
    }

    /// <summary>A tap means it. The keyboard may have come to the key by chance, and Escape may have been meant for a panel.</summary>
    void skip(bool isMeant)
    {
        if (isMeant)
            MainMenubtn(tutorialcompleted: false);
        else
            skipQuestion.open();
    }

    void seatPlayers()
    {
        var opponent = table.seat(greenSeat);
        // A null or empty name falls back to the word for You.
        string name = state.users.username is { Length: > 0 } known ? known : Words.of("You");
        ownSeat.isShown = true;
        ownSeat.name = name.ToUpperInvariant();
        ownSeat.face.showPlayer(state.users.serverspecificId, state.myAvatar, isVip: false);
        opponent.isShown = true;
        opponent.name = Words.of("Opponent");
        opponent.face.Picture = Art.Picture(opponentHead);
        table.showPawns(blueSeat, true);
        table.showPawn(greenPawn, true);
        table.seatOnTurn = blueSeat;
    }

    /// <summary>Nothing reacts until its lesson has come.</summary>
    void connectKeys()
    {
        var bar = table.bar;
        // Later lessons enable their own key: setUpEmoji the emoji button, startchattutorial the
        // chat button.
        Key[] idleKeys = [bar.chatButton, bar.emojisButton, bar.giftKey, bar.callKey, ownSeat.faceKey, table.seat(greenSeat).faceKey];
        foreach (var key in idleKeys)
            key.IsEnabled = false;
        bar.callKey.IsVisible = true;
        bar.autoPlace.IsVisible = false;
        // A ring on the key means the keyboard pressed it, so the question is asked first.
        view.Skipbtn.onTap(() => skip(isMeant: !FocusRing.IsOn(view.Skipbtn)));
        ownSeat.die.onTap(StartRollingDice, clicks: false);
        // Whichever pawn is tapped, the mover plays its one blue pawn.
        table.pawnTapped += _ => mover.PawnPress();
        table.valueTapped += (_, value) => mover.StartPawnMovement(value);
        bar.emojisButton.onTap(openEmoijisPanel);
        bar.autoTapped += AutPlayOff;
    }
}
