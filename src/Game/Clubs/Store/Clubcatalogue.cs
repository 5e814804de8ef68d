namespace Game;

/// <summary>How a catalogue is asked for and answered.</summary>
/// <param name="type">"Theme", "Card" or "Gift".</param>
/// <param name="addressOf">Where an item's file lies.</param>
public sealed record Cataloguekind(string type, string request, string answer, Func<ServerThemesData, string?> addressOf);

/// <summary>
/// One of the club server's catalogues. It asks for itself after each greeting until it is held,
/// and then loads its items one by one, from the disk where their stamp allows.
/// </summary>
public sealed class Clubcatalogue<T>(Cataloguekind kind, Clubcache<T> cache) : Component where T : class
{
    const double pauseBetweenItems = .1;

    /// <summary>What an earlier visit left on the disk, for as long as nothing better is there.</summary>
    readonly Dictionary<string, T?> remembered = [];

    OrderedDictionary<string, Catalogueentry<T>>? byId;
    Clubrequest? request;
    Routine? pass;

    /// <summary>The catalogue has come, an item was loaded or has failed, or the own club has bought or chosen one.</summary>
    public event Action? changed;

    public bool isHeld => byId is not null;

    /// <summary>What it says of the own club no longer holds: it is asked for again when it is next wanted.</summary>
    public bool isStale { get; set; }

    public bool isAwaited => request is { isOpen: true };

    /// <summary>In the server's order.</summary>
    public IReadOnlyList<Catalogueentry<T>> entries => byId?.Values ?? (IReadOnlyList<Catalogueentry<T>>)[];

    public Catalogueentry<T>? entryOf(string id) => byId?.GetValueOrDefault(id);

    /// <summary>None for now; <see cref="changed"/> tells when asking again is worth it.</summary>
    public T? getItemById(string id)
    {
        if (entryOf(id)?.content is { } content)
            return content;
        if (id == "" || (isHeld && entryOf(id) is null))
            return null;
        if (remembered.TryAdd(id, null))
            Run(() => remember(id));
        return remembered[id];
    }

    /// <summary>The player is looking at it: it is asked for at once if it is missing, and what failed is tried again.</summary>
    public void want()
    {
        if ((!isHeld || isStale) && request is not { isOpen: true, urgency: Urgency.usual })
            ask(Urgency.usual);
        else if (pass is not { IsRunning: true } && entries.Any(entry => entry.loadState == GiftLoadingState.failed))
            pass = Run(loadAll);
    }

    public void ask(Urgency urgency)
    {
        var line = Clubsconnection.instance;
        line.withdraw(request);
        string json = Json.write(new Clubstore(kind.type), Clubrecords.Default.Clubstore);
        request = line.fireEvent(new Clubrequest(kind.request, json, kind.answer)
        {
            urgency = urgency,
            isHeardLate = !isHeld,
            onEnd = _ => tellChange(),
        });
    }

    public void tellChange() => changed?.Invoke();

    protected override void Created() => Clubsconnection.instance.listen(this,
    [
        ("tokenAuthenticated", onTokenAuthenticated),
        (kind.answer, OnLoad),
    ]);

    void onTokenAuthenticated(Payload _)
    {
        if (!isHeld && !isAwaited)
            ask(Urgency.background);
    }

    void OnLoad(Payload list)
    {
        if (list.ListOf(ServerThemesData.read) is not { } items)
            return;

        foreach (var entry in entries)
            remembered[entry.giftData._id] = entry.content;
        isStale = false;
        byId = [];
        foreach (var item in items)
            byId.TryAdd(item._id, new(item));
        pass?.Stop();
        pass = Run(loadAll);
        tellChange();
    }

    async Task remember(string id)
    {
        remembered[id] = await cache.read(id, stamp: null);
        if (remembered[id] is not null)
            tellChange();
    }

    /// <summary>What a screen has asked for already goes first.</summary>
    async Task loadAll()
    {
        var missing = entries.Where(entry => entry.content is null).ToList();
        while (missing.MaxBy(entry => remembered.ContainsKey(entry.giftData._id)) is { } entry)
        {
            missing.Remove(entry);
            entry.loadState = GiftLoadingState.loading;
            entry.content = await load(entry.giftData);
            entry.loadState = entry.content is null ? GiftLoadingState.failed : GiftLoadingState.loaded;
            if (entry.content is not null)
                remembered.Remove(entry.giftData._id);
            tellChange();
            await Seconds(pauseBetweenItems);
        }
    }

    async Task<T?> load(ServerThemesData item)
    {
        if (await cache.read(item._id, item.updatedAt) is { } stored)
            return stored;
        bool isReachable = Checkinternetconnectivity.instance.isInternetActive;
        return isReachable && kind.addressOf(item) is { } address ? await cache.download(item._id, item.updatedAt, address) : null;
    }
}
