namespace Game;

// A VIP board is waited for in the VIP rooms, which take the place of the joining panels until the game begins.
public sealed partial class Lobby
{
    /// <summary>The VIP board that the player has asked for, or waits at.</summary>
    public Vipstay? vipStay => attempt?.vip;

    public void hostVipBoard(Gameterms terms) => begin(terms, Joinrequest.vipBoard(terms));

    public void joinRandomVipBoard() => begin(Gameterms.usual with { isPrivate = true }, Joinrequest.anyVipSeat);

    public void sitInVipRoom(Vipstay stay)
    {
        if (vipStay is null)
            resetRefieBoardJoinMechanics();
        running.sitInVipRoom(stay);
    }

    public void enterVipGame(Payload gameStarted)
    {
        onGameStarted(gameStarted);
        if (!state.board.gameStarted)
            Whereabouts.ask();
    }
}
