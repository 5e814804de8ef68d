namespace Game;

// A VIP board is waited for in the VIP rooms. The lobby hands their answers on, and takes over when the game begins.
public sealed partial class Lobby
{
    static bool isInVipRoom => Viproomsmanager.instance.hostsOrJoins;

    public void enterVipGame(Payload gameStarted, MyListItemModelViprooms? board)
    {
        var known = latest?.terms ?? Gameterms.usual;
        resetRefieBoardJoinMechanics();
        latest = GameLoop.AddForRun(new Joinattempt(new(board?.modeType ?? known.modeType, (int?)board?.betAmount ?? known.betAmount, isPrivate: true)));
        state.privateGameCode = board?.code ?? state.privateGameCode;
        onGameStarted(gameStarted);
        if (!state.gameStarted)
            Whereabouts.ask();
    }

    /// <summary>No other board can be asked for while the VIP rooms are open, so even a late answer is theirs.</summary>
    static Action<Payload> orInVipRooms(Action<Payload> usual, Func<Vipboarduser, Action<Payload>> vip) => answer =>
    {
        if (Viproomsuimanager.instance is { isInUse: true })
            vip(Vipboarduser.instance!)(answer);
        else
            usual(answer);
    };
}
