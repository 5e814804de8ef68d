using System.Text.Json.Nodes;
using Rules;

namespace Game.Tests;

/// <summary>Other people, who sit down with the player, play by themselves, and change their minds.</summary>
sealed class Neighbours(Life life)
{
    const int Count = 3;

    readonly List<ScriptedPlayer> _all = [];

    /// <summary>At the player's board there is a seat for one of them.</summary>
    public bool MayCome => Board is { IsWaiting: true, HasRoom: true } && FindFree() is not null;

    public bool AreHere => Beside is not null;

    /// <summary>Nobody has rolled yet, so who gives the search up has the bet back. Only our own server does that.</summary>
    public bool MayGiveUp => AreHere && Board!.IsUntouched && !life.Game.HasPlainServer;

    public bool MayStart => AreHere && Board is { IsWaiting: true, Terms.IsPrivate: true };

    Server.BoardHall Hall => life.Game.World.Server.Boards;

    Server.Board? Board => life.Account is { } account ? Hall.StakeOf(account) : null;

    ScriptedPlayer? Beside => All.FirstOrDefault(one => Board is { } board && Hall.StakeOf(one.Account) == board);

    IReadOnlyList<ScriptedPlayer> All
    {
        get
        {
            while (_all.Count < Count)
                Arrive();
            foreach (var one in _all.Where(one => !one.Link.IsOpen))
                life.Game.Act(one.Connect);
            return _all;
        }
    }

    public void Come()
    {
        // The board may have closed while they came online.
        if ((FindFree(), Board) is not ({ } one, { } board))
            return;
        var (eventname, request) = board.Terms switch
        {
            { IsSearch: true } terms => ("joinPublicBoard", new JsonObject { ["playerType"] = terms.SeatCount, ["modeType"] = terms.Mode.Name(), ["betAmount"] = terms.Bet }),
            { IsPrivate: true } => ("joinPrivateBoard", new JsonObject { ["code"] = $"{board.Code}", ["isVipBoard"] = board.Terms.IsVip }),
            _ => ("joinTeam", new JsonObject { ["code"] = $"{board.Code}" }),
        };
        Say(one, eventname, request);
    }

    /// <param name="isSearch">They have heard of no game yet.</param>
    public void Leave(bool isSearch) => Say(Beside, "leaveBoard", new() { ["locationId"] = 0, ["isSearch"] = isSearch });

    public void StartGame() => Say(Beside, "startGame", []);

    /// <summary>The code of a private board with one of them.</summary>
    public int Invite()
    {
        if (FindFree() is { } one)
            Say(one, "createPrivateBoard", new() { ["modeType"] = "classic", ["betAmount"] = Testgame.Bet });
        return Hall.All.LastOrDefault(board => board is { IsWaiting: true, Terms.IsPrivate: true })?.Code ?? 0;
    }

    ScriptedPlayer? FindFree() => All.FirstOrDefault(one => Hall.StakeOf(one.Account) is null);

    void Arrive()
    {
        life.Game.Act(() => _all.Add(life.Game.World.Join()));
        _all[^1].Seat.PlayByItself();
        life.Game.World.MakeMember(_all[^1].Account);
    }

    void Say(ScriptedPlayer? one, string eventname, JsonObject request)
    {
        life.Game.Act(() => one?.Emit(eventname, request));
        life.Wait(.3);
    }
}
