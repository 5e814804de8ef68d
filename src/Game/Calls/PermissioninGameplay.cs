namespace Game;

/// <summary>The way from a key on the board to camera and microphone: the question the first time, and later the settings.</summary>
public sealed class PermissioninGameplay : Component
{
    const string noCamera = "Your Camera access is disabled go to settings and enable it";
    const string noMicrophone = "Your Microphone access is disabled go to settings and enable it";

    readonly PanelAnimManager<Question> question;
    readonly PanelAnimManager<Question> microphoneandcameraAccessDialogue;
    Action<bool>? answered;

    public PermissioninGameplay()
    {
        question = new(this, Level.Question, buildQuestion) { onDismiss = hidemicrophoneandcameraAcessPanel };
        microphoneandcameraAccessDialogue = new(this, Level.Question, buildDialogue) { onDismiss = hidemicrophoneandcameraAcessPanel };
    }

    /// <summary>Tells whether the devices may be used: at once, or when the player has answered. A dismissed question tells nothing.</summary>
    public void takePermission(bool needsCamera, Action<bool> then)
    {
        bool lacksCamera = needsCamera && !Devicesettings.allowsCamera;
        if (!lacksCamera && Devicesettings.allowsMicrophone)
        {
            then(true);
        }
        else if (lacksCamera ? !Devicesettings.wasAskedForCamera : !Devicesettings.wasAsked)
        {
            answered = then;
            question.open();
        }
        else
        {
            microphoneandcameraAccessDialogue.view.say(lacksCamera ? noCamera : noMicrophone);
            microphoneandcameraAccessDialogue.view.Picture = Art.Picture(lacksCamera ? "camera" : "microphone");
            microphoneandcameraAccessDialogue.open();
            then(false);
        }
    }

    public void hidemicrophoneandcameraAcessPanel()
    {
        answered = null;
        question.close();
        microphoneandcameraAccessDialogue.close();
    }

    protected override void Paused() => hidemicrophoneandcameraAcessPanel();

    Question buildQuestion()
    {
        var view = new Question { Picture = Art.Picture("video") };
        view.sayTitle("See and hear each other at the table");
        view.say("May Zozi Nuzo use your camera and microphone?");
        view.sayNo("Not now", () => answer(false));
        view.sayYes("Allow", () => answer(true));
        return view;
    }

    void answer(bool allows)
    {
        var waiting = answered;
        hidemicrophoneandcameraAcessPanel();
        Devicesettings.answer(allows);
        waiting?.Invoke(allows);
    }

    Question buildDialogue()
    {
        var view = new Question();
        view.sayNo("Not now", hidemicrophoneandcameraAcessPanel);
        view.sayYes("Settings", () =>
        {
            hidemicrophoneandcameraAcessPanel();
            Devicesettings.OpenSettings();
        });
        return view;
    }
}
