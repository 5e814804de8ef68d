namespace Game;

/// <summary>The expert or the billionaire ranking.</summary>
public sealed class Weeklyranking
{
    public IReadOnlyList<Ranked> players { get; private set; } = [];

    public IReadOnlyList<Ranked> lastWinners { get; private set; } = [];

    public Podiumrewards prizes { get; set; } = Podiumrewards.none;

    /// <summary>What the server has said of the player's own amount. It counts while they are not in the list.</summary>
    public long ownCount { get; set; }

    public string ownPlace => Ranklists.ownPlaceText(players);

    public string ownAmount => Matchmaking.getBetAmuntInKM((float)(Ranklists.ownIn(players)?.count ?? ownCount));

    /// <summary>What a document lacks stays as it is known.</summary>
    public void take(IReadOnlyList<Ranked>? current, Payload previous)
    {
        players = current ?? players;
        lastWinners = Ranklists.read(previous, Ranklists.lastWinner) ?? lastWinners;
    }
}
