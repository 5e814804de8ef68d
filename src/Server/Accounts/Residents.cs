/*
 * Builds the accounts of the players that the server plays itself. The constructor gives women the
 * even numbers and men the odd ones, and Make turns a number and a Person into an account; Find
 * calls it too for residents beyond the regulars, once each, on first request. Make draws from a
 * Random seeded by number and country, so the order of its draws decides the outcome. Only Pick
 * uses the server's shared chance.
 */
namespace Server;

/// <summary>The players that the server plays itself. They are the same people at every start.</summary>
public sealed partial class Residents
{
    const int Male = 1;
    const int Female = 2;
    const int HighestLevel = 34;
    const int EveryNthIsMember = 3;
    const int EveryNthHasEventBoard = 7;

    /// <summary>
    /// A million days are about 2,700 years, and a date that long after 1970 still fits a
    /// DateTimeOffset.
    /// </summary>
    static readonly TimeSpan Lifetime = TimeSpan.FromDays(1_000_000);

    /// <summary>No two regulars share a head: they meet in every list.</summary>
    static readonly Person[] Women =
    [
        new("Layla", 3, "scarf-light"), new("Noor", 5, "woman-tan"), new("Salma", 4, "curls-pale"),
        new("Yasmin", 58, "woman-pale"), new("Hana", 25, "girl-pale"), new("Amira", 22, "scarf-tan"),
        new("Zainab", 6, "scarf-pale"), new("Ayesha", 0, "redhead-tan"), new("Priya", 1, "woman-dark"),
        new("Nusrat", 2, "grandmother-dark"), new("Mariam", 16, "silver-light"), new("Dana", 19, "curls-tan"),
        new("Elif", 21, "redhead-light"), new("Sara", 27, "girl-tan"), new("Lina", 9, "curls-light"),
        new("Reem", 17, "scarf-dark"), new("Siti", 14, "silver-dark"), new("Amina", 41, "curls-dark"),
        new("Chloe", 8, "blonde-pale"), new("Mia", 10, "blonde-light"), new("Sofia", 33, "woman-light"),
        new("Farah", 15, "silver-tan"), new("Huda", 29, "grandmother-light"), new("Rania", 51, "grandmother-pale"),
        new("Anika", 1, "girl-dark"), new("Mahnoor", 0, "silver-pale"), new("Jana", 3, "girl-light"),
        new("Emma", 11, "redhead-pale"), new("Luana", 18, "redhead-dark"), new("Dalia", 4, "grandmother-tan"),
    ];

    /// <summary>
    /// A place in either list fixes number, id and seed, so inserting an entry changes all three
    /// for those after it. Both lists need the same length, or the numbers below Regulars would
    /// have gaps, on which Find throws.
    /// </summary>
    static readonly Person[] Men =
    [
        new("Omar", 4, "beard-tan"), new("Khalid", 3, "beard-pale"), new("Yusuf", 22, "man-tan"),
        new("Tariq", 5, "man-pale"), new("Bilal", 0, "beard-dark"), new("Karim", 58, "youth-pale"),
        new("Hassan", 6, "turban-tan"), new("Arjun", 1, "turban-dark"), new("Rafi", 2, "man-dark"),
        new("Sami", 25, "youth-tan"), new("Faisal", 19, "turban-pale"), new("Emre", 21, "bald-light"),
        new("Zaid", 27, "boy-pale"), new("Nabil", 9, "bald-pale"), new("Salim", 17, "turban-light"),
        new("Budi", 14, "boy-tan"), new("Idris", 28, "bald-dark"), new("Lucas", 18, "youth-dark"),
        new("Jonas", 10, "man-light"), new("Mateo", 46, "beard-light"), new("Hamza", 0, "boy-dark"),
        new("Majid", 16, "grandfather-light"), new("Adam", 24, "boy-light"), new("Rohan", 12, "bald-tan"),
        new("Moussa", 35, "grandfather-dark"), new("Walid", 23, "grey-light"), new("Nasser", 3, "grandfather-tan"),
        new("Ethan", 7, "youth-light"), new("Marco", 31, "grandfather-pale"), new("Mostafa", 4, "grey-tan"),
    ];

    readonly Random _chance;

    internal Residents(GameServer server)
    {
        _chance = server.Chance;
        All =
        [
            .. Women.Select((woman, index) => Make(2 * index, woman, Female)),
            .. Men.Select((man, index) => Make(2 * index + 1, man, Male)),
        ];
    }

    /// <summary>The regulars: those who sit down at boards.</summary>
    public IReadOnlyList<Account> All { get; }

    /// <summary>A regular by chance; null when none suits.</summary>
    public Account? Pick(Func<Account, bool> suits)
    {
        // A copy, so that the shuffle leaves the order of All alone.
        Account[] suitable = [.. All.Where(suits)];
        _chance.Shuffle(suitable);
        return suitable.FirstOrDefault();
    }

    static Account Make(int number, Person person, int gender)
    {
        var life = LifeOf(number, person);
        // Has to be the first draw: LevelOf repeats only this one from a fresh Random and must get
        // the same level.
        int level = DrawLevel(number, life);
        var resident = new Account
        {
            Id = IdOf(number),
            Username = person.Name,
            Name = person.Name,
            IsResident = true,
            Picture = Avatars.TextPath(person.Head, shift: number / Regulars),
            CountryId = person.CountryId,
            Gender = gender,
        };
        List<Reward> belongings =
        [
            Reward.Coins(life.Next(120, 400) * 1000L + level * 12_500),
            Reward.Diamonds(life.Next(20, 60 + level * 12)),
            .. Enumerable.Range(1, level).SelectMany(Levels.Rewards),
        ];
        resident.Stats = Career(level, life);
        // The upper bound is exclusive, so the draw stays below the first value of the next level.
        belongings.Add(Reward.Xp(life.Next(Levels.FirstXp(level), Levels.FirstXp(level + 1))));
        if (number % EveryNthIsMember == 0)
            belongings.Add(Reward.Membership(Lifetime));
        if (number % EveryNthHasEventBoard == 0)
        {
            belongings.Add(Reward.BoardSkin(Catalogue.EventBoard));
            resident.BoardSkin = Catalogue.EventBoard;
        }

        // A fixed time instead of the clock, so that it makes no difference when the account is
        // made.
        belongings.ForEach(item => resident.Add(item, DateTimeOffset.UnixEpoch));
        // Drawn once the belongings are in, so that dice among them can be chosen; with none owned
        // the index would throw.
        resident.Dice = resident.OwnedDice[life.Next(resident.OwnedDice.Count)];
        return resident;
    }

    static Stats Career(int level, Random life)
    {
        int played = Levels.FirstXp(level) / 4 + life.Next(2, 9);
        int won = played * life.Next(32, 58) / 100;
        // Two-player wins take what rounding leaves, so the four kinds add up to all wins: of 50,
        // 12, 6 and 5 go to the others and 27 remain.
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

    /// <summary>
    /// CountryId is also part of the seed in LifeOf, so changing it can change level and
    /// belongings.
    /// </summary>
    sealed record Person(string Name, int CountryId, string Head);
}
