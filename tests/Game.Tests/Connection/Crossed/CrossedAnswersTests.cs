namespace Game.Tests;

/// <summary>
/// The first request is given up without an answer, and the second is made. Then whatever the server has said to the first comes late,
/// twice and in any order. The second ends as if it had never come.
/// </summary>
public sealed class CrossedAnswersTests
{
    const double SecondsOfLateAnswers = 3;

    public static MatrixTheoryData<(string, string), bool> Firsts => new(Crossings.AtHome.Keys, [true, false]);

    [AvaloniaTheory]
    [MemberData(nameof(Firsts))]
    public void The_second_request_ends_as_if_the_first_had_never_been_answered((string, string) request, bool namesHandled)
    {
        List<string> faults = [];
        foreach (var (second, index) in Crossings.AtHome.Keys.Select((key, index) => (key, index)))
        {
            try
            {
                Cross(Crossings.AtHome[request], Crossings.AtHome[second], seed: index + 1, namesHandled);
            }
            catch (Exception fault)
            {
                faults.Add($"then {second}: {fault.Message} {fault.StackTrace?.Split('\n').FirstOrDefault(line => line.Contains("Cross"))}");
            }
        }

        Assert.True(faults.Count == 0, string.Join("\n", faults));
    }

    static void Cross(Func<Testgame, string, Crossing> first, Func<Testgame, string, Crossing> second, int seed, bool namesHandled)
    {
        using var game = new Testgame(seed);
        game.World.Wire.Conceals = namesHandled ? null : "namesLastHandled=yes";
        game.GoHome();
        game.Own(Server.Reward.Coins(200_000));
        var wire = game.World.Wire;
        var (one, two) = (first(game, "Blitz"), second(game, "Quick"));
        one.Prepare();
        var late = wire.Hold(message => !one.HearsWhereabouts || message.Name is not ("notInGame" or "boardStateSent"));
        one.Make();
        one.GiveUp();
        wire.Mend();
        game.Pass(1);

        two.Prepare();
        wire.Delay(null, 1, Way.ToClient);
        two.Make();
        var copies = late.Concat(late).ToArray();
        new Random(seed).Shuffle(copies);
        foreach (var arrive in copies)
        {
            game.Act(arrive);
            game.Pass(SecondsOfLateAnswers / copies.Length);
        }

        wire.Mend();
        two.ExpectEnd();
        Assert.Equal(game.Account.Coins, Wallet.coins);
        Assert.False(game.Microphone.IsOpen);
    }
}
