using Rules;

namespace Game;

/// <summary>What the game itself needs of one player of a board state.</summary>
public sealed record Seatstate(string id, int locationId, bool hasLeft, int position, bool hasPawnKilled)
{
    public int? undoCount { get; init; }

    public bool? freeSix { get; init; }

    public bool isAutoPlay { get; init; }

    /// <summary>Null for an entry whose seat is none.</summary>
    public static Seatstate? read(Payload entry) => entry["locationId"].asSeat is not { } seat ? null : new(
        entry["id"].Text ?? "",
        seat,
        entry["hasLeft"].Flag ?? false,
        entry["position"].Int ?? 0,
        entry["hasPawnKilled"].Flag ?? false)
    {
        undoCount = entry["undoCount"].Int,
        freeSix = entry["freeSix"].Flag,
        isAutoPlay = entry["isAutoPlay"].Flag ?? false,
    };
}

/// <summary>A board as the server sees it: "boardStateSent" and "boardStateLiteSent" alike, on the board and in the lobby.</summary>
public sealed record Boardstate
{
    public const int waitingRoom = 0;
    public const int running = 1;

    public required string boardId { get; init; }

    /// <summary>The seat on turn.</summary>
    public required int locationId { get; init; }

    public required int[] boardState { get; init; }

    public required int turnState { get; init; }

    /// <summary>The values of the turn that no move has used yet.</summary>
    public required int[] diceNumbers { get; init; }

    /// <summary>All values of the turn.</summary>
    public required int[] turnDiceNumbers { get; init; }

    /// <summary>What is left of the time for the step that is due, where that is less than a whole ring.</summary>
    public double? secondsLeft { get; init; }

    public required int status { get; init; }

    public required Payload players { get; init; }

    public required IReadOnlyList<Seatstate> seats { get; init; }

    public required int playerType { get; init; }

    public required bool isTeam { get; init; }

    public required string modeType { get; init; }

    public required string accessType { get; init; }

    public required int code { get; init; }

    public required bool isVipBoard { get; init; }

    public bool isPrivate => accessType == "private";

    public Position position => Position.From(
        boardState, Gametype.modeOf(modeType), isTeam, seats.Where(seat => seat.hasPawnKilled).Select(seat => seat.locationId));

    /// <summary>Null for a message that describes no board on which one could play: it is taken whole or not at all.</summary>
    public static Boardstate? read(Payload payload)
    {
        int status = payload["status"].Int ?? waitingRoom;
        var seats = payload["players"].ListOf(Seatstate.read) ?? [];
        int? seatOnTurn = payload["locationId"].asSeat;
        if (seats.Count == 0 || seats.Count != payload["players"].Items.Count(entry => entry.Has("locationId")))
            return null;
        if (status == running && seatOnTurn is null && payload.Has("locationId"))
            return null;
        int[] squares = placesOf(payload["boardState"].asSquares, [.. seats.Select(seat => seat.locationId)]);

        // Every key is optional. What is left out stays as it is known of the board at which the player sits.
        var known = Scenemanager.onBoard || Lobby.lobby.isSeated ? state.board : null;
        var snapshot = new Boardstate
        {
            boardId = payload["boardId"].Text ?? known?.boardId ?? "",
            locationId = seatOnTurn ?? 0,
            boardState = status != running && squares.Length == 0 ? Position.Start(Mode.Classic, false, []).ToArray() : squares,
            turnState = payload["turnState"].Int ?? 0,
            diceNumbers = payload["diceNumbers"].Ints ?? [],
            turnDiceNumbers = payload["turnDiceNumbers"].Ints ?? [],
            secondsLeft = payload["rollDiceTimeLeft"].Int is { } left ? Math.Clamp(left / 1000.0, 0, Boardfields.usualTurnSeconds) : null,
            status = status,
            players = payload["players"],
            seats = seats,
            playerType = Math.Clamp(payload["playerType"].Int ?? 0, 0, Seats.Count),
            isTeam = payload["isTeam"].Flag ?? known?.isTeam ?? false,
            modeType = payload["modeType"].Text ?? known?.modeType ?? Mode.Classic.Name(),
            accessType = payload["accessType"].Text ?? (known is { isPrivate: true } ? "private" : "public"),
            code = payload["code"].Int ?? known?.privateGameCode ?? 0,
            isVipBoard = payload["isVipBoard"].Flag ?? false,
        };
        return Position.IsBoardState(snapshot.boardState) ? snapshot : null;
    }

    /// <summary>What is said of an empty seat means nothing, and a pawn that is off its way goes to its turn-back square.</summary>
    public static int[] placesOf(IReadOnlyList<int> squares, IReadOnlyCollection<int> seatsInPlay) =>
    [
        .. squares.Select((square, id) =>
            Squares.IsNest(square) || !seatsInPlay.Contains(Seats.SeatOf(id)) ? Squares.FirstNest + id
            : Routes.Holds(Seats.SeatOf(id), Seats.PawnOf(id), square) ? square
            : Squares.TurnBack(Seats.SeatOf(id))),
    ];

    public Seatstate? seatOf(string userId) => seats.FirstOrDefault(seat => seat.id == userId);
}
