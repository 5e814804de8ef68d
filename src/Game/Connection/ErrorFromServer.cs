namespace Game;

/// <summary>The server speaks to the player, in any scene. The panel stays until the server hides it or lets the player close it.</summary>
public sealed class ErrorFromServer : Component
{
    public static ErrorFromServer errorFromServer { get; private set; } = null!;

    readonly PanelAnimManager<Question> panel;
    bool mayClose;

    public ErrorFromServer() => panel = new(this, Level.Alert, build) { onDismiss = closeIfAllowed };

    public bool isShown => panel.isOpen;

    /// <summary>The player can reach nothing until the server takes its message away.</summary>
    public bool holdsPlayer => isShown && !mayClose;

    internal static void create() => errorFromServer = GameLoop.AddForRun(new ErrorFromServer());

    public void showErrorPanelFromServer(string message, bool activebutton)
    {
        mayClose = activebutton;
        panel.view.say(Question.TextProperty, () => Words.of(message));
        panel.view.say(Question.YesTextProperty, () => activebutton ? Words.of("Close") : "");
        panel.open();
    }

    public void hideErrorPanelFromServer()
    {
        panel.close();
        Signals.serverMessageClosed.Raise();
    }

    protected override void Created()
    {
        listenForErros();

        // The word that takes it away may have been lost with the old line. A server that still means it says so again.
        Signals.authenticated.Listen(this, _ =>
        {
            if (!mayClose)
                panel.close();
        });
    }

    void listenForErros() => connection.listen(this, [("errorMessageSent", onErrorMessageSent)]);

    Question build()
    {
        var view = new Question { Picture = Art.Picture("notice") };
        view.Accepted += (_, _) => closeIfAllowed();
        return view;
    }

    void closeIfAllowed()
    {
        if (mayClose && panel.isOpen)
            hideErrorPanelFromServer();
    }

    void onErrorMessageSent(Payload error)
    {
        // The other form of a refused request for a seat is shown by the lobby, which knows whether that request still counts.
        if (!error.Has("refusal"))
            showErrorMessage(error);
    }

    public void showErrorMessage(Payload error)
    {
        if (error["isPanelVisible"].Flag is not { } isPanelVisible || error["isButtonVisible"].Flag is not { } isButtonVisible)
            Log.Line("A message from the server could not be read.");
        else if (!isPanelVisible)
            hideErrorPanelFromServer();
        else if (error["message"].OnlyText is { } message && !string.IsNullOrWhiteSpace(message))
            tell(message, isButtonVisible);
        else
            showErrorPanelFromServer("The server reported a problem without saying which.", activebutton: true);
    }

    /// <summary>To somebody who is not signed in yet it is why not, also when the panel is closed.</summary>
    void tell(string message, bool mayClose)
    {
        if (!connection.isAuthenticated)
            connection.noteRefusal(message);
        showErrorPanelFromServer(message, mayClose);
    }
}
