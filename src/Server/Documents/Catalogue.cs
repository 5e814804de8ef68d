/*
 * Names the plain dice and board, and maps levels 5 and 20 to dice; other levels give null.
 */
namespace Server;

public static class Catalogue
{
    public const string PlainDice = "dice-classic";
    public const string PlainBoard = "board-classic";

    public static string? DiceGivenAt(int level) => level switch { 5 => "dice-ruby", 20 => "dice-gold", _ => null };
}
