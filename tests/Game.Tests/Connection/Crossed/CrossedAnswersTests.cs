/*
 * Crosses pairs of requests on the main line, to show that late answers to an abandoned request
 * don't disturb the next one. Each theory picks a first request, and CrossWithAll plays it against
 * the rows of the same table, every pair in a new game through Cross. Cross holds back the answers
 * to the first request, makes the second, and releases the held answers in a shuffled order while
 * the second is under way. The row of the second request then judges its own end, and Cross
 * compares the purse and the microphone.
 */
namespace Game.Tests;

/// <summary>
/// The first request is given up without an answer, and the second is made. Then whatever the server has said to the first comes late,
/// twice and in any order. The second ends as if it had never come.
/// </summary>
public sealed class CrossedAnswersTests
{
    const long Coins = 200_000;
    const double SecondsOfLateAnswers = 3;

    /// <summary>The rarer kinds of answers are played with every third pair.</summary>
    const int PairsForEachRare = 3;

    public enum Answers
    {
        granted,
        /// <summary>
        /// Brought about by an empty purse. A request that hears how things stand in the meantime
        /// is played as granted instead.
        /// </summary>
        refused,

        /// <summary>The server doesn't tell what it had handled.</summary>
        ofAnotherMake,
    }

    public static MatrixTheoryData<(string, string), Answers> AtHome => new(Crossings.AtHome.Keys, Enum.GetValues<Answers>());

    [AvaloniaTheory]
    [MemberData(nameof(AtHome))]
    public void A_way_to_a_seat_or_back_leaves_the_next_one_alone((string, string) request, Answers answers) =>
        CrossWithAll(Crossings.AtHome, request, answers);

    [AvaloniaTheory]
    [InlineData("requestCall")]
    [InlineData("sendGift")]
    public void So_does_what_is_asked_at_the_table(string request) => CrossWithAll(Crossings.AtTheTable, (request, ""), Answers.granted);

    [AvaloniaFact]
    public void So_does_a_withdrawal() =>
        CrossWithAll(Crossings.InTheProgramme, ("purchaseWithDrawPackage", ""), Answers.granted);

    [AvaloniaFact]
    public void Every_request_of_the_client_has_its_row()
    {
        using var game = Testgame.AtHome();
        // What remains are events the server's main line knows but the table doesn't name, so a
        // new request fails here until it is entered.
        Assert.Empty(Requests.To(game.World.Server.Main).Except(Crossings.Names));
    }

    static void CrossWithAll(Dictionary<(string Request, string Way), Func<Testgame, string, Crossing>> place, (string, string) first, Answers answers)
    {
        int index = place.Keys.ToList().IndexOf(first);
        // Granted answers are played with all rows. For the others the choice shifts with the
        // first request: index 0 meets rows 0, 3, 6, index 1 meets 2, 5, 8, and index 2 meets 1,
        // 4, 7.
        var seconds = place.Index().Where(row => answers == Answers.granted || (row.Index + index) % PairsForEachRare == 0);
        // Faults are collected, so that one bad pair doesn't hide the rest.
        List<string> faults = [];
        foreach (var (seed, second) in seconds)
        {
            try
            {
                Cross(place[first], second.Value, answers, seed);
            }
            catch (Exception fault)
            {
                faults.Add($"Then {second.Key}: {fault.Message}");
            }
        }

        Assert.True(faults.Count == 0, string.Join("\n", faults));
    }

    static void Cross(Func<Testgame, string, Crossing> first, Func<Testgame, string, Crossing> second, Answers answers, int seed)
    {
        using var game = new Testgame(seed) { FrameSeconds = .1, HasPlainServer = answers == Answers.ofAnotherMake };
        var wire = game.World.Wire;
        game.GoHome().Own(Server.Reward.Coins(Coins));
        var (one, two) = (first(game, Crossings.FirstMode), second(game, Crossings.SecondMode));

        one.Prepare();
        // The hold starts after Prepare, which needs its answers. The list fills while the first
        // request runs, and each entry delivers one message when it is called.
        var late = wire.Hold(message => !one.Hears.Contains(message.Name));
        bool isRefused = answers == Answers.refused && one.Hears.Length == 0;
        if (isRefused)
            game.World.Set(game.Account, Server.Reward.Coins(0));
        one.Make();
        one.GiveUp();
        wire.Mend();
        // The purse is filled again before the second request, which has to be able to pay.
        if (isRefused)
            game.Own(Server.Reward.Coins(Coins));
        game.Pass(1);

        two.Prepare();
        // The second request's own answers are slowed down, so that the late ones can arrive
        // before them.
        wire.Delay(null, 1, Way.ToClient);
        two.Make();
        // Each held answer comes twice. Three of them make six copies with half a second after
        // each, and with none the loop is skipped.
        var copies = late.Concat(late).ToArray();
        new Random(seed).Shuffle(copies);
        foreach (var arrive in copies)
        {
            game.Act(arrive);
            game.Pass(SecondsOfLateAnswers / copies.Length);
        }

        wire.Mend();
        two.ExpectEnd();
        // The client must show what the server has booked, so an answer that was counted twice
        // would be noticed here.
        Assert.Equal((game.Account.Coins, game.Account.Diamonds, game.Account.Points), (Wallet.coins, Wallet.diamonds, Wallet.nuzoPoints));
        Assert.False(game.Microphone.IsOpen);
    }
}
