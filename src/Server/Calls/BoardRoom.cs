namespace Server;

/// <summary>The voice room of one board, with the residents who are in it.</summary>
abstract class BoardRoom(GameServer server)
{
    IDisposable? _plan;

    public RelayRoom Relay { get; } = server.Voice.NewRoom();

    public abstract bool IsOpenTo(Player player);

    protected GameServer Server => server;

    protected Dictionary<Player, ResidentVoice> Voices { get; } = [];

    /// <summary>The player's own game is decided.</summary>
    public virtual void EndGameOf(Player player) => Dismiss(player);

    public void Dismiss(Player player)
    {
        Relay.ThrowOut(player.Account.Id);
        if (Voices.Remove(player, out var voice))
            voice.Dispose();
    }

    public void Close()
    {
        Relay.Close();
        CancelPlan();
    }

    /// <summary>The one thing that the residents will do next.</summary>
    protected void Plan(double seconds, Action action)
    {
        CancelPlan();
        _plan = server.After(seconds, action);
    }

    protected void CancelPlan() => _plan?.Dispose();

    protected ResidentVoice Bring(Player resident)
    {
        if (!Voices.ContainsKey(resident))
            Voices[resident] = Relay.AddResident(resident.Account);
        return Voices[resident];
    }
}
