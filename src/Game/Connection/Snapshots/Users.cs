namespace Game;

/// <summary>What the client knows of one player: the own profile and wallet, or a profile that is looked at.</summary>
public sealed class Users
{
    public string serverspecificId = "";

    /// <summary>The name that other players see.</summary>
    public string username = "";

    /// <summary>The level.</summary>
    public int number;

    /// <summary>The level's title.</summary>
    public string name = "";

    public string bio = "";

    /// <summary>0: not told, 1: male, 2: female.</summary>
    public int geneder;

    /// <summary>Index in the table of flags; -1: none.</summary>
    public int countryId = -1;

    public bool hasMembership;

    public long nuzoPoints;
    public int diamonds, xps, chests;

    public int gamePlayed, gameWon, twoPlayerWon, fourPlayerWon, privateWon, teamWon, tournamentWon;

    /// <summary>
    /// The games that have taken along what ads had earned on this computer. One that is called off is no longer counted. Null: the server
    /// doesn't tell.
    /// </summary>
    public int? gamesWithExtras;

    public int pawnKilled, winRate, winStreak, legendPoints;
    public string currentLeagueID = "", heighestLeagueID = "";
    public List<string> badges = [];

    /// <summary>The coins as the server last named them.</summary>
    long? balance;

    /// <summary>The balance without the bet that lies on a board. Other players have none there.</summary>
    public long coins
    {
        get => (balance ?? 0) - stake.unbooked;
        set => balance = value + stake.unbooked;
    }

    public Stake stake { get; private set; } = new();

    /// <summary>The board is left. What has become of the bet by then stays so.</summary>
    public void endStake()
    {
        long left = coins;
        stake = stake.next();
        coins = left;
    }

    /// <summary>Takes what a profile snapshot says of its player. A key that is absent or unusable changes nothing.</summary>
    public Users fill(Payload profile)
    {
        fillRecord(profile);
        fillWallet(profile["assets"]);
        return this;
    }

    public void fillRecord(Payload profile)
    {
        serverspecificId = profile["id"].Text ?? serverspecificId;
        countryId = profile["countryId"].Int ?? countryId;
        hasMembership |= profile["timeBasedAssets"].Has("Membership");
        fillPerson(profile);
        fillStatistics(profile["stats"]);
    }

    public void fillPerson(Payload person)
    {
        username = person["name"].Name ?? username;
        geneder = person["gender"].Int ?? geneder;
        bio = person["bio"].OnlyText ?? bio;
    }

    /// <summary>Something that the player has here is missing there, or may be: without the dice it doesn't tell what was bought.</summary>
    public bool hasMoreThan(Payload assets) =>
        assets["coins"].Long < balance || assets["diamonds"].Int < diamonds || assets["nuzoPoints"].Long < nuzoPoints
        || assets["xps"].Int < xps || assets["dices"].Texts is not { } dices || state.playerPurchasedDices.Except(dices).Any();

    public void fillWallet(Payload assets)
    {
        if (assets["coins"].Long is { } named)
        {
            stake.hearBalance(assets["stake"], change: named - balance);
            balance = named;
        }

        nuzoPoints = assets["nuzoPoints"].Long ?? nuzoPoints;
        diamonds = assets["diamonds"].Int ?? diamonds;
        xps = assets["xps"].Int ?? xps;
        chests = assets["chests"].Int ?? chests;
    }

    void fillStatistics(Payload stats)
    {
        number = stats["level"]["number"].Int ?? number;
        name = stats["level"]["name"].OnlyText ?? name;
        gamePlayed = stats["gamePlayed"].Int ?? gamePlayed;
        gameWon = stats["gameWon"].Int ?? gameWon;
        gamesWithExtras = stats["gamesWithExtras"].Int ?? gamesWithExtras;
        twoPlayerWon = stats["twoPlayerWon"].Int ?? twoPlayerWon;
        fourPlayerWon = stats["fourPlayerWon"].Int ?? fourPlayerWon;
        privateWon = stats["privateWon"].Int ?? privateWon;
        teamWon = stats["teamWon"].Int ?? teamWon;
        tournamentWon = stats["tournamentWon"].Int ?? tournamentWon;
        pawnKilled = stats["pawnKilled"].Int ?? pawnKilled;
        winRate = stats["winRate"].Int ?? winRate;
        winStreak = stats["winStreak"].Int ?? winStreak;
        currentLeagueID = stats["league"]["division"].Text ?? currentLeagueID;
        heighestLeagueID = stats["league"]["highestDivision"].Text ?? heighestLeagueID;
        legendPoints = stats["league"]["legendPoints"].Int ?? legendPoints;
        badges = stats["badges"].Texts ?? [];
    }
}
