namespace Game;

// Why the player is not let in, for the player and for the log, and when that is tried again.
public sealed partial class Socketconnection
{
    /// <summary>A server that starts again is back by then, and nothing was wrong.</summary>
    const double secondsBeforeTrouble = 3;

    string whatFails = "";
    string failingAddress = "";
    DateTimeOffset failingSince;
    int hurries;

    /// <summary>
    /// Lines to stand under what says that the player must wait: the address, and what is wrong there. Empty without trouble, and while the
    /// line stands: whatever has failed beside it is not why anybody waits.
    /// </summary>
    public string trouble => !isAuthenticated && whatFails != "" && GameLoop.Now - failingSince >= TimeSpan.FromSeconds(secondsBeforeTrouble)
        ? string.Concat(failingAddress, "\n", Words.of(whatFails))
        : "";

    /// <param name="answer">One that is of no use.</param>
    public void noteFailure(string address, WebAnswer answer) => noteFailure(address, answer.Reason);

    public void forgetFailure() => whatFails = "";

    /// <summary>The log has it at once, and only once.</summary>
    public void noteFailure(string address, string reason)
    {
        if (whatFails == "")
            failingSince = GameLoop.Now;
        if (whatFails == reason)
            return;
        whatFails = reason;
        failingAddress = "\n" + withPort(address);
        Log.Line($"The server at {withPort(address)} can't be reached: {reason}");
    }

    /// <summary>The server has answered, and doesn't let the player in. In its own words, which need no address and no time to pass.</summary>
    public void noteRefusal(string reason)
    {
        if (whatFails != reason)
            Log.Line($"The server refuses this player: {reason}");
        (whatFails, failingAddress, failingSince) = (reason, "", default);
    }

    /// <summary>Ends early when the player wants to try again, or when the network comes or goes.</summary>
    public Wait pauseAfter(int failures, Component owner)
    {
        var before = now();
        return owner.Until(() => now() != before, atMost: Retries.pauseAfter(failures));

        (int, bool) now() => (hurries, Checkinternetconnectivity.instance.isInternetActive);
    }

    public void tryAgain()
    {
        forgetFailure();
        hurries++;
        reconnect();
    }

    /// <summary>A port that was forgotten is the commonest reason. A login in the address is nobody's business.</summary>
    static string withPort(string address) => Uri.TryCreate(address, UriKind.Absolute, out var uri)
        ? uri.GetComponents(UriComponents.Scheme | UriComponents.Host | UriComponents.StrongPort | UriComponents.Path, UriFormat.UriEscaped).TrimEnd('/')
        : address;
}
