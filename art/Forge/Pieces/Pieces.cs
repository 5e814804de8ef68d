namespace Forge;

/// <summary>All pictures of solids, a file for each subject. A new one is a new row; the game finds it by its name.</summary>
static partial class Pieces
{
    public static IEnumerable<Piece> All =>
        [.. Pawns(), .. Dice(), .. Coins(), .. Goods(), .. Chests(), .. Machines(), .. Honours(), .. Places(), .. Gifts()];
}
