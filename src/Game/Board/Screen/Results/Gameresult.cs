using Rules;

namespace Game;

/// <summary>One player's line of a result.</summary>
/// <param name="place">From 1; partners share theirs. None while the seat still plays.</param>
public sealed record Placing(int seat, int? place, long coins, long points)
{
    /// <summary>The player has left a team that won without them.</summary>
    public bool hasForfeited { get; init; }

    public bool isWinner => place == 1 && !hasForfeited;
}

/// <summary>Who has won what, from the server's places and shares.</summary>
/// <param name="placings">The best first.</param>
/// <param name="winningTeam">"A" or "B" in a team game.</param>
/// <param name="gameTime">In seconds, if the server has told it.</param>
public sealed record Gameresult(IReadOnlyList<Placing> placings, string? winningTeam, int? gameTime)
{
    const int percent = 100;
    const int teamSize = 2;

    static readonly string[] placeKeys = ["first", "second", "third", "fourth"];

    public Placing? of(int seat) => placings.FirstOrDefault(placing => placing.seat == seat);

    public bool isOfLosingTeam(Placing placing) => winningTeam is not null && !placing.isWinner;

    /// <summary>Throws if places or shares are missing: nothing may be paid on a guess.</summary>
    public static Gameresult read(Payload message, IReadOnlyList<int> seats, bool isTeam, long bet)
    {
        long pot = bet * seats.Count;
        string? team = isTeam ? getWinner(message.Need("positions").NeedInt("first")) : null;
        return new(team is null ? readPlaces(message, seats, pot) : readTeams(message, team, pot), team, message["gameTime"].Int);
    }

    /// <summary>When the game is over nobody plays on: seats that the server has given no place come last.</summary>
    public Gameresult concluded() => this with
    {
        placings = [.. placings.Select((placing, index) => placing with { place = placing.place ?? index + 1 })],
    };

    /// <summary>The server names only the winning team. A partner who has left it gets nothing, and comes last.</summary>
    public Gameresult withLeavers(IReadOnlySet<int> leavers)
    {
        var gone = placings.Where(placing => placing.isWinner && leavers.Contains(placing.seat)).ToList();
        return winningTeam is null || gone.Count == teamSize ? this : this with
        {
            placings = [.. placings.Except(gone), .. gone.Select(placing => placing with { coins = 0, points = 0, hasForfeited = true })],
        };
    }

    static string getWinner(int first) => first == 1 ? "A" : "B";

    static List<Placing> readTeams(Payload message, string winningTeam, long pot)
    {
        long prize = coinsOf(message, "first", pot / teamSize);
        return
        [
            .. Enumerable.Range(0, Seats.Count)
                .Select(seat => state.board.teamOf(seat) == winningTeam
                    ? new Placing(seat, 1, prize, pointsOf(message, "first"))
                    : new Placing(seat, 2, 0, pointsOf(message, "second")))
                .OrderBy(placing => placing.place),
        ];
    }

    static List<Placing> readPlaces(Payload message, IReadOnlyList<int> seats, long pot)
    {
        List<Placing> placed = [];
        foreach (var (index, key) in placeKeys.Take(seats.Count).Index())
        {
            int seat = message.Need("positions").NeedInt(key);
            if (!seats.Contains(seat) || placed.Exists(placing => placing.seat == seat))
                continue;

            // The last of three or four has no share, whatever the message holds.
            bool hasShare = seats.Count == 2 || index < seats.Count - 1;
            placed.Add(new(seat, index + 1, hasShare ? coinsOf(message, key, pot) : 0, pointsOf(message, key)));
        }

        if (placed is not [{ place: 1 }, ..])
            throw Payload.Missing("first");
        return [.. placed, .. seats.Except(placed.Select(placing => placing.seat)).Order().Select(seat => new Placing(seat, null, 0, 0))];
    }

    /// <summary>The shares are whole numbers, and not every server names the coins.</summary>
    static long coinsOf(Payload message, string key, long pot) =>
        message["prizeCoins"][key].Long ?? pot * message.Need("prizes").NeedInt(key) / percent;

    static long pointsOf(Payload message, string key) => message["nuzoPoints"][key].Long ?? 0;
}
