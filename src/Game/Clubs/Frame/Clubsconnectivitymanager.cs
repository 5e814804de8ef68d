namespace Game;

/// <summary>What lies over the clubs while the line is down or an answer is waited for. It follows from the state of each frame.</summary>
public sealed class Clubsconnectivitymanager : Clubpart<Clubsconnectivitymanager>
{
    /// <summary>Most waits are over before a cover could fade in.</summary>
    const float longestQuietWait = .35f;

    /// <summary>After this the cover says that the line is down. It is still dialled.</summary>
    const float longestConnecting = 10;

    readonly PanelAnimManager<Cover> loadingPanel;
    float secondsDown;
    Countdown? quietWait;

    public Clubsconnectivitymanager() => loadingPanel = new(this, Level.Cover, () => new Cover());

    protected override void Created() =>
        Connectioncovers.addToSideScene(Clubnavigationbar.closeClubs, () => secondsDown > longestQuietWait, textWhileDown);

    protected override void Update(float seconds)
    {
        secondsDown = line.isAuthenticated ? 0 : secondsDown + seconds;
        var awaited = line.isAuthenticated ? coveringRequest() : null;
        quietWait = awaited is null ? null : quietWait ?? Countdown.Of(longestQuietWait);
        loadingPanel.show(quietWait is { IsRunning: false });
        if (loadingPanel.isOpen)
            loadingPanel.view.Text = Words.of(awaited!.coverText);
    }

    static Clubrequest? coveringRequest() => line.openRequests.Count == 0 ? null : line.openRequests.FirstOrDefault(open => open.covers);

    string textWhileDown() =>
        secondsDown > longestConnecting ? Words.of("The clubs can't be reached right now.") : Connectioncovers.connectingText();
}
