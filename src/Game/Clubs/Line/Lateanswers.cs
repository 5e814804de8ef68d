namespace Game;

/// <summary>
/// What was asked on this connection in vain, and may be answered yet. Our server names with each event the last request that it had
/// handled. Of any other we only know that it answers in order.
/// </summary>
sealed class Lateanswers
{
    readonly List<Clubrequest> givenUp = [];

    /// <summary>For each name: what had been handled when it was last heard.</summary>
    readonly Dictionary<string, int> newest = [];

    /// <summary>On a new connection nothing comes from before.</summary>
    public void forget()
    {
        givenUp.Clear();
        newest.Clear();
    }

    /// <summary>It has left, and nobody waits for its answer any more.</summary>
    public void expect(Clubrequest request)
    {
        if (request.answers.Count > 0)
            givenUp.Add(request);
    }

    /// <summary>Whether what answers no open request is no news either.</summary>
    public bool isOutdated(string name, Payload payload, int? handled) => handled is { } number
        ? number < newest.GetValueOrDefault(name) || givenUp.Exists(old => old.number == number && !old.isHeardLate && old.fits(name, payload))
        : givenUp.Exists(old => !old.isHeardLate && old.fits(name, payload));

    public void noteHeard(string name, int handled) => newest[name] = Math.Max(handled, newest.GetValueOrDefault(name));

    /// <summary>It has come, from a server that answers each request once.</summary>
    public void settle(string name, Payload payload)
    {
        if (givenUp.Find(old => old.fits(name, payload)) is { } late)
            givenUp.Remove(late);
    }

    /// <summary>Whether the late answer to something else would pass for one to this request.</summary>
    public bool couldAnswer(Clubrequest next) =>
        next.isAnsweredBy is null && givenUp.Exists(old => old.data != next.data && old.answers.Intersect(next.answers).Any());
}
