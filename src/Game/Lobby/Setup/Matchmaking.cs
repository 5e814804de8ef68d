namespace Game;

/// <summary>The bet of the set-up panel: a step in the server's list of bets, or on a private board none at all.</summary>
public sealed partial class Matchmaking
{
    const int noBet = -1;

    int betIndex;
    bool allowsNoBet;

    /// <summary>The faster modes begin at the second bet.</summary>
    int lowestIndex;

    /// <summary>The bet of a game that is played again. It holds until the player changes it, whatever the list offers by now.</summary>
    int? placedBet;

    public int bet => placedBet ?? (betIndex == noBet ? 0 : listedBet);

    public bool isAffordable => state.users.coins >= bet;

    public bool canLower => betIndex > (allowsNoBet ? noBet : lowestIndex);

    public bool canRaise => Math.Max(betIndex + 1, lowestIndex) < bets.Count;

    static List<int> bets => state.bestAmountList;

    int listedBet => bets.Count == 0 ? Gameterms.usualBet : bets[Math.Min(betIndex, bets.Count - 1)];

    public void initialBetPlacement(string modeType, bool isPrivate)
    {
        allowsNoBet = isPrivate;
        lowestIndex = modeType == Gametype.classic ? 0 : 1;
        placedBet = null;
        betIndex = isPrivate ? noBet : lowestIndex;
    }

    public void increaseBet()
    {
        placedBet = null;
        if (canRaise)
            betIndex = Math.Max(betIndex + 1, lowestIndex);
    }

    public void decreaseBet()
    {
        placedBet = null;
        if (canLower)
            betIndex = betIndex > lowestIndex ? betIndex - 1 : noBet;
    }

    public void placeBet(int amount)
    {
        int index = bets.IndexOf(amount);
        if (index >= lowestIndex)
            betIndex = index;
        placedBet = amount;
    }
}
