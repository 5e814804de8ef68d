namespace Game;

/// <summary>The legend or the elite list.</summary>
public sealed class Genericranks
{
    readonly string key;
    readonly string documentKey;

    /// <param name="key">Names its switch and its interval in the rules, and its list in the document.</param>
    public Genericranks(string key, string documentKey)
    {
        this.key = key;
        this.documentKey = documentKey;
        document = new(getDataFromJSON);
    }

    public Rankdocument document { get; }

    public bool isEnabled { get; private set; }

    /// <summary>In seconds.</summary>
    public int refreshInterval { get; private set; }

    public IReadOnlyList<Ranked> allList { get; private set; } = [];

    public void takeRules(Payload rules)
    {
        document.takeAddress(rules, documentKey);
        isEnabled = rules[key].Flag ?? isEnabled;
        refreshInterval = rules["rankRefreshRates"][key].Int ?? refreshInterval;
    }

    public void takePushed(Payload news) => document.offer(news);

    bool getDataFromJSON(Payload lists)
    {
        var players = Ranklists.read(lists[key], Ranklists.plain);
        allList = players ?? allList;
        return players is not null;
    }
}
