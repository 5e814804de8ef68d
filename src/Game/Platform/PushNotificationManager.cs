namespace Game;

/// <summary>Notifications. They stand in the window's title, and so in the task bar, until the player is back.</summary>
public sealed class PushNotificationManager : Component
{
    const string permissionKey = "notificationsAllowed";
    const string lastPromptKey = "utcofpushnotification";
    const double secondsBetweenPrompts = 24 * 60 * 60;

    public static PushNotificationManager manager { get; private set; } = null!;

    string? plainTitle;

    /// <summary>Another window is in front.</summary>
    public bool isPaused { get; set; }

    static bool isAuthorised => Device.Preferences.GetInt(permissionKey) == 1;

    internal static void create() => manager = GameLoop.AddForRun(new PushNotificationManager());

    /// <summary>Asks a player who hasn't allowed notifications, at most once in 24 hours.</summary>
    public void checkForNotificationPrompt()
    {
        if (isAuthorised || !Storedmoment.isDueAgain(lastPromptKey, secondsBetweenPrompts))
            return;
        Deviceprompt.ask(
            "bell", "May we tell you when a game begins while you are in another window?", "Not now", "Allow",
            allows => Device.Preferences.SetInt(permissionKey, allows ? 1 : 0),
            isInPlace: () => Main.main_?.tab == Tab.home);
    }

    /// <summary>A notification is dropped while the game is in front.</summary>
    public void onNotificationWillShow(string notification)
    {
        if (!isAuthorised || !isPaused)
            return;
        plainTitle ??= Client.window.Title;
        Client.window.Title = $"● {notification}";
    }

    protected override void Created()
    {
        Client.window.Deactivated += (_, _) => isPaused = true;
        Client.window.Activated += (_, _) => isPaused = false;
    }

    protected override void Update(float seconds)
    {
        if (!isPaused && plainTitle is not null)
        {
            Client.window.Title = plainTitle;
            plainTitle = null;
        }
    }
}
