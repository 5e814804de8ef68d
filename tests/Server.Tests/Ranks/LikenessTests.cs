namespace Server.Tests;

/// <summary>
/// One player asks for everything that a client can ask for, and meanwhile goes up through all leagues. Whatever lists the answers
/// hold are looked through, so a new one is found by itself.
/// </summary>
public sealed class LikenessTests : WorldTests
{
    const int RowsInView = 7;

    /// <summary>So long that some of them must look the same.</summary>
    const int LongList = 90;

    readonly HashSet<string> _longLists = [];
    readonly List<string> _likenesses = [];

    [Fact]
    public void No_two_residents_who_look_the_same_stand_in_one_view_of_any_list()
    {
        var player = World.Join();
        World.Set(player.Account, Reward.Xp(Levels.FirstXp(Tables.FirstLeagueLevel)));
        // The last look falls into the first hour of a week, in which nearly all are equal.
        foreach (var division in Tables.Divisions)
        {
            World.Server.Wallets.Book(player.Account, Reasons.Prize, give: [Reward.Coins(50_000_000)]);
            AskForAll(player, division.Name);
            ReadDocuments();
            World.Server.Calendar.Advance(TimeSpan.FromHours(7 * 24 + 1.25));
        }

        string[] rankings =
        [
            "globalRank.xpRanks", "globalRank.earningRanks", "inAppRank.inAppRanks", "legendRank.legendRanks",
            "ramadanRank.ramadanDailyRanks", "ramadanRank.ramadanMonthlyRanks",
            .. Tables.Divisions.Select(division => $"{division.Name} leagueSent.league"),
        ];
        Assert.Superset(new HashSet<string>(rankings), _longLists);
        Assert.Empty(_likenesses);
    }

    /// <summary>Clubs are asked for one after the other, since some answers tell of the visited one only.</summary>
    void AskForAll(ScriptedPlayer player, string where)
    {
        var club = player.On(LineKind.Club);
        var chat = player.On(LineKind.Chat);
        Ask(player, World.Server.Main, "{}");
        Ask(chat, World.Server.Chat, "{}");
        foreach (var one in World.Server.Feature<ClubRegister>().All.ToList())
            Ask(club, World.Server.Club, $$"""{"clubId":"{{one.Id}}"}""");
        foreach (var message in player.Heard.Concat(club.Heard).Concat(chat.Heard))
            Look($"{where} {message.Name}", message.Body);
        player.Forget();
    }

    static void Ask(ScriptedPlayer player, EventLine line, string request)
    {
        foreach (string name in line.Names.Where(name => !name.StartsWith("delete")))
            player.Emit(name, request);
    }

    void ReadDocuments()
    {
        foreach (var (_, path) in World.Server.Web.All.Where(route => route.Method == "GET" && !route.Path.EndsWith('*')))
            Look(Path.GetFileNameWithoutExtension(path), GetJson(path));
    }

    void Look(string name, Payload payload)
    {
        foreach (var (key, value) in payload.Members)
            Look($"{name}.{key}", value);
        if (payload.OnlyText is ['[' or '{', ..] text)
            Look(name, Payload.Parse(text));
        foreach (var item in payload.Items)
            Look(name, item);

        string?[] heads = [.. payload.Items.Select(HeadOf)];
        if (heads.OfType<string>().Count() >= LongList)
        {
            _longLists.Add(name);
            // The first stands beside the second and the third.
            _likenesses.AddRange(heads.Zip(heads.Skip(1)).Concat(heads.Zip(heads.Skip(2)))
                .Where(pair => pair is ({ } one, { } next) && Avatars.LookAlike(one, next))
                .Select(pair => $"{name}: {pair}"));
        }

        for (int first = 0; first < heads.Length; first++)
        {
            var inView = heads.Skip(first).Take(RowsInView).OfType<string>().ToList();
            if (inView.Distinct().Count() < inView.Count)
                _likenesses.Add($"{name}, from place {first + 1}: {string.Join(' ', inView)}");
        }
    }

    /// <summary>Without the colour behind it. Null for who is no resident.</summary>
    static string? HeadOf(Payload entry)
    {
        var person = entry["user"].Exists ? entry["user"] : entry;
        string? picture = person["image"].Text ?? person["picture"].Text;
        return picture?.Split("/avatars/") is [_, var file] ? file.Split('.')[0] : null;
    }
}
