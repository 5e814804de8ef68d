namespace Game;

/// <summary>A part of the dashboard's scene. It has one request open at a time, and never sends that again by itself.</summary>
public abstract class Cashpart(Cashwithdrawdashboard dashboard) : Component
{
    const double timeLimit = 10;

    /// <summary>None once it was given up, or something else than its answer has told what became of it.</summary>
    Linerequest? asked;

    protected static Withdrawmanager programme => Withdrawmanager.instance;

    protected Cashwithdrawdashboard dashboard { get; } = dashboard;

    protected bool isWaiting => asked is { answer: null };

    protected static void tell(string message, string picture = "token") =>
        Genericbanner.banner.hideNotificationBanner(message, picture: picture);

    /// <summary>Not if what is being heard answers a request that was given up.</summary>
    protected bool isAnswered(Payload heard) => asked?.isAnswered(heard) == true;

    /// <summary>
    /// False while an earlier request waits. If no answer comes, the dashboard and the profile are asked what has become of it.
    /// Whoever finds there that it was done ends the waiting; else the player is told.
    /// </summary>
    /// <param name="onAnswer">What only this page wants of the answer.</param>
    /// <param name="covers">The screen is covered meanwhile.</param>
    /// <param name="whenReceived">For what neither of the two tells: the server has the request, and has not refused it.</param>
    protected bool ask(
        string eventname, string[] answers, string data = Json.empty, Action? onAnswer = null, bool covers = false, Action? whenReceived = null)
    {
        if (isWaiting)
            return false;

        var request = new Linerequest(eventname, data, answers)
        {
            patience = double.PositiveInfinity,
            onEnd = ended =>
            {
                if (ended.answer is not null)
                    onAnswer?.Invoke();
            },
        };
        asked = request.ask();
        Run(async () =>
        {
            if (covers)
                dashboard.coverUntilRoutineEnds();
            await Until(() => !request.isOpen, timeLimit);
            if (isOpen())
                await findOut(isOpen);
            if (!isOpen())
                return;
            endWaiting();
            if (request.wasReceived && whenReceived is not null)
                whenReceived();
            else
                tell("The server has not answered. Please try again.", "offline");
        });
        return true;

        bool isOpen() => asked == request && isWaiting;
    }

    protected void endWaiting()
    {
        asked?.withdraw();
        asked = null;
    }

    /// <summary>The server has said no, with a sentence of its own.</summary>
    protected void onRefused(Payload answer)
    {
        if (isAnswered(answer))
            tell(answer["message"].OnlyText is { Length: > 0 } message ? message : "Something went wrong!", "warning");
    }

    async Task findOut(Func<bool> isOpen)
    {
        dashboard.refresh();
        await Until(() => !isOpen() || connection.isAuthenticated);
        await Until(() => !isOpen() || !(dashboard.awaitsData || state.awaitsOwnProfile), timeLimit);

        // The page looks at the news first.
        await NextFrame();
    }
}
