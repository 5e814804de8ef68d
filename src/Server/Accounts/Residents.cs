namespace Server;

/// <summary>The players that the server plays itself. They are the same people at every start.</summary>
public sealed class Residents
{
    const int Male = 1;
    const int Female = 2;
    const int HighestLevel = 34;
    const int EveryNthIsMember = 3;

    static readonly (string Name, int CountryId)[] Women =
    [
        ("Layla", 3), ("Noor", 5), ("Salma", 4), ("Yasmin", 58), ("Hana", 25), ("Amira", 22), ("Zainab", 6), ("Ayesha", 0),
        ("Priya", 1), ("Nusrat", 2), ("Mariam", 16), ("Dana", 19), ("Elif", 21), ("Sara", 27), ("Lina", 9), ("Reem", 17),
        ("Siti", 14), ("Amina", 41), ("Chloe", 8), ("Mia", 10), ("Sofia", 33), ("Farah", 15), ("Huda", 29), ("Rania", 51),
        ("Anika", 1), ("Mahnoor", 0), ("Jana", 3), ("Emma", 11), ("Luana", 18), ("Dalia", 4),
    ];

    static readonly (string Name, int CountryId)[] Men =
    [
        ("Omar", 4), ("Khalid", 3), ("Yusuf", 22), ("Tariq", 5), ("Bilal", 0), ("Karim", 58), ("Hassan", 6), ("Arjun", 1),
        ("Rafi", 2), ("Sami", 25), ("Faisal", 19), ("Emre", 21), ("Zaid", 27), ("Nabil", 9), ("Salim", 17), ("Budi", 14),
        ("Idris", 28), ("Lucas", 18), ("Jonas", 10), ("Mateo", 46), ("Hamza", 0), ("Majid", 16), ("Adam", 24), ("Rohan", 12),
        ("Moussa", 35), ("Walid", 23), ("Nasser", 3), ("Ethan", 7), ("Marco", 31), ("Mostafa", 4),
    ];

    readonly Random _chance;

    internal Residents(GameServer server)
    {
        _chance = server.Chance;
        All =
        [
            .. Women.Select((woman, index) => Make(2 * index, woman.Name, woman.CountryId, Female)),
            .. Men.Select((man, index) => Make(2 * index + 1, man.Name, man.CountryId, Male)),
        ];
    }

    public IReadOnlyList<Account> All { get; }

    /// <summary>Different residents by chance; fewer than asked for when too few suit.</summary>
    public IReadOnlyList<Account> Pick(int count, Func<Account, bool>? suits = null)
    {
        Account[] suitable = [.. All.Where(suits ?? (_ => true))];
        _chance.Shuffle(suitable);
        return [.. suitable.Take(count)];
    }

    static Account Make(int number, string name, int countryId, int gender)
    {
        var life = new Random(number * number + countryId);
        int level = life.Next(1, HighestLevel + 1);
        var resident = new Account
        {
            Id = $"{number + 1:x24}",
            Username = name,
            Name = name,
            IsResident = true,
            Picture = $"/avatars/{number + 1}.txt",
            CountryId = countryId,
            Gender = gender,
            Coins = life.Next(120, 400) * 1000L + level * 12_500,
            Diamonds = life.Next(20, 60 + level * 12),
            Stats = Career(level, life),
            MembershipEnd = number % EveryNthIsMember == 0 ? DateTimeOffset.MaxValue : default,
        };
        resident.AddXp(life.Next(Levels.FirstXp(level), Levels.FirstXp(level + 1)), default);
        resident.Dice = resident.OwnedDice[life.Next(resident.OwnedDice.Count)];
        return resident;
    }

    static Stats Career(int level, Random life)
    {
        int played = Levels.FirstXp(level) / 4 + life.Next(2, 9);
        int won = played * life.Next(32, 58) / 100;
        return new()
        {
            GamesPlayed = played,
            GamesWon = won,
            TwoPlayerWon = won - won / 4 - won / 8 - won / 10,
            FourPlayerWon = won / 4,
            TeamWon = won / 8,
            PrivateWon = won / 10,
            PawnsKilled = played * life.Next(2, 5),
            WinStreak = Math.Min(won, life.Next(4)),
        };
    }
}
