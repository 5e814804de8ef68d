using System.Text.Json.Nodes;
using Rules;

namespace Server;

/// <summary>
/// One table from its first seat to its result. A person's bet leaves the wallet when they sit down and comes back if they get up
/// before the start. Residents play with the house's coins. Every change is written down together with the wallets it touched.
/// </summary>
public sealed partial class Board
{
    readonly GameServer _server;
    readonly BoardHall _hall;
    readonly List<Player> _players = [];
    IDisposable? _plan;

    internal Board(GameServer server, BoardHall hall, string id, int code, BoardTerms terms)
    {
        _server = server;
        _hall = hall;
        Id = id;
        Code = code;
        Terms = terms;
    }

    public string Id { get; }

    /// <summary>0 for a board that nobody joins by code.</summary>
    public int Code { get; }

    public BoardTerms Terms { get; }

    /// <summary>In the order of their seats. Once the game runs, those who left stay in this list.</summary>
    public IReadOnlyList<Player> Players => _players;

    /// <summary>The people who hear the board's events.</summary>
    public IReadOnlyList<Player> People => [.. _players.Where(IsPresent)];

    /// <summary>One of its people is online.</summary>
    public bool IsAttended => People.Any(person => _server.Main.IsOnline(person.Account.Id));

    public bool IsFull => _players.Count == Terms.SeatCount;

    /// <summary>A seat is free, or has a stand-in on it.</summary>
    public bool HasRoom => !IsFull || _players.Exists(player => player.IsStandIn);

    public bool IsStarted => _match is not null;

    public bool IsClosed { get; private set; }

    public bool IsWaiting => !IsStarted && !IsClosed;

    /// <summary>Of a public team that waits for its second player.</summary>
    internal DateTimeOffset? ResidentStepsInAt { get; set; }

    internal bool IsPartnersSeatKept { get; set; }

    /// <summary>An early finisher is told the end, and nothing of the way there.</summary>
    List<Player> Audience => _players.FindAll(player => !player.HasSeenResult);

    public Player? PlayerOf(Account account) => _players.Find(player => player.Account == account);

    public Player? PlayerAt(int seat) => _players.Find(player => player.Seat == seat);

    /// <summary>Seats somebody who can pay and has no stake elsewhere, on the next free seat unless one is named.</summary>
    public Player Seat(Account account, Extras? extras = null, int? seat = null)
    {
        if (!IsWaiting || IsFull || (!account.IsResident && (account.Coins < Terms.Bet || _hall.StakeOf(account) is not null)))
            throw new InvalidOperationException($"{account.Name} can't sit down at board {Id}.");
        var session = _server.Main.SessionOf(account.Id);
        var player = new Player(account, seat ?? Seats.Order.ToArray().First(free => PlayerAt(free) is null), extras ?? new())
        {
            FollowsSeat = session is { FollowsSeat: true },
            DeviceHash = session?.DeviceHash ?? "",
        };
        _players.Insert(_players.Count(other => other.Seat < player.Seat), player);
        if (player.IsPerson)
            _hall.Enter(account, this);
        Book(player, Reasons.Bet, take: Reward.Coins(Terms.Bet));
        Change(player, account => account.Stake = Terms.Bet);
        Save();
        return player;
    }

    /// <summary>Seats a resident whose name and look are not at the table yet, one who plays nowhere else if there is one.</summary>
    public Player SeatResident(Func<Account, bool>? suits = null)
    {
        bool Fits(Account resident) => suits?.Invoke(resident) != false
            && !_players.Any(player => player.Account.Name == resident.Name || Avatars.LookAlike(player.Account.Picture, resident.Picture));
        var busy = _hall.SeatedAccounts();
        var idle = _server.Residents.Pick(resident => Fits(resident) && !busy.Contains(resident));
        return Seat(idle ?? _server.Residents.Pick(Fits) ?? throw new InvalidOperationException("No resident fits this table."));
    }

    public void FillWithResidents()
    {
        while (!IsFull)
            SeatResident();
    }

    internal void SeatStandIn()
    {
        SeatResident().IsStandIn = true;
        Save();
    }

    /// <summary>Tells everybody, the leaver too. Before the start the bet is returned, after it the bet is lost.</summary>
    public void Leave(Player player)
    {
        if (player.IsSettled)
        {
            Send(player, "userLeft", UserLeft(player));
            Release(player);
            return;
        }

        SendToAll("userLeft", UserLeft(player));
        if (IsStarted)
            Forfeit(player);
        else
            Unseat(player);
        _hall.OnLeft(this, player);

        // A VIP room lasts as long as its host stays, and that may be a resident.
        if (player.IsPerson && People.Count == 0 && !(Terms.IsVip && IsWaiting))
            Close();
    }

    /// <summary>Takes a player out of the waiting room with their bet, and tells nobody.</summary>
    public void Unseat(Player player)
    {
        if (!IsWaiting || !_players.Remove(player))
            throw new InvalidOperationException($"{player.Account.Name} is not waiting at board {Id}.");
        _hall.Exit(player.Account, this);
        ReturnBet(player);
        Save();
    }

    /// <summary>The board is gone, and nobody is told. Whoever still has a bet on it gets that back.</summary>
    public void Close()
    {
        if (IsClosed)
            return;
        IsClosed = true;
        _plan?.Dispose();
        _players.FindAll(player => !player.IsSettled).ForEach(ReturnBet);
        Save();
        _hall.Remove(this);
    }

    /// <summary>The one thing that the board waits for. A new plan, the start and the closing each end the plan before.</summary>
    public void Plan(double seconds, Action action)
    {
        _plan?.Dispose();
        _plan = IsClosed ? null : _server.After(seconds, action);
    }

    public void CancelPlan() => _plan?.Dispose();

    /// <summary>Runs beside the plan, unless the board has closed by then.</summary>
    public void After(double seconds, Action action) => _server.After(seconds, () =>
    {
        if (!IsClosed)
            action();
    });

    public void Send(Player player, string name, JsonObject? payload = null) => Send(player, name, _ => payload ?? []);

    public void Send(Player player, string name, Func<Session, JsonObject> payload)
    {
        if (IsPresent(player))
            _server.Main.Send(player.Account.Id, name, payload);
    }

    public void SendToAll(string name, JsonObject? payload = null) => Audience.ForEach(player => Send(player, name, payload));

    public void SendToAll(string name, Func<Session, JsonObject> payload) => Audience.ForEach(player => Send(player, name, payload));

    public void SendToOthers(Player sender, string name, JsonObject payload)
    {
        foreach (var player in Audience.Where(player => player != sender))
            Send(player, name, payload);
    }

    /// <summary>A player who is done with this game hears no more of it.</summary>
    internal void Release(Player player)
    {
        _hall.Exit(player.Account, this);
        if (People.Count == 0)
            Close();
    }

    void ReturnBet(Player player)
    {
        Book(player, Reasons.BetBack, give: Reward.Coins(Terms.Bet));
        Change(player, account => account.Stake = 0);
        TakeMysteryBack(player);
    }

    bool IsPresent(Player player) => _hall.Of(player.Account) == this;
}
