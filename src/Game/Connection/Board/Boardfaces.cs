/*
 * Shows a board player on a face; without a player it passes null, null and false.
 */
namespace Game;

public static class Boardfaces
{
    public static void showPlayer(this Face face, Boardplayer? player) =>
        face.showPlayer(player?.id, player?.picture, player is { hasMembership: true });
}
