/*
 * Turns a country's number into its English name and its flag picture. Both lookups ask isCountry
 * first and then read the same row of one fixed table, so a number outside it gives an empty name
 * and no picture instead of an exception. Nothing here changes after loading, and no call has to
 * come before another.
 */
using Avalonia.Media;

namespace Game;

/// <summary>The countries a player can choose. A country's place in the table is the <c>countryId</c> that travels on the wire.</summary>
public static class Flags
{
    /// <summary>
    /// The position is the id, counted from 0: Pakistan is 0, India 1, Egypt 4. A row put in, taken
    /// out or moved shifts the id of all rows behind it, and players who chose those countries
    /// would show another one; a row added at the very end shifts none. The letters become part of
    /// the picture's name, so 0 asks for "flag-pk". Global has no letters and gets "globe" instead,
    /// which makes it a valid choice with a picture, unlike an index outside the table.
    /// </summary>
    static readonly (string name, string letters)[] flagsname =
    [
        ("Pakistan", "pk"), ("India", "in"), ("Bangladesh", "bd"), ("Saudi Arabia", "sa"), ("Egypt", "eg"),
        ("United Arab Emirates", "ae"), ("Iraq", "iq"), ("United States", "us"), ("France", "fr"), ("Algeria", "dz"),
        ("Germany", "de"), ("United Kingdom", "gb"), ("Nepal", "np"), ("Netherlands", "nl"), ("Indonesia", "id"), ("Malaysia", "my"),
        ("Qatar", "qa"), ("Oman", "om"), ("Brazil", "br"), ("Kuwait", "kw"), ("Iran", "ir"), ("Turkey", "tr"), ("Morocco", "ma"),
        ("Libya", "ly"), ("Canada", "ca"), ("Tunisia", "tn"), ("Singapore", "sg"), ("Jordan", "jo"), ("Sudan", "sd"),
        ("Bahrain", "bh"), ("Somalia", "so"), ("Italy", "it"), ("Afghanistan", "af"), ("Spain", "es"), ("Sri Lanka", "lk"),
        ("Senegal", "sn"), ("Vietnam", "vn"), ("Colombia", "co"), ("South Africa", "za"), ("Peru", "pe"), ("Greece", "gr"),
        ("Nigeria", "ng"), ("Poland", "pl"), ("Russia", "ru"), ("Cote d'Ivoire", "ci"), ("Romania", "ro"), ("Argentina", "ar"),
        ("Chile", "cl"), ("Myanmar (Burma)", "mm"), ("Australia", "au"), ("Sweden", "se"), ("Palestine", "ps"), ("Bulgaria", "bg"),
        ("Thailand", "th"), ("Japan", "jp"), ("Czechia", "cz"), ("Philippines", "ph"), ("Mauritius", "mu"), ("Lebanon", "lb"),
        ("Mexico", "mx"), ("Mali", "ml"), ("Dominican Republic", "do"), ("Yemen", "ye"), ("Ecuador", "ec"), ("Hungary", "hu"),
        ("Belgium", "be"), ("Kenya", "ke"), ("Serbia", "rs"), ("Ukraine", "ua"), ("China", "cn"), ("Mauritania", "mr"),
        ("Ghana", "gh"), ("Cameroon", "cm"), ("Venezuela", "ve"), ("Georgia", "ge"), ("Switzerland", "ch"), ("Israel", "il"),
        ("Jamaica", "jm"), ("Albania", "al"), ("Hong Kong", "hk"), ("Burkina Faso", "bf"), ("Bhutan", "bt"), ("North Macedonia", "mk"),
        ("Austria", "at"), ("Syria", "sy"), ("Kosovo", "xk"), ("Trinidad & Tobago", "tt"), ("Bolivia", "bo"), ("Ethiopia", "et"),
        ("Portugal", "pt"), ("Mongolia", "mn"), ("Bosnia & Herzegovina", "ba"), ("Azerbaijan", "az"), ("Uganda", "ug"),
        ("Congo - Kinshasa", "cd"), ("Denmark", "dk"), ("Maldives", "mv"), ("Slovakia", "sk"), ("Guyana", "gy"), ("Ireland", "ie"),
        ("Kazakhstan", "kz"), ("Norway", "no"), ("Uruguay", "uy"), ("Guinea", "gn"), ("Cyprus", "cy"), ("South Korea", "kr"),
        ("Togo", "tg"), ("Panama", "pa"), ("Uzbekistan", "uz"), ("Luxembourg", "lu"), ("Chad", "td"), ("Gambia", "gm"),
        ("Niger", "ne"), ("Croatia", "hr"), ("Sierra Leone", "sl"), ("Kyrgyzstan", "kg"), ("Lithuania", "lt"), ("Costa Rica", "cr"),
        (" Suriname", "sr"), ("Gabon", "ga"), ("Guatemala", "gt"), ("Honduras", "hn"), ("South Sudan", "ss"), ("St. Lucia", "lc"),
        ("Angola", "ao"), ("Moldova", "md"), ("New Zealand", "nz"), ("Puerto Rico", "pr"), ("Cambodia", "kh"), ("Brunei", "bn"),
        ("Mozambique", "mz"), ("Madagascar", "mg"), ("Finland", "fi"), ("Namibia", "na"), ("Benin", "bj"), ("Nicaragua", "ni"),
        ("Antigua & Barbuda", "ag"), ("Liberia", "lr"), ("Taiwan", "tw"), ("Tanzania", "tz"), ("Western Sahara", "eh"), ("Fiji", "fj"),
        ("Armenia", "am"), ("Paraguay", "py"), ("Montenegro", "me"), ("El Salvador", "sv"), ("Malta", "mt"), ("Belarus", "by"),
        ("Turkmenistan", "tm"), ("Haiti", "ht"), ("Global", ""),
    ];

    /// <summary>
    /// Follows the table by itself. Valid ids run from 0 to count - 1, and Global, as the last row,
    /// has count - 1.
    /// </summary>
    public static int count => flagsname.Length;

    /// <summary>None for an index without a country.</summary>
    public static IImage? getCountryFlag(int index) =>
        isCountry(index) ? Art.Picture(flagsname[index].letters is "" ? "globe" : $"flag-{flagsname[index].letters}") : null;

    /// <summary>
    /// The name comes as the table has it, in English, and translating is left to the caller: 4
    /// gives "Egypt", while -1 and count give an empty text.
    /// </summary>
    public static string GetCountryNameByIndex(int index) => isCountry(index) ? flagsname[index].name : "";

    /// <summary>
    /// Guards each read of the table; without it, a negative id or one from a longer list would
    /// throw.
    /// </summary>
    static bool isCountry(int index) => index >= 0 && index < count;
}
