/*
 * Tells the game's scenes apart by value.
 */
namespace Game;

public enum Scene
{
    /// <summary>
    /// Zero, so an unset field reads as the lobby.
    /// </summary>
    lobby,
    board,
    tutorial,
    clubs,
    cash,
}
