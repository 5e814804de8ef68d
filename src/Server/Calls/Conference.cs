namespace Server;

/// <summary>The residents sit in the conference too. While a person listens, one of them hums a few bars now and then.</summary>
sealed class Conference : BoardRoom
{
    const double SecondsUntilGreeting = 1;
    const double HummingSeconds = 4;
    const double QuietSeconds = 40;

    readonly Board _board;
    int _tunes;

    public Conference(GameServer server, Board board)
        : base(server)
    {
        _board = board;
        Relay.Entered += _ => OnEntered();
        Relay.Left += _ => OnLeft();
    }

    /// <summary>Who has finished talks on with the others, and takes leave of them by going home.</summary>
    public override bool IsOpenTo(Player player) => !_board.HasLeft(player);

    public override void EndGameOf(Player player)
    {
        if (!player.IsPerson)
            Dismiss(player);
    }

    void OnEntered()
    {
        foreach (var resident in _board.Players.Where(player => player is { IsPerson: false, IsSettled: false }))
            Bring(resident);
        if (Relay.People.Count() == 1)
            Plan(SecondsUntilGreeting, Hum);
    }

    void OnLeft()
    {
        if (Relay.People.Any())
            return;
        CancelPlan();
        Hush();
    }

    void Hum()
    {
        if (Voices.Count == 0)
            return;
        Voices.Values.ElementAt(_tunes++ % Voices.Count).IsHumming = true;
        Plan(HummingSeconds, () =>
        {
            Hush();
            Plan(QuietSeconds, Hum);
        });
    }

    void Hush()
    {
        foreach (var voice in Voices.Values)
            voice.IsHumming = false;
    }
}
