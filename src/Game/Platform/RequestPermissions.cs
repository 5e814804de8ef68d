namespace Game;

/// <summary>Tells the player why the game wants camera and microphone, and asks for both, where a call is about to need them.</summary>
public sealed class RequestPermissions : Component
{
    readonly PanelAnimManager<Question> forvideocallInfopanel;
    Action<bool>? answered;

    public RequestPermissions() => forvideocallInfopanel = new(this, Level.Question, build) { onDismiss = closePermissionPanel };

    /// <param name="then">Not called for a question that is dismissed.</param>
    public void ask(Action<bool> then)
    {
        answered = then;
        forvideocallInfopanel.open();
    }

    public void closePermissionPanel()
    {
        answered = null;
        forvideocallInfopanel.close();
    }

    Question build()
    {
        var panel = new Question { Picture = Art.Picture("video") };
        panel.sayTitle("See and hear each other at the table");
        panel.say("May Zozi Nuzo use your camera and microphone?");
        panel.sayNo("Not now", () => answer(false));
        panel.sayYes("Allow", () => answer(true));
        return panel;
    }

    void answer(bool allows)
    {
        var waiting = answered;
        closePermissionPanel();
        Devicesettings.answer(allows);
        waiting?.Invoke(allows);
    }
}
