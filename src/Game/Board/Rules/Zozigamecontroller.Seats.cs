using Rules;

namespace Game;

// Who has finished and who has left.
public sealed partial class Zozigamecontroller
{
    /// <summary>Further places are known only from the result.</summary>
    const int lastMarkedPlace = 2;

    /// <summary>The place of each seat that finished first or second.</summary>
    public Dictionary<int, int> winnerList { get; } = [];

    public HashSet<int> userleftlist { get; } = [];

    /// <summary>Gives the seat whose move finished a colour the best place that is free.</summary>
    public void takePlace(int mover)
    {
        int place = checkalreadyContainWinner() ? lastMarkedPlace : 1;
        if (!winnerList.ContainsValue(place))
            winnerList.TryAdd(mover, place);
    }

    /// <summary>Shows the finisher's place; in quick mode its other pawns leave the board.</summary>
    public void onuserWon(int seat)
    {
        killpawn.sendPawnsHomeOnUserWon(seat);
        checkquickWinner();
    }

    public void onuserLeft(int seat)
    {
        if (!userleftlist.Add(seat))
            return;
        position = position.WithSeatCleared(seat);
        killpawn.userLeft(seat);
        dicecontrollerRefrences[seat].resetDice();
        stopTimer(seat);
        checkquickWinner();
        Sounds.sounds.playUserLeftSound();
        if (turn.Due == Due.Move && determinwhichIdToUseMineOrTeamMember(turn.Seat) == seat)
            offerAnew();
    }

    /// <summary>A seat has captured: in quick mode its home column is open from now on.</summary>
    public void openPawnHomeEnteringLock(int seat)
    {
        position = position.WithCapture(seat);
        quickmode.unlockhomepath(seat);
    }

    /// <summary>Takes what a board state says of the players.</summary>
    public void gettingPlayerData(Boardstate snapshot)
    {
        winnerList.Clear();
        userleftlist.Clear();
        foreach (var player in snapshot.seats)
        {
            if (player.position is 1 or lastMarkedPlace)
                winnerList[player.locationId] = player.position;
            if (player.hasLeft)
                userleftlist.Add(player.locationId);
            dicecontrollerRefrences[player.locationId].autoOn = player.isAutoPlay;
        }

        autoplay.follow(ownDice.autoOn);
    }

    bool checkalreadyContainWinner() => winnerList.ContainsValue(1);

    /// <summary>The pawns between which the player was choosing are gone.</summary>
    void offerAnew()
    {
        turn = turn.Offering(position);
        if (offered is null)
            return;
        disablePlayerEveryMove();
        offerWhatIsDue();
    }

    /// <summary>Crown and badge, which only games of three or four without teams have.</summary>
    void checkquickWinner()
    {
        bool placesCount = !position.IsTeam && state.board.locationIds.Count > 2;
        for (int seat = 0; seat < Seats.Count; seat++)
        {
            table.seat(seat).place = placesCount ? winnerList.GetValueOrDefault(seat) : 0;
            table.seat(seat).hasLeft = state.board.gameStarted && userleftlist.Contains(seat);
        }
    }
}
