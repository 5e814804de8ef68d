/*
 * Builds the JSON bodies that the board sends, and leaves the sending to the callers. Snapshot
 * starts from LightSnapshot, which starts from PlainSnapshot, and each adds or replaces keys;
 * Started is made from Seating in the same way. A player's full entry joins a Look, which depends
 * on the viewer, with the standing in the game. Turn, position and rolled values are read as they
 * are at that moment, so a step has to be played before its message is built.
 */
using System.Text.Json.Nodes;
using Rules;
using Wire;

namespace Server;

public sealed partial class Board
{
    const int MayRoll = 0;
    const int MayRollAfterSix = 1;
    const int MustMove = 2;
    /// <summary>
    /// Seat 0 is a real seat, so a place that nobody holds yet needs a number outside the seats.
    /// </summary>
    const int OpenPlace = -1;

    static readonly string[] PlaceNames = ["first", "second", "third", "fourth"];
    /// <summary>
    /// Leaves out "fourth": prizes and points are listed for three places, however many play.
    /// </summary>
    static readonly string[] PaidPlaceNames = PlaceNames[..^1];

    /// <summary>A client takes "after a six" with three values in hand for three sixes, and would not let its player roll.</summary>
    int TurnState => Turn.Due != Due.Roll ? MustMove : Turn is { JustRolled: true, Hand.Count: < 3 } ? MayRollAfterSix : MayRoll;

    /// <summary>The third six takes all values with it, and only as three bare sixes can a client tell that it was one.</summary>
    int[] ValuesInHand => Turn.IsThirdSix ? [Dice.Six, Dice.Six, Dice.Six] : Turn.Hand.ToArray();

    /// <summary>The body of "boardStateSent".</summary>
    public JsonObject Snapshot(Session viewer)
    {
        var snapshot = LightSnapshot();
        snapshot["isVipBoard"] = Terms.IsVip;
        // A room for four that starts with three players sends 4 while it waits and 3 from then
        // on.
        snapshot["playerType"] = IsStarted ? _players.Count : Terms.SeatCount;
        // Replaces the entries from PlainSnapshot, which hold just the id and the standing, with
        // those that include the looks.
        snapshot["players"] = Entries(viewer);
        return snapshot;
    }

    /// <summary>The body of "boardStateLiteSent": where the game stands, but not what its players look like.</summary>
    public JsonObject LightSnapshot()
    {
        var snapshot = PlainSnapshot();
        // IsStarted has to be asked first: before the start the turn falls back to seat 0, which
        // may be empty, and IsServerOnTurn needs a player there. A client that finds no time here
        // starts a full ring, so the key is needed only when less is left. The grace comes off,
        // but not below zero: if it were 2 seconds, 7 seconds left would go out as 5000.
        if (IsStarted && !IsOver && !IsServerOnTurn && HasLessThanRing)
            snapshot["rollDiceTimeLeft"] = (int)(1000 * Math.Max(0, SecondsLeft - Pace.Grace));
        return snapshot;
    }

    /// <summary>
    /// Works in a waiting room too, where Position and Turn fall back to the starting position and
    /// seat 0. "turnDiceNumbers" still holds the values that this turn has already spent.
    /// </summary>
    JsonObject PlainSnapshot() => new()
    {
        ["boardId"] = Id,
        ["modeType"] = Terms.Mode.Name(),
        ["isTeam"] = Terms.IsTeam,
        ["code"] = Code,
        ["accessType"] = Terms.IsPrivate ? "private" : "public",
        ["status"] = IsStarted ? 1 : 0,
        ["locationId"] = Turn.Seat,
        ["turnState"] = TurnState,
        ["diceNumbers"] = Json.List(ValuesInHand),
        ["turnDiceNumbers"] = Json.List(_rolledInTurn),
        ["boardState"] = Json.List(Position.ToArray()),
        ["players"] = Json.List(_players, player => WithStanding(new() { ["id"] = player.Account.Id }, player)),
    };

    /// <summary>The body of "boardTotalPlayers".</summary>
    public JsonObject Seating(Session viewer) => new()
    {
        ["boardId"] = Id,
        ["modeType"] = Terms.Mode.Name(),
        ["isTeam"] = Terms.IsTeam,
        ["code"] = Code,
        ["players"] = Entries(viewer),
    };

    /// <summary>The body of "gameStarted".</summary>
    public JsonObject Started(Session viewer)
    {
        var started = Seating(viewer);
        started.Remove("code");
        started["rollDiceAllowedTime"] = Tables.TurnMilliseconds;
        return started;
    }

    /// <summary>The members of a team, whose seats are not settled yet.</summary>
    public JsonArray Looks(IEnumerable<Player> players, Session viewer) => Json.List(players, player => Look(player, viewer));

    JsonArray Entries(Session viewer) => Json.List(_players, player =>
    {
        var entry = WithStanding(Look(player, viewer), player);
        // Only the viewer's own entry gets the extras, so a list built for one viewer must not be
        // sent to another.
        if (player.Account == viewer.Account)
            _server.Feature<GamesWithExtras>().Write(viewer, entry);
        return entry;
    });

    JsonObject Look(Player player, Session viewer) => player.Account.WriteIdentity(PlainLook(player, viewer), viewer);

    JsonObject PlainLook(Player player, Session viewer) => new()
    {
        ["id"] = player.Account.Id,
        ["name"] = player.Account.Name,
        ["username"] = player.Account.Username,
        ["countryId"] = player.Account.CountryId,
        ["gender"] = player.Account.Gender,
        ["image"] = player.Account.PictureFor(viewer),
        ["dice"] = player.Account.Dice,
        ["boardSkin"] = player.Account.BoardSkin,
        ["hasMembership"] = player.Account.IsMember(_server.Now),
    };

    /// <summary>
    /// Fills the entry it is given and returns the same object, so it serves a bare id as well as a
    /// full Look.
    /// </summary>
    JsonObject WithStanding(JsonObject entry, Player player)
    {
        entry["locationId"] = player.Seat;
        entry["hasVideoCredit"] = player.Account.MayCall(_server.Now);
        entry["hasLeft"] = HasLeft(player);
        // Places count from 1: the second finisher has index 1 and gets 2. Who has not finished
        // has index -1 and gets 0, as everybody does in a team game.
        entry["position"] = Terms.IsTeam || _match is null ? 0 : _match.Finishers.ToList().IndexOf(player.Seat) + 1;
        entry["hasPawnKilled"] = Position.HasCaptured(player.Seat);
        entry["betAmount"] = Terms.Bet;
        entry["undoCount"] = player.UndoCount;
        entry["freeSix"] = player.HasFreeSix;
        // Stays true for the rest of a taken-over turn, even after its player has switched auto
        // play off.
        entry["isAutoPlay"] = IsPlayedByServer(player);
        if (Terms.IsTeam)
            entry["team"] = Seats.Team(player.Seat) == 0 ? "A" : "B";
        return entry;
    }

    JsonObject UserLeft(Player player)
    {
        var left = new JsonObject { ["locationId"] = player.Seat };
        if (Terms.IsVip)
            left["_id"] = player.Account.Id;
        return left;
    }

    /// <summary>
    /// The owner is the seat of the pawn that moved, the mover is who moved it and earns the
    /// points; a move names its own seat, so the two are kept apart. The victim is one number that
    /// holds both seat and pawn.
    /// </summary>
    static JsonObject PawnKilled(Player mover, int owner, int victim, int xp) => new()
    {
        ["killerLocationId"] = owner,
        ["killableLocationId"] = Seats.SeatOf(victim),
        ["killablePawnId"] = Seats.PawnOf(victim),
        ["rewardedLocationId"] = mover.Seat,
        ["reward"] = new JsonObject { ["xps"] = xp },
    };

    /// <summary>
    /// Takes the amount that GiveXp returned, with the booster already counted: 10 points go out as
    /// 20.
    /// </summary>
    static JsonObject XpsUpdated(Player player, int xp) =>
        new() { ["locationId"] = player.Seat, ["reward"] = new JsonObject { ["xps"] = xp } };

    /// <summary>
    /// RefuseRoll builds this only when its delay is over, so the balance is that of the moment of
    /// sending.
    /// </summary>
    static JsonObject UndoError(Player player) => new() { ["message"] = "Not Enough Gems", ["diamonds"] = player.Account.Diamonds };

    /// <summary>
    /// Repeats the refused request to its sender; a number that is missing becomes 0.
    /// </summary>
    static JsonObject RollRequest(Payload request) => new()
    {
        ["locationId"] = request["locationId"].Int ?? 0,
        ["number"] = request["number"].Int ?? 0,
        ["undoCount"] = request["undoCount"].Int ?? 0,
    };

    static JsonObject ByPlace(IEnumerable<string> places, Func<int, long> value) =>
        new(places.Select((name, place) => KeyValuePair.Create(name, (JsonNode?)value(place))));

    /// <summary>
    /// Roll and Undo call this after the match has taken the new value, because the last value in
    /// hand is the one announced.
    /// </summary>
    JsonObject DiceRolled(bool isUndo) => new()
    {
        ["locationId"] = Turn.Seat,
        ["number"] = Turn.Hand.Last,
        ["diceNumbers"] = Json.List(Turn.Hand.ToArray()),
        ["isUndo"] = isUndo,
        ["isAutoPlay"] = _isTakenOver,
    };

    /// <summary>
    /// The path has to be worked out before the match makes the move, since it depends on the
    /// position that the move changes.
    /// </summary>
    JsonObject PawnMoved(Move move, int[] path) => new()
    {
        ["pawnId"] = move.Pawn,
        ["pawnMoverLocationId"] = Turn.Seat,
        ["locationId"] = move.Seat,
        ["pawnPath"] = Json.List(path),
        ["diceNumberUsed"] = Json.List([move.Value]),
    };

    /// <summary>
    /// Built after the match has passed the turn on, so Turn.Seat is already the next one and the
    /// previous seat must be handed in.
    /// </summary>
    JsonObject TurnPassed(int lastSeat) => new()
    {
        ["locationId"] = Turn.Seat,
        ["lastLocationId"] = lastSeat,
        ["boardState"] = Json.List(Position.ToArray()),
        ["rollDiceAllowedTime"] = Tables.TurnMilliseconds,
        ["isAutoPlay"] = _isTakenOver,
    };

    /// <summary>The client carries on from what it finds here; out of turn that is a move without values, so nothing.</summary>
    JsonObject Refusal(Player player, int errorCode)
    {
        bool isOnTurn = IsStarted && player == OnTurn;
        return new()
        {
            ["errorCode"] = errorCode,
            ["locationId"] = player.Seat,
            ["turnState"] = isOnTurn ? TurnState : MustMove,
            ["diceNumbers"] = Json.List(isOnTurn ? ValuesInHand : []),
            ["boardState"] = Json.List(Position.ToArray()),
        };
    }

    /// <summary>In a team game the places hold teams, 1 for A and 2 for B, instead of seats.</summary>
    JsonObject Result(Player reader)
    {
        // WinningTeam counts from 0: team 0 gives [1, 2] and team 1 gives [2, 1]. Finish announces
        // no early result in a team game, so the winner is known by now.
        var places = Terms.IsTeam ? [Match.WinningTeam + 1, 2 - Match.WinningTeam] : Places;
        var names = PlaceNames.Take(Terms.IsTeam ? 2 : _players.Count);
        // Points appear only at the reader's own place. The time is the longest of all players
        // once the game is over, before that the reader's own, and the time since the start if
        // none was noted.
        return new()
        {
            ["positions"] = ByPlace(names, place => place < places.Count ? places[place] : OpenPlace),
            ["prizes"] = ByPlace(PaidPlaceNames, place => AnnouncedShare(place)),
            ["prizeCoins"] = ByPlace(PaidPlaceNames, place => AnnouncedShare(place) == 0 ? 0 : PrizeOf(place)),
            ["nuzoPoints"] = ByPlace(PaidPlaceNames, place => place == reader.PointsWon.Place ? reader.PointsWon.Points : 0),
            ["gameTime"] = (IsOver ? _players.Max(player => player.SecondsPlayed) : reader.SecondsPlayed) ?? SecondsPlayed,
        };
    }
}
