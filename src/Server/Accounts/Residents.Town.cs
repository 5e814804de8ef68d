using System.Globalization;

namespace Server;

// Six leagues need more people than the boards do. Beyond the regulars, residents are only made when somebody looks at them.
public sealed partial class Residents
{
    /// <summary>The regulars have the first numbers.</summary>
    public const int Count = 1220;

    const int HighestTownLevel = 40;
    const int FirstYear = 70;
    const int Years = 30;
    const int Letters = 26;

    /// <summary>A first name, a year and an initial.</summary>
    static readonly string[] Nicknames =
    [
        "{0}{1}", "{0} {2}", "Lucky {0}", "{0}19{1}", "{0} Star", "{2} {0}", "{0} {1}", "{0}Pro", "{0} Six", "{0}Dice",
        "{0}{2}{1}", "Dr {0}", "{0}007", "{0} Ace", "Its{0}", "{0}{2}", "{0}786", "Real {0}", "{0}Plays", "{0}123",
    ];

    readonly Dictionary<int, Account> _town = [];

    static int Regulars => Women.Length + Men.Length;

    public static string IdOf(int number) => $"{number + 1:x24}";

    /// <summary>Null for an id that is no resident's.</summary>
    public static int? NumberOf(string id) =>
        int.TryParse(id, NumberStyles.AllowHexSpecifier, null, out int read) && read is > 0 and <= Count && id == IdOf(read - 1)
            ? read - 1
            : null;

    /// <summary>Beyond the regulars many share one, each on a colour of their own.</summary>
    public static string HeadOf(int number) => PersonOf(number, further: number / Regulars).Head;

    public static int LevelOf(int number) => DrawLevel(number, LifeOf(number, PersonOf(number)));

    internal Account? Find(string id)
    {
        if (NumberOf(id) is not { } number)
            return null;
        if (number < Regulars)
            return All.First(regular => regular.Id == id);
        if (!_town.ContainsKey(number))
            _town[number] = Make(number, Nicknamed(number), number % 2 == 0 ? Female : Male);
        return _town[number];
    }

    static Random LifeOf(int number, Person person) => new(number * number + person.CountryId);

    static int DrawLevel(int number, Random life) =>
        number < Regulars ? life.Next(1, HighestLevel + 1) : life.Next(Tables.FirstLeagueLevel, HighestTownLevel + 1);

    static Person PersonOf(int number, int further = 0)
    {
        var people = number % 2 == 0 ? Women : Men;
        return people[(number / 2 + further) % people.Length];
    }

    /// <summary>A namesake of a regular, with the head of another.</summary>
    static Person Nicknamed(int number)
    {
        var namesake = PersonOf(number);
        int round = number / Regulars;
        string pattern = Nicknames[(round + number % Regulars) % Nicknames.Length];
        string name = string.Format(
            CultureInfo.InvariantCulture, pattern, namesake.Name, FirstYear + number * round % Years, (char)('A' + number % Letters));
        return namesake with { Name = name, Head = HeadOf(number) };
    }
}
