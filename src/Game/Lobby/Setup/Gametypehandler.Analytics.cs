/*
 * Reports a started game to the analytics: startGame calls trackStart once the request has gone to
 * the lobby, and trackMode derives the event names from the choice and its mode.
 */
using Rules;

namespace Game;

public sealed partial class Gametypehandler
{
    void trackStart()
    {
        trackMode();
        // A bet of 500 is sent as started_bet_500; with a free six or a free undo, or without a
        // bet, nothing is sent here.
        if (!state.userHaveFreeSix && !state.userHaveFreeUndo && matchmaking.bet > 0)
            connection.CallFireBase($"started_bet_{matchmaking.bet}");
        if (!choice.isPrivate && !choice.isTeam)
            connection.CallFireBase("Total_Games_Started");
    }

    void trackMode()
    {
        var (maxPlayer, modeType, isTeam, isPrivate) = choice;
        // The conditions overlap on purpose of none excluding another: a private classic board for
        // four sends classic_four_players and classic_private, and with teams classic_private and
        // classic_team_private.
        trackIf(maxPlayer == 2, "classic_one_vs_one_videocall", "blitz_one_vs_one_videocall", "quick_one_vs_one_videocall");
        trackIf(maxPlayer == Seats.Count && !isTeam, "classic_four_players", "bltiz_four_players", "quick_four_players");
        trackIf(isPrivate, "classic_private", "blitz_Private", "quick_Private");
        trackIf(isTeam && !isPrivate, "classic_Team", "blitz_team", "quick_team");
        trackIf(isTeam && isPrivate, "classic_team_private", "blitz_team_private", "quick_team_private");

        void trackIf(bool holds, string classic, string arrow, string quick)
        {
            if (holds)
                connection.CallFireBase(Gametype.modeOf(modeType) switch { Mode.Classic => classic, Mode.Arrow => arrow, Mode.Quick => quick });
        }
    }
}
