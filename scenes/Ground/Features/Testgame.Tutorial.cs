/*
 * Plays a test through the tutorial by what the player can see and reach. The tutorial opens
 * either from the offer at a first start or from the settings. After that, FollowTutorial goes
 * down TutorialSteps in order, waits for each sentence and its key, and then taps or types. The
 * place reached is kept in _tutorialStep, so a test can go in stretches, with checks of its own
 * between two calls.
 */
namespace Scenes;

public sealed partial class Testgame
{
    /// <summary>The whole tutorial: each sentence that asks for a tap, and the name of what it wants tapped.</summary>
    public static readonly (string Sentence, string Key)[] TutorialSteps =
    [
        ("Tap dice to roll it", "Roll the dice"),
        ("Great ! you have got six . Now roll it again", "Roll the dice"),
        ("Tap the token to move out of nest", TutorialPawn),
        ("Tap the token to move out of nest", "Move 6"),
        ("Tap the token to move along the path", TutorialPawn),
        ("Look there is an opponents token. Go kill it to earn xps", "Roll the dice"),
        ("Tap your Token", TutorialPawn),
        ("You can roll it again after Killing other player'S token", "Roll the dice"),
        ("You can roll it again after Killing other player'S token", TutorialPawn),
        ("Lets Move to the end to Win", "Roll the dice"),
        ("Lets Move to the end to Win", "Roll the dice"),
        ("Lets Move to the end to Win", TutorialPawn),
        ("Lets Move to the end to Win", "Move 2"),
        ("Lets Move to the end to Win", TutorialPawn),
        ("Tap emoji button to choose animated emoji", "Emojis"),
        ("Now Tap on tongue emoji to show", "Tongue emoji"),
        ("You can turn off AutoPlay mode after your turn", "Auto play"),
        ("You can turn off AutoPlay mode after your turn", "Roll the dice"),
        ("Tap your Token", TutorialPawn),
        ("Tap on video button to start Video Chat", "Video call"),
        ("Opponent'S call request can be accepted by tapping on accept button", "Accept"),
        ("Click on chat button to start text chat", "Chat"),
        ("Enter text in input field to send opponent", TutorialField),
        ("Now Press the send button", "Send"),
    ];

    const string TutorialPawn = "Blue pawn 1";
    const string TutorialField = "Message";

    /// <summary>
    /// Index of the next step to do. It outlives a call of FollowTutorial, so the next call goes on
    /// from there.
    /// </summary>
    int _tutorialStep;

    /// <summary>Unless this is set, the installation counts as one that has had its offer.</summary>
    public bool OffersTutorial { get; set; }

    public GamePlayTutorial Tutorial => GamePlayTutorial.TutorialInstance!;

    /// <summary>A first start, up to the open offer.</summary>
    public Testgame GoToTutorialOffer()
    {
        // Must come before GoHome, which launches the client if it does not run yet.
        OffersTutorial = true;
        GoHome();
        PassUntil(() => CanTap("Show me"));
        Pass(.4);
        return this;
    }

    public Testgame TakeTutorial()
    {
        GoToTutorialOffer().Tap("Show me");
        return this;
    }

    public void OpenTutorialFromSettings()
    {
        Tap("Settings");
        Tap("Tutorial");
        // The tutorial starts over, so the script must too, or FollowTutorial would wait for a
        // later sentence.
        _tutorialStep = 0;
    }

    /// <summary>Does what the tutorial asks, by names, until it asks for this key with this sentence; without them, to the end.</summary>
    public void FollowTutorial(string? sentence = null, string? key = null, Action<string>? beforeEach = null)
    {
        for (; _tutorialStep < TutorialSteps.Length; _tutorialStep++)
        {
            var step = TutorialSteps[_tutorialStep];
            // Names with a number are translated by their pattern: "Move 6" splits into "Move" and
            // "6", and becomes Words.of("Move {0}", "6").
            string name = step.Key.Split(' ') switch
            {
                ["Blue", ..] => Words.of("Blue pawn {0}", 1),
                ["Move", var value] => Words.of("Move {0}", value),
                _ => step.Key,
            };
            // The field is typed into and is no key to tap, so for it the sentence alone is
            // enough.
            PassUntil(() => Sees(step.Sentence) && (name == TutorialField || CanTap(name)), what: $"{step}");
            // Stops before the step is done and leaves the index on it, so the next call begins
            // with this very step. Without a key the first step left with the sentence matches.
            // Five steps share "Lets Move to the end to Win": the key "Move 2" stops at the fourth
            // of them.
            if (step.Sentence == sentence && (key ?? step.Key) == step.Key)
                return;

            beforeEach?.Invoke(Words.of(name));
            if (name == TutorialField)
                Type(name, Words.of("Say hello"));
            else
                Tap(name);
        }
    }
}
