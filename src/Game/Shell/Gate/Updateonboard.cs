namespace Game;

/// <summary>
/// Tells of a required update at a board that the player was led back to. The game may be finished first; the panel comes back
/// whenever the line is down, since the server may be turning this version away.
/// </summary>
public sealed class Updateonboard : Component
{
    readonly PanelAnimManager<Question> panel;
    bool isPutOff;
    bool wasSignedIn;

    public Updateonboard() => panel = new(this, Level.Alert, build) { onDismiss = putOff };

    protected override void Update(float seconds)
    {
        if (wasSignedIn && !connection.isAuthenticated)
            isPutOff = false;
        wasSignedIn = connection.isAuthenticated;
        panel.show(state.updateRequired && !isPutOff);
    }

    void putOff() => isPutOff = true;

    Question build()
    {
        var question = Checkforupdates.buildUpdatePanel(putOff);
        question.say(Widget.TextProperty, () => Words.of(state.updateMessage));
        question.say(Asking.NoTextProperty, () => Words.of("Play on"));
        return question;
    }
}
