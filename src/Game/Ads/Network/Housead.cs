/*
 * Holds the fixed set of house ads as English texts and picture names, which the views translate
 * and load when they show them.
 */
namespace Game;

/// <summary>An advertisement for a feature of the game. Its first picture is the star; five more keep it company.</summary>
public sealed record Housead(string headline, string line, string[] pictures)
{
    /// <summary>
    /// Must stay above the list: static fields are initialized in textual order, so the list would
    /// otherwise take in a null.
    /// </summary>
    public static readonly Housead vip = new(
        "Wear the crown",
        "Members get coins and gems every day",
        ["vip-crown", "gems-2", "stacks-2", "gems-3", "credits-1", "boosters-1"]);

    /// <summary>
    /// Sponsornetwork.nextAd picks by a stored number modulo the count, so this order is the
    /// showing order and the list can't be empty. With five ads, a stored 5 leads back to the
    /// first.
    /// </summary>
    public static readonly IReadOnlyList<Housead> all =
    [
        new(
            "Roll in style",
            "A die for every mood waits in the dice shop",
            ["skin-sultan", "skin-melon", "skin-galaxy", "skin-cake", "skin-neon", "skin-tiger"]),
        new(
            "Climb the leagues",
            "Every win takes you closer to the top",
            ["large-legend", "league-diamond", "league-gold", "league-platinum", "league-bronze", "league-silver"]),
        new(
            "Fill your chest",
            "Capture pawns and earn a chest of treasure",
            ["grand-chest-open", "gems-1", "stacks-1", "boosters-1", "pawn-red", "pawn-blue"]),
        vip,
        new(
            "Better together",
            "Invite your friends to a private board",
            ["two-friends", "die-hero", "pawn-green", "pawn-yellow", "pawn-red", "pawn-blue"]),
    ];
}
