namespace Game;

// Why the server can't be reached, for the player and for the log.
public sealed partial class Socketconnection
{
    /// <summary>A server that starts again is back by then, and nothing was wrong.</summary>
    const double secondsBeforeTrouble = 3;

    string whatFails = "";
    string failingAddress = "";
    DateTimeOffset failingSince;

    /// <summary>
    /// Lines to stand under what says that the player must wait: the address, and what is wrong there. Empty without trouble, and while the
    /// line stands: whatever has failed beside it is not why anybody waits.
    /// </summary>
    public string trouble => !isAuthenticated && whatFails != "" && GameLoop.Now - failingSince >= TimeSpan.FromSeconds(secondsBeforeTrouble)
        ? string.Join('\n', "", failingAddress, Words.of(whatFails))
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
        failingAddress = withPort(address);
        Log.Line($"The server at {failingAddress} can't be reached: {reason}");
    }

    /// <summary>A port that was forgotten is the commonest reason. A login in the address is nobody's business.</summary>
    static string withPort(string address) => Uri.TryCreate(address, UriKind.Absolute, out var uri)
        ? uri.GetComponents(UriComponents.Scheme | UriComponents.Host | UriComponents.StrongPort | UriComponents.Path, UriFormat.UriEscaped).TrimEnd('/')
        : address;
}
