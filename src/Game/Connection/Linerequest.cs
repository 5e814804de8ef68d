namespace Game;

/// <summary>
/// One request on the main line, for as long as somebody waits for it: until one of its answers has been heard, the line is lost, or its
/// time is over. What a page shows meanwhile follows from <see cref="isOpen"/>, and what only that page wants of an answer belongs into
/// <see cref="onEnd"/>. What an answer pays belongs into a listener of its own, which hears it however late it comes.
/// </summary>
/// <param name="answers">The events that end it; a refusal is one of them. None: its acknowledgement does.</param>
public sealed class Linerequest(string eventName, string data, params string[] answers) : Component
{
    const double usualPatience = 10;

    readonly List<EventEmiter> sent = [];

    /// <summary>In seconds, from when it has gone out.</summary>
    public double patience { get; init; } = usualPatience;

    /// <summary>What lasts until its delivery is a claim: it goes its way also when nobody waits for it any more.</summary>
    public Lasts lasts { get; init; }

    /// <summary>It comes to the same however often a server hears it. So it goes out a second time if no answer comes soon.</summary>
    public bool isHarmlessTwice { get; init; }

    /// <summary>Tells its answer from another of the same name, which may have been asked for before. None where the answers don't say.</summary>
    public Func<Payload, bool>? isAnsweredBy { get; init; }

    /// <summary>Runs once, after all others who hear the answer. Not if the request is withdrawn or its page is gone.</summary>
    public Action<Linerequest>? onEnd { get; init; }

    public bool isOpen => IsAlive;

    /// <summary>The event that ended it. None: nothing came, and nobody knows whether the server has done what was asked.</summary>
    public string? answer { get; private set; }

    public Payload payload { get; private set; }

    /// <summary>The server has acknowledged it, which not every server does.</summary>
    public bool wasReceived => sent.Exists(entry => entry.isAcknowledged);

    /// <summary>Sends it, and waits for as long as the scene is up.</summary>
    public Linerequest ask() => GameLoop.Add(this);

    /// <summary>
    /// Waits until it is known what has become of it, also if its answer is slow or lost: a profile that was asked for later tells.
    /// Await it in a routine, with endless patience.
    /// </summary>
    /// <param name="atMost">Seconds for the profile. If they pass, nothing is known yet.</param>
    public async Task untilKnown(Component owner, double atMost = double.PositiveInfinity)
    {
        await owner.Until(() => !isOpen, usualPatience);
        if (answer is not null)
            return;
        state.requestOwnProfile();
        await owner.Until(() => answer is not null || !state.awaitsOwnProfile, atMost);
    }

    /// <summary>Nobody waits for it any more. If it has not gone out yet, it never will.</summary>
    public void withdraw() => Destroy();

    /// <summary>Whether what is being heard answers this request, and not one that was given up before.</summary>
    public bool isAnswered(Payload heard) =>
        isOpen && (isAnsweredBy?.Invoke(heard) ?? sent.Exists(entry => connection.mayAnswer(entry.sending)));

    protected override void Created()
    {
        send();
        connection.listen(this, answers.Select(name => (name, hear(name))));
        Run(async () =>
        {
            double secondsLeft = patience;
            if (isHarmlessTwice)
            {
                await silence(Socketconnection.askAgainAfter);
                secondsLeft -= Socketconnection.askAgainAfter;
                send();
            }

            await silence(secondsLeft);
            end(null);
        });
    }

    protected override void Destroyed()
    {
        if (lasts != Lasts.delivery)
            sent.ForEach(state.withdraw);
    }

    void send()
    {
        Action<Payload>? onAnswer = answers.Length == 0 ? heard => end(eventName, heard) : null;
        sent.Add(lasts == Lasts.delivery ? state.claim(eventName, data, onAnswer) : state.send(eventName, data, lasts, onAnswer));
    }

    /// <summary>Over after so long, counted from when it has gone out, or with the line.</summary>
    async Task silence(double seconds)
    {
        var entry = sent[^1];
        await Until(() => !state.eventqueue.Contains(entry));
        await Until(() => entry.sending is not { } sending || !connection.isOnLine(sending), seconds);
    }

    Action<Payload> hear(string name) => heard =>
    {
        if (isAnswered(heard))
            end(name, heard);
    };

    void end(string? name, Payload heard = default)
    {
        if (!isOpen)
            return;
        (answer, payload) = (name, heard);
        Destroy();
        Log.Guard(() => onEnd?.Invoke(this));
    }
}
