/*
 * Turns the server's answers, lists and board states into a stage, terms and board data. They all
 * pass through takeSeat, which ends the asking and restarts the watch for the board. Lists of
 * players go to takePlayers afterwards, because it replaces the bet in the terms set there.
 */
namespace Game;

// The seat, as the server's answers and lists describe it. What all share about the board is written here.
public sealed partial class Joinattempt
{
    /// <summary>The server has answered: from here on nothing is repeated, and the start is watched for.</summary>
    public void takeSeat(Joinstage next, Gameterms? newTerms = null)
    {
        stopAsking();
        // Tested before isSeated is set, so that a further answer doesn't start the countdown
        // anew.
        if (!isSeated)
            patience = Countdown.Of(patienceSeconds);
        terms = newTerms ?? terms;
        isSeated = true;
        stage = next;
        // Replaces whatever runs in watching, also removeTeam's loop, so a start that overtakes a
        // removal ends the requests to leave.
        watchForTheBoard();
    }

    public void takeSeatOf(Payload answer)
    {
        state.board.locationId = answer["locationId"].asSeat ?? state.board.locationId;
        takeSeat(terms.isPrivate ? Joinstage.entering : Joinstage.versus);
    }

    public void takePrivateBoard(Payload answer, bool isTeam)
    {
        int seat = answer.needSeat("locationId");
        state.board.privateGameCode = answer.NeedInt("code");
        state.board.locationId = seat;
        state.board.boardId = answer["boardId"].Text ?? state.board.boardId;
        takeSeat(Joinstage.entering, terms with { isPrivate = true, isTeam = isTeam });
        // Players already listed are kept; otherwise the player is entered alone.
        if (state.board.boardPlayers.Count > 0)
            return;
        state.board.boardPlayers = [Boardplayer.own()];
        state.board.totalplayersinGame = 1;
        setSeats(Rules.Seats.Count);
    }

    public void takeList(Payload answer)
    {
        bool isTeam = answer["isTeam"].Flag ?? terms.isTeam;
        string modeType = answer["modeType"].Text ?? terms.modeType;
        // Must come before takeSeat, which overwrites the stage that is compared with removingTeam
        // here.
        endRemovalOfTeam();
        var next = terms.isPrivate ? Joinstage.entering : isTeam ? Joinstage.teamComplete : Joinstage.versus;
        takeSeat(next, terms with { isTeam = isTeam, modeType = modeType });
        state.board.boardId = answer["boardId"].Text ?? state.board.boardId;
        takePlayers(answer["players"]);
    }

    public void takeBoard(Boardstate board)
    {
        // A public waiting room leads to versus, or to teamComplete for a team; a private one, or
        // any other status, to entering.
        bool isFilling = board is { status: Boardstate.waitingRoom, isPrivate: false };
        endRemovalOfTeam();
        var next = !isFilling ? Joinstage.entering : board.isTeam ? Joinstage.teamComplete : Joinstage.versus;
        // The old bet stands in until takePlayers sets it.
        takeSeat(next, new(board.modeType, terms.betAmount, board.playerType, board.isPrivate, board.isTeam, board.isVipBoard));
        state.board.boardId = board.boardId;
        takePlayers(board.players);
    }

    public void setSeats(int count) => terms = terms with { players = count };

    /// <summary>The own entry may name the bet.</summary>
    void takePlayers(Payload players)
    {
        state.board.takePlayers(players);
        terms = terms with { betAmount = state.board.currentBestAmount };
    }
}
