namespace Game;

/// <summary>
/// The own bet on a board. The purse on the screen lacks it while it lies there. The balance that the server names lacks it from some
/// moment on, be it the seat or the start, and until it has come back. So neither is worked out from the other.
/// </summary>
public sealed class Stake
{
    string boardId = "";

    /// <summary>The board whose bet the last balance lacks, if any. Null: the server names none.</summary>
    string? namedBoard;

    long bet;
    bool isDown, hasBegun;

    /// <summary>The last balance lacks the bet, as far as can be told where no board is named.</summary>
    bool seemsBooked;

    public bool isBooked => seemsBooked || (!string.IsNullOrEmpty(namedBoard) && namedBoard == boardId);

    /// <summary>What the balance still counts though it lies on the board. Less than nothing: the bet is on its way back.</summary>
    public long unbooked => (isDown ? bet : 0) - (isBooked ? bet : 0);

    /// <param name="isDown">The bet lies on the board, as the player sees it.</param>
    /// <param name="hasBegun">Every balance from now on lacks the bet.</param>
    public void follow(string boardId, long bet, bool isDown, bool hasBegun)
    {
        this.boardId = boardId;
        this.bet = bet;
        this.isDown = isDown;
        this.hasBegun = hasBegun;
    }

    /// <summary>For the next board. The last balance still counts.</summary>
    public Stake next() => new() { namedBoard = namedBoard };

    /// <summary>The player has had the seat since before the last balance. A server that names the board knows better.</summary>
    public void presumeBooked(bool isBooked = true) => seemsBooked = isBooked && namedBoard is null;

    /// <param name="named">The board whose bet is taken off already. Only some servers name it.</param>
    /// <param name="change">How the balance differs from the last one, if there was any.</param>
    public void hearBalance(Payload named, long? change)
    {
        if (hasBegun && !state.hearsOfEarlierSeat)
        {
            seemsBooked = true;
        }
        else if (named.IsObject)
        {
            namedBoard = named["boardId"].Text ?? "";
            seemsBooked = false;
        }
        else if (bet > 0 && change == (isBooked ? bet : -bet))
        {
            seemsBooked = !isBooked;
        }
    }
}
