using System.Collections.Concurrent;
using System.Diagnostics;
using System.Text.Json.Nodes;
using Server;

/// <summary>A server with 10,000 accounts that have all played for a month, in the league and in a cup.</summary>
static class RankLoad
{
    const int Accounts = 10_000;
    const int Days = 28;
    const int PlaysEveryNthDay = 3;

    static readonly Uri Address = new("http://127.0.0.1");
    static readonly string[] Documents = ["globalRank", "legendRank", "inAppRank", "ramadanRank"];

    /// <summary>The longest single step, in whole milliseconds: a document, or the end of a day, a week and a month.</summary>
    public static long LongestHoldUp()
    {
        var loop = new ConcurrentQueue<Action>();
        using var server = new GameServer(new() { Seed = 1 }, loop.Enqueue);
        server.Feature<SeasonEvent>().Choice = "worldcup";
        server.Calendar.Advance(Period.Month(server.Now).End - server.Now);
        List<Account> people = [.. Enumerable.Range(0, Accounts).Select(number => Arrive(server, number))];
        long longest = 0;
        void Time(Action step)
        {
            var watch = Stopwatch.StartNew();
            step();
            while (loop.TryDequeue(out var work))
                work();
            longest = Math.Max(longest, watch.ElapsedMilliseconds);
        }

        for (int day = 0; day < Days; day++)
        {
            foreach (var person in people.Where((_, number) => (number + day) % PlaysEveryNthDay == 0))
                Play(server, person);

            // The first week warms up what the native form has compiled beforehand.
            longest = day <= 7 ? 0 : longest;
            foreach (string name in Documents)
                Time(() => server.Answer(new("GET", new(Address, $"/docs/{name}.json"))));
            Time(() => server.Calendar.Advance(TimeSpan.FromDays(1)));
        }

        Time(() => server.Calendar.Advance(TimeSpan.FromDays(3)));
        return longest;
    }

    static Account Arrive(GameServer server, int number)
    {
        var answer = server.Answer(new("POST", new(Address, "/users/createToken"), $$"""{"deviceId":"bench-device-{{number:x8}}"}"""));
        var person = server.Accounts.Find((string)JsonNode.Parse(answer.Body)!["id"]!)!;
        server.Commands.Set(person, Reward.Xp(Levels.FirstXp(Tables.FirstLeagueLevel)));
        server.Database.Execute("INSERT INTO entrants (account, team) VALUES (?1, ?2)", person.Id, number % 5);
        return person;
    }

    static void Play(GameServer server, Account person)
    {
        server.Wallets.Book(person, Reasons.Play, give: [Reward.Xp(server.Chance.Next(5, 80))]);
        server.Wallets.Book(person, Reasons.Prize, give: [Reward.Coins(server.Chance.Next(1, 30) * 1000)]);
    }
}
