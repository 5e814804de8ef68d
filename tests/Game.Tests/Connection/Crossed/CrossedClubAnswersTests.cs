namespace Game.Tests;

/// <summary>
/// In the clubs a request is given up, and the next is made. The answers to the first come while the second is under way, twice and in
/// any order. All ends, and looks on the way there, as in a game in which they never came.
/// </summary>
public sealed class CrossedClubAnswersTests
{
    const double SecondsOfLateAnswers = 3;

    /// <summary>Each request is crossed with itself, and with every so many of the others. ZOZI_LONG_RUN=1 plays all pairs.</summary>
    static readonly int Step = Environment.GetEnvironmentVariable("ZOZI_LONG_RUN") == "1" ? 1 : 30;

    public static TheoryData<string, string> Table
    {
        get
        {
            var table = new TheoryData<string, string>();
            foreach (var (request, way) in ClubCrossings.Rows.Keys)
                table.Add(request, way);
            return table;
        }
    }

    [AvaloniaTheory]
    [MemberData(nameof(Table))]
    public void A_request_in_the_clubs_leaves_the_next_one_alone(string request, string way)
    {
        int index = ClubCrossings.Rows.Keys.ToList().IndexOf((request, way));
        List<string> faults = [];
        foreach (var (place, second) in ClubCrossings.Rows.Index().Where(row => row.Index == index || (row.Index + index) % Step == 0))
        {
            bool waits = (place + index) % 4 < 2;
            try
            {
                var first = ClubCrossings.Rows[(request, way)];
                var undisturbed = Play(first, second.Value, waits, place, isDisturbed: false);
                var disturbed = Play(first, second.Value, waits, place, isDisturbed: true);
                if (undisturbed != disturbed)
                    faults.Add($"Then {second.Key}:\n  {undisturbed}\n  {disturbed}");
            }
            catch (Exception fault)
            {
                faults.Add($"Then {second.Key}: {fault.Message}");
            }
        }

        Assert.True(faults.Count == 0, string.Join("\n", faults));
    }

    [AvaloniaFact]
    public void Every_request_to_the_club_server_has_its_row()
    {
        using var game = Testgame.AtHome();
        Assert.Empty(Requests.To(game.World.Server.Club).Except(ClubCrossings.Names));
    }

    /// <param name="waits">The player waits until the first request has failed. If not, they go on at once.</param>
    static Outcome Play(ClubCrossing first, ClubCrossing second, bool waits, int seed, bool isDisturbed)
    {
        using var game = new Testgame(seed) { FrameSeconds = .2 };
        game.GoHome().Own(Server.Reward.Diamonds(5_000)).GoToClubs();
        var wire = game.World.Wire;
        first.Open(game, 0);
        var late = wire.Hold(message => message.Line == LineKind.Club);
        first.Make(game, 0);
        game.Pass(waits ? 9.8 : 1.5);
        wire.Mend();
        ClubCrossings.GoBack(game);

        second.Open(game, 1);
        wire.Delay(null, 1, Way.ToClient);
        second.Make(game, 1);
        HashSet<string> seen = [];
        var copies = late.Concat(late).ToArray();
        new Random(seed).Shuffle(copies);
        foreach (var arrive in copies)
        {
            if (isDisturbed)
                game.Act(arrive);
            else
                game.Pass(game.FrameSeconds);
            game.Pass(SecondsOfLateAnswers / copies.Length);
            seen.UnionWith(game.Names());
        }

        wire.Mend();
        game.SettleClubs().Pass(5);
        Assert.Equal((game.Account.Coins, game.Account.Diamonds), (Wallet.coins, Wallet.diamonds));
        return new(
            string.Join(" | ", game.Names()),
            string.Join(" | ", seen.Order()),
            Clubchatmanager.instance.chatdata?.name,
            game.ClubRooms.RoomOf(game.Account)?.Club.Name,
            string.Join(" | ", Clubsdatamanager.instance.clubsDataListRecommended.Select(club => club.name)),
            game.Clubs.OwnedBy(game.Account)?.Name,
            game.Account.Diamonds,
            game.Microphone.IsOpen);
    }

    sealed record Outcome(
        string Screen, string Seen, string? Room, string? ServerRoom, string Recommended, string? OwnClub, int Gems, bool IsHeard);
}
