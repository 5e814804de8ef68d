using System.Text.Json.Nodes;

namespace Server;

/// <summary>Passes the invitation on, or lets a resident answer it.</summary>
sealed class VideoCall : BoardRoom
{
    const double SecondsUntilAnswer = 3;

    readonly Board _board;

    /// <summary>A client learns of its credit when the game starts, so what it was told then holds for the whole board.</summary>
    readonly List<Player> _hadCredit;

    /// <summary>What each has said to the other since the last invitation. Nobody is told twice that a call is over.</summary>
    readonly HashSet<(Player Speaker, string News)> _said = [];

    public VideoCall(GameServer server, Board board)
        : base(server)
    {
        _board = board;
        _hadCredit = [.. board.People.Where(player => player.Account.MayCall(server.Now))];
        Relay.Entered += _ => OnEntered();
        Relay.Left += _ => CancelPlan();
    }

    /// <summary>Who is invited needs no credit.</summary>
    public override bool IsOpenTo(Player player) => !player.IsSettled && _board.People.Any(MayInvite);

    public bool MayInvite(Player player) => _hadCredit.Contains(player) || player.Account.MayCall(Server.Now);

    public void Invite(Player caller)
    {
        _said.Clear();
        _board.SendToOthers(caller, "callRequested", new() { ["callerLocationId"] = caller.Seat });
        LetResidentAnswer();
    }

    public void Refuse(Player caller) => _board.Send(caller, "callErrorSent");

    public void Accept(Player receiver) => Say(receiver, "callAccepted", new() { ["receiverLocationId"] = receiver.Seat });

    public void End(Player sender, string news, JsonObject payload)
    {
        Say(sender, news, payload);
        CancelPlan();
        foreach (var resident in Voices.Keys.ToList())
            Dismiss(resident);
    }

    void Say(Player speaker, string news, JsonObject payload)
    {
        if (_said.Add((speaker, news)))
            _board.SendToOthers(speaker, news, payload);
    }

    /// <summary>A call that comes back after a restart of the server brings no new invitation.</summary>
    void OnEntered()
    {
        _said.Clear();
        LetResidentAnswer();
    }

    void LetResidentAnswer()
    {
        if (_board.Players.FirstOrDefault(player => player is { IsPerson: false, IsSettled: false }) is not { } resident)
            return;
        Plan(SecondsUntilAnswer, () =>
        {
            Accept(resident);
            Bring(resident).IsHumming = true;
        });
    }
}
