namespace Game;

/// <summary>
/// A document that the rules name by address and change time. It is downloaded only when that time has changed, and stored only
/// once it has been understood, so a broken one never takes the place of the last good one.
/// </summary>
/// <param name="take">Takes the document over, or says that it can't be used.</param>
sealed class Cataloguedocument(Component owner, string name, Func<Payload, bool> take)
{
    const double timeout = 5;

    /// <summary>No page has room for more. The controls for thousands take seconds, and hundreds of megabytes.</summary>
    const int mostEntries = 200;

    Routine? download;
    (string url, string time) wanted;

    /// <summary>Stands in while no good document has ever arrived.</summary>
    public string builtIn { get; init; } = "";

    /// <summary>The server's document could not be had, and no earlier one is stored. The tries go on.</summary>
    public bool isMissing { get; private set; }

    Cataloguefile file => field ??= new(name);

    /// <summary>The last good one, which may be of an earlier start.</summary>
    public Payload stored => Payload.Parse(file.text);

    public void load(Payload source)
    {
        var announced = (url: source["url"].Text ?? "", time: source["time"].Text ?? "");
        if (download is { IsRunning: true } && announced == wanted)
            return;
        download?.Stop();
        wanted = announced;
        isMissing = false;
        if (file.time != wanted.time || !take(stored))
            download = owner.Run(fetch);
    }

    async Task fetch()
    {
        for (int failures = 1; ; failures++)
        {
            var answer = await Device.Web.GetAsync(wanted.url, timeout);
            if (answer.IsOk && take(answer.Json))
            {
                isMissing = false;
                file.save(answer.Text, wanted.time);
                return;
            }

            if (failures == 1 && !take(stored))
            {
                isMissing = true;
                take(Payload.Parse(builtIn));
            }

            await owner.Seconds(Retries.pauseAfter(failures));
        }
    }

    /// <summary>The entries of a list, without those that lack something; null if it is no list.</summary>
    public static List<T>? readAll<T>(Payload list, Func<Payload, T> read) where T : class => list.ListOf(entry =>
    {
        try
        {
            return read(entry);
        }
        catch (FormatException fault)
        {
            Log.Line($"An entry of a catalogue can't be used. {fault.Message}");
            return null;
        }
    }, mostEntries);
}
