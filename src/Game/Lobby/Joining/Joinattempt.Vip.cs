namespace Game;

// The waiting room of a VIP board. It has panels of its own, so there is no stage for it.
public sealed partial class Joinattempt
{
    public Vipstay? vip { get; private set; } = request is { isVip: true } ? new(isHost: request.eventName == "createPrivateBoard") : null;

    public void sitInVipRoom(Vipstay stay)
    {
        stopAsking();
        isSeated = true;
        vip = stay;
    }

    /// <summary>From here on it is a private board like any other.</summary>
    public void goToVipGame()
    {
        terms = terms with { isVip = true };
        if (vip?.board is { } board)
        {
            terms = new(board.modeType, (int)board.betAmount, board.playerType, isPrivate: true, isVip: true);
            state.board.privateGameCode = board.code;
        }

        vip = null;
    }
}
