namespace Server;

/// <summary>A resident's result in a ranking.</summary>
readonly record struct Result(int Number, long Amount);

/// <summary>
/// More than a thousand residents share some sixty heads. So who would stand in view of their likeness in a ranking exchanges results
/// with the nearest who doesn't.
/// </summary>
sealed class Lineup
{
    /// <summary>Clients show about so many above and below a row.</summary>
    const int RowsInView = 6;

    /// <summary>So near even two shades of one head look the same. On a podium the first stands beside the third.</summary>
    const int RowsSideBySide = 2;

    const int MostRounds = 50;

    /// <summary>By the residents' numbers: the first who has the same head, and the first with any shade of it.</summary>
    static readonly int[] Heads = FirstOf(head => head);
    static readonly int[] Kinds = FirstOf(Avatars.KindOf);

    readonly Result[] _bestFirst;

    /// <summary>Who stands further down is not shown.</summary>
    readonly int _shown;

    Lineup(IEnumerable<Result> results, Func<Result, bool> isShown, int mostShown)
    {
        _bestFirst = [.. results];
        Array.Sort(_bestFirst, (one, other) => (other.Amount, one.Number).CompareTo((one.Amount, other.Number)));
        _shown = _bestFirst.Take(mostShown).Count(isShown);
    }

    /// <summary>Best first, for a list that shows them all. Equals stand in any order.</summary>
    public static IReadOnlyList<Result> Of(IEnumerable<Result> results)
    {
        var lineup = new Lineup(results, _ => true, int.MaxValue);
        lineup.Part(amongEquals: true);
        return lineup._bestFirst;
    }

    /// <summary>
    /// By number, for lists of the best who have anything. There the smaller number stands first among equals, so only another amount
    /// leads to another place, and that may be one in view of the next likeness.
    /// </summary>
    public static long[] Part(IEnumerable<long> amounts)
    {
        var lineup = new Lineup(amounts.Select((amount, number) => new Result(number, amount)), result => result.Amount > 0, Tables.RankListLength);
        for (int round = 0; round < MostRounds && lineup.Part(amongEquals: false, passedOver: round); round++)
            lineup.OrderEquals();

        long[] parted = new long[lineup._bestFirst.Length];
        foreach (var (number, amount) in lineup._bestFirst)
            parted[number] = amount;
        return parted;
    }

    static int[] FirstOf(Func<string, string> look)
    {
        Dictionary<string, int> first = [];
        return [.. Enumerable.Range(0, Residents.Count).Select(number =>
        {
            string looks = look(Residents.HeadOf(number));
            first.TryAdd(looks, number);
            return first[looks];
        })];
    }

    /// <param name="passedOver">So many of the nearest, who would otherwise be taken round after round.</param>
    /// <returns>Whether anybody has changed places.</returns>
    bool Part(bool amongEquals, int passedOver = 0)
    {
        bool isChanged = false;
        for (int place = 0; place < _shown; place++)
            isChanged |= SeesLikeness(place) && ExchangeWithNearest(place, amongEquals, passedOver);

        return isChanged;
    }

    bool ExchangeWithNearest(int place, bool amongEquals, int passedOver)
    {
        for (int distance = 1; distance < _bestFirst.Length; distance++)
        {
            foreach (int other in (ReadOnlySpan<int>)[place + distance, place - distance])
            {
                if (other < 0 || other >= _bestFirst.Length || (!amongEquals && AreEqual(place, other)) || passedOver-- > 0)
                    continue;
                if (TryExchange(place, other))
                    return true;
            }
        }

        return false;
    }

    /// <summary>By their numbers, as the lists do.</summary>
    void OrderEquals()
    {
        for (int place = 1; place < _bestFirst.Length; place++)
        {
            for (int at = place; at > 0 && AreEqual(at - 1, at) && _bestFirst[at - 1].Number > _bestFirst[at].Number; at--)
                (_bestFirst[at - 1], _bestFirst[at]) = (_bestFirst[at], _bestFirst[at - 1]);
        }
    }

    bool SeesLikeness(int place)
    {
        int end = Math.Min(_shown, place + RowsInView + 1);
        for (int other = Math.Max(0, place - RowsInView); other < end && place < _shown; other++)
        {
            int[] looks = Math.Abs(other - place) <= RowsSideBySide ? Kinds : Heads;
            if (other != place && looks[_bestFirst[other].Number] == looks[_bestFirst[place].Number])
                return true;
        }

        return false;
    }

    bool AreEqual(int place, int other) => _bestFirst[place].Amount == _bestFirst[other].Amount;

    /// <summary>Undone unless it helps both.</summary>
    bool TryExchange(int place, int other)
    {
        Exchange(place, other);
        if (!SeesLikeness(place) && !SeesLikeness(other))
            return true;
        Exchange(place, other);
        return false;
    }

    void Exchange(int place, int other) => (_bestFirst[place], _bestFirst[other]) = (
        _bestFirst[place] with { Number = _bestFirst[other].Number },
        _bestFirst[other] with { Number = _bestFirst[place].Number });
}
