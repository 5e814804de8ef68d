/*
 * Describes the four rankings to the pages that show them, so that these need no case for each
 * ranking. The fixed looks come in through constructors, while players, amounts and documents are
 * read from state.ranks at each access. Weeklykind covers the two rankings that share one document
 * and have periods; Generickind covers legend and elite, each with a Genericranks and a document
 * of its own. A page calls requestRanks on opening, which does nothing unless a kind overrides it.
 */
namespace Game;

/// <summary>One of the four lists that have a page of the same form, with all in which it differs from the others.</summary>
/// <param name="title">In English.</param>
/// <param name="currency">The picture beside its amounts.</param>
public abstract class Rankingkind(string title, string picture, string currency, House house, Tone tone)
{
    /// <summary>
    /// The last argument is a function because these objects are static: it finds the ranking in
    /// the current state at each use, not once at start-up.
    /// </summary>
    public static readonly Weeklykind global = new("Global Expert", "cup", "star", House.Honour, Tone.Blue, ranks => ranks.global);
    public static readonly Weeklykind billionaire = new("Billionaire", "pot", "coin", House.Social, Tone.Green, ranks => ranks.billionaire);
    public static readonly Rankingkind legend = new Legendkind();
    public static readonly Rankingkind inApp = new Elitekind();

    public string title { get; } = title;

    public string picture { get; } = picture;

    public string currency { get; } = currency;

    /// <summary>What its amounts are, for who can't see that picture.</summary>
    public string? unit => Rewardkind.table.Values.FirstOrDefault(kind => kind.picture == currency)?.name;

    public House house { get; } = house;

    public Tone tone { get; } = tone;

    public abstract Rankdocument document { get; }

    public abstract IReadOnlyList<Ranked> players { get; }

    /// <summary>Of the period before, where the ranking has periods.</summary>
    public virtual IReadOnlyList<Ranked> lastWinners => [];

    public abstract string ownAmount { get; }

    /// <summary>What stands on the chip above the list: the time left, or what is counted.</summary>
    public abstract string caption { get; }

    public abstract string captionPicture { get; }

    public abstract string[] rules { get; }

    /// <summary>
    /// Kinds without prizes keep this empty value, so callers need no null test.
    /// </summary>
    public virtual Podiumrewards prizes => Podiumrewards.none;

    public abstract string amountOf(Ranked player);

    /// <summary>Its page is being opened.</summary>
    public virtual void requestRanks(Component owner, Func<bool> isLookedAt)
    {
    }
}

/// <summary>
/// Does not override requestRanks: opening a weekly page sends no request from here, and
/// RankingUIManager fetches the shared document.
/// </summary>
public sealed class Weeklykind(
    string title, string picture, string currency, House house, Tone tone, Func<RankingManager, Weeklyranking> pick)
    : Rankingkind(title, picture, currency, house, tone)
{
    public Weeklyranking ranking => pick(state.ranks);

    /// <summary>
    /// Global and billionaire give the same document, so they arrive, fail and age together.
    /// </summary>
    public override Rankdocument document => state.ranks.document;

    public override IReadOnlyList<Ranked> players => ranking.players;

    public override IReadOnlyList<Ranked> lastWinners => ranking.lastWinners;

    public override string ownAmount => ranking.ownAmount;

    /// <summary>
    /// Computed from the running timer at each read, so a page must ask again every second to show
    /// a countdown.
    /// </summary>
    public override string caption => Ranktimes.ConvertRemTime(state.ranks.ranksResetTimer.WholeSecondsLeft);

    public override string captionPicture => "hourglass";

    public override Podiumrewards prizes => ranking.prizes;

    /// <summary>
    /// The sentences are chosen by identity with global, so any other Weeklykind gets the
    /// billionaire rules. The first number is the present length of the list, not a fixed limit.
    /// </summary>
    public override string[] rules => this == global
        ?
        [
            Words.of("Top {0} Players will be shown in Global Expert Ranking list", players.Count),
            Words.of("Global Expert Ranking updates every {0}", state.ranks.rankRefreshRateString),
            Words.of("Global Expert Ranking lasts for {0}", Words.of(state.ranks.rankIntervalString)),
        ]
        :
        [
            Words.of("Top {0} Players will be shown in Billionaire Ranking list", players.Count),
            Words.of("Billionaire Ranking updates every {0}", state.ranks.rankRefreshRateString),
            Words.of("Billionaire Ranking lasts for {0}", Words.of(state.ranks.rankIntervalString)),
        ];

    public override string amountOf(Ranked player) => Matchmaking.getRankAmountInKM((float)player.count);
}

/// <summary>
/// The two subclasses supply only their Genericranks, texts and amounts; document, players and
/// refresh come from that list.
/// </summary>
abstract class Generickind(string title, string picture, string currency, House house, Tone tone, string analyticsEvent)
    : Rankingkind(title, picture, currency, house, tone)
{
    public override Rankdocument document => list.document;

    public override IReadOnlyList<Ranked> players => list.allList;

    /// <summary>
    /// Reads the inherited property; the plain name would mean the constructor parameter and make
    /// this class keep a second copy.
    /// </summary>
    public override string captionPicture => base.currency;

    protected abstract Genericranks list { get; }

    protected static string written(double amount) => Matchmaking.getBetAmuntInKM((float)amount);

    public override void requestRanks(Component owner, Func<bool> isLookedAt)
    {
        // The event is sent at each opening, even when the list is still fresh enough to need no
        // request.
        connection.CallFireBase(analyticsEvent);
        // The interval is in seconds and comes from the rules.
        document.fetchIfOlder(list.refreshInterval, owner, isLookedAt);
    }
}

sealed class Legendkind() : Generickind("League of Legends", "large-legend", "medal", House.Honour, Tone.Violet, "legend_ranks_opend")
{
    /// <summary>
    /// The player's row in the list comes first, and the points of their profile count only if they
    /// have no row. With a row of 3 the 3 is written; with no row and 0 points the text is NOT
    /// LEGEND.
    /// </summary>
    public override string ownAmount =>
        (Ranklists.ownIn(players)?.count ?? state.users.legendPoints) is not 0 and var points ? written(points) : Words.of("NOT LEGEND");

    public override string caption => Words.of("Legend Points");

    public override string[] rules =>
    [
        Words.of("Climb through the leagues until you reach Legend."),
        Words.of("End a season among the best 40 of the Legend league to earn a Legend Point."),
        Words.of("Legend Points are yours for good."),
    ];

    protected override Genericranks list => state.ranks.legend;

    public override string amountOf(Ranked player) => written(player.count);
}

/// <summary>Only those who are in the list see its amounts.</summary>
sealed class Elitekind() : Generickind("RAZE VIVOR", "vip-crown", "card", House.Shop, Tone.Rose, "inapp_ranks_opend")
{
    /// <summary>
    /// There is no second source here: without a row, or with a count of 0, the player is not
    /// elite.
    /// </summary>
    public override string ownAmount => Ranklists.ownIn(players) is { count: not 0 } own ? written(own.count) : Words.of("NOT ELITE");

    public override string caption => Words.of("Recharge");

    public override string[] rules =>
    [
        Words.of("This list honours those who have bought the most in the shop."),
        Words.of("Only players in the list can see its amounts."),
    ];

    protected override Genericranks list => state.ranks.inApp;

    /// <summary>
    /// Whether amounts are hidden depends on the viewer, not on the player in the row: without a
    /// row of their own they see asterisks everywhere.
    /// </summary>
    public override string amountOf(Ranked player) => Ranklists.ownIn(players) is null ? "******" : written(player.count);
}
