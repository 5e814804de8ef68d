/*
 * Runs the one benchmark that the first argument names and returns, handing the server address and
 * the seconds on where the pattern has them. Arguments that match no pattern fall through to the
 * measurement of the bare rules at the end.
 */
using System.Diagnostics;
using Rules;

if (args is ["ranks"])
{
    Console.WriteLine(RankLoad.LongestHoldUp());
    return;
}

if (args is ["month", var data])
{
    Month.PlayInto(data);
    return;
}

if (args is ["answers", var asked, var seconds])
{
    Console.WriteLine(await Answers.SlowestEventAsync(new(asked), TimeSpan.FromSeconds(int.Parse(seconds))));
    return;
}

if (args is ["documents", var fetched, var moments])
{
    Console.WriteLine(await Answers.SlowestDocumentAsync(new(fetched), TimeSpan.FromSeconds(int.Parse(moments))));
    return;
}

if (args is ["greed", var pulled])
{
    await Trouble.PullAsync(new(pulled));
    return;
}

if (args is ["trouble", var troubled])
{
    await Trouble.MakeAsync(new(troubled));
    return;
}

if (args is ["crowd", var crowded])
{
    await Crowd.GatherAsync(new(crowded));
    Console.WriteLine("All are here.");
    // Keeps the process alive until Enter is pressed.
    Console.ReadLine();
    return;
}

// Prints how many whole two-player classic games one core plays in a second, by the rules alone. The first round warms up.
var chance = new Random(1);
GamesASecond();
Console.WriteLine(GamesASecond());

int GamesASecond()
{
    int games = 0;
    var watch = Stopwatch.StartNew();
    // The clock is read only between games, so the last one overruns. Dividing by the time really
    // spent allows for that: 5,000 games in 2.5 s count as 2,000.
    for (; watch.Elapsed.TotalSeconds < 2; games++)
        Bot.PlayOut(new Match(Mode.Classic, false, [0, 2]), chance);
    return (int)(games / watch.Elapsed.TotalSeconds);
}
