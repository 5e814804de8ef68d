/*
 * Turns a fixed table into the clubs that residents own. A row's place decides the club's id, its
 * join cost and the seed for its regulars and fame, so moving a row would change all of these. Of
 * is lazy: each enumeration of its result builds the clubs anew.
 */
namespace Server;

/// <summary>The clubs that residents own. Rows are only ever added at the end: a club's id follows from its place.</summary>
static class ResidentClubs
{
    /// <summary>
    /// Place 0 gets the id 48102, place 1 gets 49475. FirstId is also part of the random seed, so
    /// changing it alters the regulars and the fame as well.
    /// </summary>
    const int FirstId = 48_102;
    const int IdStep = 1_373;
    const int FewestRegulars = 7;
    /// <summary>
    /// Random.Next excludes its upper bound, so 7 to 21 others are drawn, and the owner makes 8 to
    /// 22 if there are enough residents.
    /// </summary>
    const int MostRegulars = 22;
    const int MostFame = 400_000;

    /// <summary>
    /// Used in turn by place, so the ninth club costs 10 again. Zero makes joining free.
    /// </summary>
    static readonly int[] JoinCosts = [10, 0, 25, 5, 15, 0, 40, 20];

    /// <summary>
    /// The owner must be the exact name of a resident. An empty card means that the club shows
    /// none, and languages are parted by single spaces.
    /// </summary>
    static readonly Row[] Table =
    [
        new("Tea and Sixes", "Slow games, long stories", "Omar", "tea", "moon", "desert", "Arabic English"),
        new("Night Beats", "Live songs every evening", "Bilal", "music", "neon", "neon", "Urdu English"),
        new("Lion Kings", "High bets, no mercy", "Khalid", "lions", "royal", "hall", "Arabic English"),
        new("Poets' Garden", "One verse for every six", "Priya", "poets", "blossom", "blossom", "Hindi Urdu English"),
        new("Pearl Divers", "Friends from the coast", "Noor", "divers", "reef", "reef", "Arabic English"),
        new("Cool Rollers", "Team games at nine", "Rafi", "sixes", "frost", "aurora", "Bengali English"),
        new("Boundary Boys", "Cricket first, dice later", "Hamza", "cricket", "", "neon", "Urdu Punjabi"),
        new("قهوة المساء", "فنجان ونرد وسوالف", "Layla", "coffee", "moon", "desert", "Arabic"),
        new("Mango Season", "Sweet talk, sharp moves", "Ayesha", "mango", "blossom", "blossom", "Urdu Sindhi English"),
        new("Tiger Den", "We hunt in teams of two", "Nusrat", "tigers", "royal", "hall", "Bengali English"),
        new("صقور الخليج", "لا نرضى إلا بالمركز الأول", "Tariq", "falcons", "royal", "desert", "Arabic"),
        new("Kite Runners", "Come up to the roof", "Mahnoor", "kites", "frost", "blossom", "Urdu Pashto"),
        new("Movie Night", "Guess the film, win a rose", "Arjun", "films", "neon", "neon", "Hindi Punjabi English"),
        new("سهرة على النيل", "ضحك ولعب حتى الصباح", "Salma", "sails", "reef", "reef", "Arabic"),
        new("Night Owls", "For all who cannot sleep", "Ethan", "owls", "moon", "aurora", "English"),
        new("Spice Market", "Recipes and rematches", "Anika", "spice", "", "hall", "Hindi Tamil Telugu English"),
        new("قافلة الأصدقاء", "الطريق أحلى مع الرفقة", "Nasser", "camels", "", "desert", "Arabic"),
        new("Tulip House", "New here? Start with us", "Elif", "tulips", "blossom", "blossom", "Turkish Kurdish English"),
        new("Goal Getters", "Match talk all week", "Mostafa", "football", "neon", "neon", "Arabic English"),
        new("Island Breeze", "No hurry, no worry", "Siti", "palms", "reef", "reef", "Bahasa English"),
        new("ليالي بغداد", "حكاية جديدة كل ليلة", "Zainab", "stories", "moon", "hall", "Arabic Kurdish"),
        new("Top of the World", "Cold hands, warm hearts", "Rohan", "peaks", "frost", "aurora", "Nepali Hindi English"),
        new("Petit Déjeuner", "A game before breakfast", "Chloe", "bakery", "", "blossom", "French English"),
        new("Drum Circle", "Bring your own rhythm", "Amina", "drums", "royal", "desert", "English French"),
        new("Star Gazers", "Quiet talk under the sky", "Yusuf", "planets", "neon", "aurora", "Arabic French"),
        new("Lotus Pond", "Kind words only", "Farah", "lotus", "blossom", "reef", "Bahasa Tamil English"),
        new("فرسان النرد", "تحديات كل يوم جمعة", "Faisal", "horses", "frost", "hall", "Arabic"),
        new("Carnival", "Loud, late and lucky", "Luana", "parrots", "", "neon", "English"),
    ];

    public static IEnumerable<Club> Of(Residents residents) => Table.Select((row, place) => Make(row, place, residents));

    static Club Make(Row row, int place, Residents residents)
    {
        // A fixed seed for each place gives the same draws whenever the club is built. Another
        // draw put in between would change the ones after it.
        var life = new Random(FirstId + place);
        // Throws if no resident has this name.
        var owner = residents.All.First(resident => resident.Name == row.Owner);
        // Residents from the owner's country get the key 0 and come first, the rest follow in
        // random order. The query runs only when Regulars is filled, so the draws come in this
        // order: the number to take, the sorting keys, the fame. Enumerating it twice would
        // shuffle again and shift the fame.
        var others = residents.All
            .Where(resident => resident != owner)
            .OrderBy(resident => resident.CountryId == owner.CountryId ? 0 : life.Next())
            .Take(life.Next(FewestRegulars, MostRegulars));
        // Theme and card are set from the table while Bought stays empty. Fame lies between 20000
        // and 399999.
        return new()
        {
            Id = $"{FirstId + place * IdStep}",
            OwnerId = owner.Id,
            Name = row.Name,
            Picture = ClubArt.PathOf($"club-{row.Picture}.webp"),
            Announcement = row.Announcement,
            CountryId = owner.CountryId,
            Languages = row.Languages.Split(' '),
            Theme = $"theme-{row.Theme}",
            Card = row.Card == "" ? "" : $"card-{row.Card}",
            Bought = [],
            JoinCost = JoinCosts[place % JoinCosts.Length],
            Regulars = new([owner, .. others], Fame: life.Next(MostFame / 20, MostFame)),
        };
    }

    /// <summary>
    /// All seven values are strings, so the compiler won't notice swapped ones; mind that Card
    /// stands before Theme.
    /// </summary>
    sealed record Row(string Name, string Announcement, string Owner, string Picture, string Card, string Theme, string Languages);
}
