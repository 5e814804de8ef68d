namespace Game;

/// <summary>The way from a key on the board to camera and microphone: the question the first time, and later the settings.</summary>
public sealed class PermissioninGameplay : Component
{
    const string noCamera = "Your Camera access is disabled go to settings and enable it";
    const string noMicrophone = "Your Microphone access is disabled go to settings and enable it";

    readonly PanelAnimManager<Question> microphoneandcameraAccessDialogue;
    RequestPermissions question = null!;

    public PermissioninGameplay() =>
        microphoneandcameraAccessDialogue = new(this, Level.Question, buildDialogue) { onDismiss = hidemicrophoneandcameraAcessPanel };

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
            question.ask(then);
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
        question.closePermissionPanel();
        microphoneandcameraAccessDialogue.close();
    }

    protected override void Created() => question = GameLoop.Add(new RequestPermissions());

    protected override void Paused() => hidemicrophoneandcameraAcessPanel();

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
