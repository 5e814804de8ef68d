namespace Game;

/// <summary>A part of the dashboard's scene. It has one request open at a time, and never sends that again by itself.</summary>
public abstract class Cashpart(Cashwithdrawdashboard dashboard) : Component
{
    const double timeLimit = 10;

    Routine? waiting;
    EventEmiter? asked;

    protected static Withdrawmanager programme => Withdrawmanager.instance;

    protected Cashwithdrawdashboard dashboard { get; } = dashboard;

    protected bool isWaiting => waiting is { IsRunning: true };

    /// <summary>Not if what is being heard was written before the server had the request: then it answers one that was given up.</summary>
    protected bool hearsAnswer => asked?.sending is { } sent && connection.isOlderThan(sent) != true;

    protected static void tell(string message, string picture = "token") =>
        Genericbanner.banner.hideNotificationBanner(message, picture: picture);

    /// <summary>False while an earlier request waits. If no answer comes, the dashboard asks what has become of it.</summary>
    /// <param name="covers">The screen is covered meanwhile.</param>
    protected bool ask(string eventname, string data = Json.empty, bool covers = false)
    {
        if (isWaiting)
            return false;

        asked = state.send(eventname, data);
        waiting = Run(async () =>
        {
            if (covers)
                dashboard.coverUntilRoutineEnds();
            await Until(() => !connection.isAuthenticated, timeLimit);
            state.deleteInstanceIfAlreadyExist(eventname);
            tell("The server has not answered. Please try again.", "offline");
            dashboard.refresh();
        });
        return true;
    }

    protected void endWaiting()
    {
        if (hearsAnswer)
            waiting?.Stop();
    }

    /// <summary>The server has said no, with a sentence of its own.</summary>
    protected void onRefused(Payload answer)
    {
        if (!isWaiting || !hearsAnswer)
            return;
        endWaiting();
        tell(answer["message"].OnlyText is { Length: > 0 } message ? message : "Something went wrong!", "warning");
    }
}
