/*
 * Keeps each board as a JSON record in the table "boards", together with the account changes that
 * its steps cause. Change and Book only queue their work; Save runs the queue and then writes or
 * deletes the row, all in one transaction. GoOn ends with Save, so a step has to queue its
 * bookings before it calls GoOn. LoadAll turns the rows back into boards, whose games sleep until
 * WelcomeBack. What the Record methods write and the Read methods expect must change together, and
 * rows already stored have to stay readable.
 */
using System.Text.Json.Nodes;
using Rules;
using Wire;

namespace Server;

/// <summary>A board is one short row for as long as a person has a bet on it.</summary>
public sealed partial class Board
{
    /// <summary>
    /// Run in the order in which they were queued. Until the next Save the accounts still show
    /// their old values.
    /// </summary>
    readonly List<Action> _unsaved = [];
    /// <summary>
    /// Tells Save whether there is a row to delete once the board need not be kept.
    /// </summary>
    bool _hasRow;

    internal static List<Board> LoadAll(GameServer server, BoardHall hall)
    {
        server.Database.Upgrade("boards", "CREATE TABLE IF NOT EXISTS boards (id TEXT PRIMARY KEY, record TEXT NOT NULL)");
        List<Board> boards = [];
        // A board joins the list only after Read has returned, so none gets in half read.
        foreach (var record in server.Database.Query("SELECT record FROM boards", row => Payload.Parse(row.GetString(0))))
            server.Guard(() => boards.Add(Read(server, hall, record)));
        return boards;
    }

    static Board Read(GameServer server, BoardHall hall, Payload record)
    {
        // A mode name that Modes does not know throws here. A flag that is missing counts as
        // false.
        var terms = new BoardTerms(
            Modes.Parse(record.NeedText("mode"))!.Value,
            record.NeedInt("bet"),
            record.NeedInt("seatCount"),
            record["isTeam"].Flag == true,
            record["isPrivate"].Flag == true,
            record["isVip"].Flag == true);
        // The board comes from a row, and without this mark Save could skip the deletion and leave
        // that row behind.
        var board = new Board(server, hall, record.NeedText("id"), record.NeedInt("code"), terms) { _hasRow = true };
        // The players come before the game, because ReadGame builds the match from their seats.
        board._players.AddRange(record["players"].Items.Select(board.ReadPlayer));
        if (record.Has("game"))
            board.ReadGame(record["game"]);
        return board;
    }

    /// <summary>
    /// Of a paid mystery only the fact is written; ReadPlayer takes the reward itself from the
    /// extras again.
    /// </summary>
    static JsonObject Record(Player player) => new()
    {
        ["id"] = player.Account.Id,
        ["name"] = player.Account.Name,
        ["seat"] = player.Seat,
        ["extras"] = player.Extras.ToJson(),
        ["isMysteryPaid"] = player.MysteryPaid is not null,
        ["undoCount"] = player.UndoCount,
        ["hasFreeSix"] = player.HasFreeSix,
        ["isStandIn"] = player.IsStandIn,
        ["followsSeat"] = player.FollowsSeat,
        ["device"] = player.DeviceHash,
        ["isAutoPlay"] = player.IsAutoPlay,
        ["isSettled"] = player.IsSettled,
        ["hasWithdrawn"] = player.HasWithdrawn,
    };

    /// <summary>Somebody who left the game and then deleted their account still has a name on the board.</summary>
    Player ReadPlayer(Payload record)
    {
        string id = record.NeedText("id");
        string name = record.NeedText("name");
        var account = _server.Accounts.Find(id) ?? new Account { Id = id, Name = name, Username = name };
        var extras = Extras.Read(record["extras"]);
        return new(account, record.NeedInt("seat"), extras)
        {
            MysteryPaid = record["isMysteryPaid"].Flag == true ? extras.Mystery : null,
            UndoCount = record.NeedInt("undoCount"),
            HasFreeSix = record["hasFreeSix"].Flag == true,
            IsStandIn = record["isStandIn"].Flag == true,
            FollowsSeat = record["followsSeat"].Flag == true,
            DeviceHash = record["device"].Text ?? "",
            IsAutoPlay = record["isAutoPlay"].Flag == true,
            IsSettled = record["isSettled"].Flag == true,
            HasWithdrawn = record["hasWithdrawn"].Flag == true,
        };
    }

    void ReadGame(Payload game)
    {
        var position = Position.From(game.NeedInts("squares"), Terms.Mode, Terms.IsTeam, game.NeedInts("captors"));
        // The due step is stored as its number, so reordering the values of Due would change the
        // meaning of stored games.
        var turn = new Turn(
            game.NeedInt("seat"),
            (Due)game.NeedInt("due"),
            Hand.Of(game.NeedInts("hand")),
            game.NeedInt("sixes"),
            game.NeedInt("undos"),
            game["justRolled"].Flag == true);
        // The order of the finishers decides their places, so it must survive storing and reading.
        _match = new Match(position, turn, _players.Select(player => player.Seat), game.NeedInts("finishers"), game.NeedInts("leavers"));
        _rolledInTurn.AddRange(game.NeedInts("rolled"));
        _startedAt = DateTimeOffset.FromUnixTimeSeconds(game["startedAt"].Long ?? 0);
        _isTakenOver = game["isTakenOver"].Flag == true;
        // Nothing is planned here and the end of the clock is not stored; WelcomeBack calls GoOn,
        // which sets both anew.
        _isAsleep = true;
    }

    /// <summary>A change to a person's account is made when the step that caused it is saved, and in one transaction with it.</summary>
    void Change(Player player, Action<Account> change)
    {
        // For a player who is no person nothing is queued, so callers such as Settle can treat all
        // players alike.
        if (!player.IsPerson)
            return;

        // The change runs at the next Save and sees the board as it is then. A value that must be
        // fixed now has to be worked out before the call, as Settle does with the prize.
        _unsaved.Add(() =>
        {
            change(player.Account);
            _server.Accounts.Save(player.Account);
        });
    }

    /// <summary>
    /// A failed booking throws during Save, not here, so callers check the balance first, as
    /// RequestRoll does before an undo.
    /// </summary>
    void Book(Player player, string reason, Reward? give = null, Reward? take = null) => Change(player, account =>
    {
        if (_server.Wallets.Book(account, reason, give is null ? [] : [give], take is null ? [] : [take]) != Booking.Done)
            throw new InvalidOperationException($"{account.Name} can't pay at board {Id}.");
    });

    void Save()
    {
        // The row lasts while a person is unsettled: once the last one has finished or left, it
        // goes, even if others play on.
        bool isKept = !IsClosed && _players.Any(player => player is { IsPerson: true, IsSettled: false });
        // Waiting changes must be run even for a board that has no row and needs none.
        if (!isKept && !_hasRow && _unsaved.Count == 0)
            return;
        // The queue is copied and emptied first, so a change queued while these run waits for the
        // next Save.
        Action[] changes = [.. _unsaved];
        _unsaved.Clear();
        _server.Database.Transaction(() =>
        {
            // The changes run before Record is called, because they can alter what it writes: the
            // one queued by Start sets MysteryPaid.
            _server.ForEach(changes, change => change());
            if (isKept)
                _server.Database.Execute("INSERT INTO boards VALUES (?1, ?2) ON CONFLICT (id) DO UPDATE SET record = ?2", Id, Record());
            else
                _server.Database.Execute("DELETE FROM boards WHERE id = ?1", Id);
        });
        // Set only after the transaction, so if that throws, the mark still fits the table.
        _hasRow = isKept;
    }

    string Record() => new JsonObject
    {
        ["id"] = Id,
        ["code"] = Code,
        ["mode"] = Terms.Mode.Name(),
        ["bet"] = Terms.Bet,
        ["seatCount"] = Terms.SeatCount,
        ["isTeam"] = Terms.IsTeam,
        ["isPrivate"] = Terms.IsPrivate,
        ["isVip"] = Terms.IsVip,
        ["players"] = Json.List(_players, Record),
        ["game"] = IsStarted ? GameRecord() : null,
    }.ToJsonString();

    /// <summary>
    /// "hand" holds the values still to be used, "rolled" those of the whole turn. "isTakenOver"
    /// leaves a turn that the server was playing in its hands after loading.
    /// </summary>
    JsonObject GameRecord() => new()
    {
        ["squares"] = Json.List(Position.ToArray()),
        ["captors"] = Json.List(Match.SeatsInPlay.Where(Position.HasCaptured)),
        ["finishers"] = Json.List(Match.Finishers),
        ["leavers"] = Json.List(Match.Leavers),
        ["seat"] = Turn.Seat,
        ["due"] = (int)Turn.Due,
        ["hand"] = Json.List(Turn.Hand.ToArray()),
        ["sixes"] = Turn.Sixes,
        ["undos"] = Turn.Undos,
        ["justRolled"] = Turn.JustRolled,
        ["rolled"] = Json.List(_rolledInTurn),
        ["isTakenOver"] = _isTakenOver,
        ["startedAt"] = _startedAt.ToUnixTimeSeconds(),
    };
}
