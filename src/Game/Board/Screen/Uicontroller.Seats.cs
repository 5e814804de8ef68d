/*
 * Carries the players of the board state over to the seat panels. showSeats goes through all
 * seats, then has the table tell the turn and picks the theme; it runs when the page is built,
 * when seats change, and when the waiting room is repainted or closed. setPlaceOnBoard compares a
 * panel's old state with the new one to notice an arrival.
 */
using Rules;

namespace Game;

// Who sits where: names, faces, frames, team tags, and the dice and board that the players have bought.
public sealed partial class Uicontroller
{
    /// <summary>
    /// For the own seat the user's profile decides, not the player's record on the board.
    /// </summary>
    public static bool isVip(Boardplayer player) => player.locationId == ownSeat ? state.users.hasMembership : player.hasMembership;

    static string determinUserFefaultDiceIndex(Boardplayer? player) => state.getdiceNameById(player?.dice);

    static void setusersName(SeatPanel panel, Boardplayer? player) =>
        panel.name = player is null ? Words.of("Invite") : player.name;

    static void setsimpleandVipBoarders(SeatPanel panel, Boardplayer? player)
    {
        panel.isVip = player is not null && isVip(player);
        panel.hasEventRing = player is not null && Theme.hasEventSkin(player);
        panel.face.showPlayer(player?.id, player?.picture, panel.isVip);
    }

    void showSeats()
    {
        for (int seat = 0; seat < Seats.Count; seat++)
            setPlaceOnBoard(board.table.seat(seat), seat);
        board.table.tellTurn();
        Theme.changeBoardTheme(board.table, view.wall);
    }

    void setPlaceOnBoard(SeatPanel panel, int seat)
    {
        var player = state.board.playerAt(seat);
        // Must be read before isShown and isEmpty are overwritten below. A hidden panel doesn't
        // count: only a seat that was on show as free and is now taken plays the sound and pops.
        bool hasJustCome = panel is { isShown: true, isEmpty: true } && player is not null;
        panel.isShown = player is not null || isWaitingRoom;
        panel.isEmpty = player is null;
        panel.team = state.board.isTeam ? state.board.teamOf(seat) : null;
        panel.die.skin = determinUserFefaultDiceIndex(player);
        setusersName(panel, player);
        setsimpleandVipBoarders(panel, player);
        if (!hasJustCome)
            return;
        Sounds.sounds.playEmojiSound();
        Run(panel.face.Pop);
    }
}
