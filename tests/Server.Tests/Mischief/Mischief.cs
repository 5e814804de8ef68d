/*
 * Makes random requests, frames and web calls, with all draws taken from the generator that the
 * test hands in. Request builds one object in three steps, Joining, AddStep and AddTalk, and
 * Spoiled then writes it as text with some values swapped for odd ones. Many values come from the
 * world as it stands, such as the code of a waiting board or the move that is due, so that a good
 * part of the requests can succeed. The list of people is read at each draw, so it may be filled
 * after construction, but not later than the first request.
 */
using System.Text.Json.Nodes;
using Rules;

namespace Server.Tests;

/// <summary>Makes up requests: mostly ones that could be meant, some with keys that no client would send.</summary>
sealed class Mischief(ServerWorld world, Random chance, IReadOnlyList<ScriptedPlayer> people)
{
    /// <summary>
    /// Repeats weigh the draw: leaveBoard stands here three times and so comes three times as often
    /// as rollDice.
    /// </summary>
    static readonly string[] Names =
    [
        "joinPublicBoard", "joinPublicBoard", "createTeam", "createTeam", "joinTeam", "joinTeam", "joinTeam", "removeTeam",
        "createPrivateBoard", "createPrivateBoard", "createPrivateTeamBoard", "joinPrivateBoard", "joinPrivateBoard", "joinPrivateBoard",
        "joinPrivateBoard", "joinRandomVipBoard", "challengeFriend", "startGame", "startGame", "ejectVipBoardMember",
        "ejectVipBoardMember", "leaveBoard", "leaveBoard", "leaveBoard", "rollDice", "movePawn", "updateAutoPlay", "updateAutoPlay",
        "sendBoardState", "sendBoardStateLite", "sendVipBoards", "leaveVipBoardsSection", "sendMessage", "sendEmoji", "sendGift",
        "requestCall", "acceptCall", "rejectCall", "cancelCall", "sendCallError", "callErrorSent",
        "sendGift", "sendProfile", "loadLobby", "sendRules", "sendVideoReward", "sendReferrals", "sendLeague",
        "sendUserGlobalRanks", "sendUserRamadanRanks", "joinRamadanRank", "collectRankReward", "collectLeagueReward",
        "sendInAppDetail", "unheardOf", "keepTeamSeat", "sendABTestingReward",
        "isFriendBuddy", "requestGameBuddy", "sendBoardTerms",
    ];

    /// <summary>
    /// Each entry is raw JSON text that goes into the request as it is, so strings carry their own
    /// quotes. Among the numbers are the limits of int and long and, with 1e400, one beyond the
    /// range of a double.
    /// </summary>
    static readonly string[] OddValues =
    [
        "null", "true", "-1", "0", "4", "7", "-500", "0.5", "2147483647", "-2147483648", "9223372036854775807", "1e400", "1e28", "\"\"",
        "\"NaN\"", "\"-0\"", "\"\\u0000\"", "\"\\ud800\"", "\"' OR 1=1 --\"", "[]", "[-1]", "[99,99]", "[[6]]", "[null]", "{}",
        $"\"{new string('9', 5000)}\"",
    ];

    /// <summary>
    /// Stand in for a whole request: some are no JSON at all, some are JSON but no object, and one
    /// gives the same key twice.
    /// </summary>
    static readonly string[] OddBodies =
    [
        "", "null", "[]", "7", "{", "{\"code\":1,\"code\":{}}", """{"\ud800 is half a letter, in a long key":1}""", new('[', 200),
    ];

    static readonly string[] OddFrames =
    [
        "", "4", "40", "42", "42[]", "42[7]", "42[null,null]", "42{}", "4299999999999999999999[\"sendProfile\"]", "43[]", "2", "-1", "é",
        "42[\"\\ud800\"]", "42/other,[\"leaveBoard\"]",
    ];

    static readonly string[] Paths =
    [
        "/users/createToken", "/analytics/_doc", "/analytics/_update/'", "/avatars/..%2F..%2Fserver.db", "/avatars/.jpg", "/avatars/*",
        "/avatars/../server.db", "/", "/%00",
    ];

    public string Name() => Any(Names);

    public string Frame() => Any(OddFrames);

    public WebCall Call() => new(Any(["GET", "POST"]), new(world.Address, Any(Paths)), Any([.. OddBodies, .. OddValues, "%", "%ff"]));

    /// <summary>Every key that any event reads, so that each event also gets those that are not meant for it.</summary>
    public string Request(ScriptedPlayer sender)
    {
        var request = Joining(sender);
        AddStep(request, sender);
        AddTalk(request);
        return Spoiled(request);
    }

    /// <summary>Mostly as it was meant; now and then with odd values, or no request at all.</summary>
    public string Spoiled(JsonObject request)
    {
        // One request in 40 is replaced as a whole, and the members built for it are dropped.
        if (chance.Next(40) == 0)
            return Any(OddBodies);
        // Drawn once for the request, not for each value. A quarter of the requests have about one
        // value in 4 spoiled, a quarter one in 30, and half practically none, since a draw below
        // int.MaxValue hardly ever gives 0.
        int oddOneIn = Any([4, 30, int.MaxValue, int.MaxValue]);
        // A member without a value would throw here, so the callers must fill each one. That is
        // why Joining writes an empty code, not null, when there is no board.
        string Value(JsonNode? meant) => chance.Next(oddOneIn) == 0 ? Any(OddValues) : meant!.ToJsonString();
        // Joined by hand because a JsonObject could not hold values such as 1e400 as raw text.
        // Keys are not escaped, so they must be plain words.
        return $"{{{string.Join(',', request.Select(member => $"\"{member.Key}\":{Value(member.Value)}"))}}}";
    }

    /// <summary>
    /// The list must not be empty: Next(0) gives 0, and reading that index throws.
    /// </summary>
    public T Any<T>(IReadOnlyList<T> choices) => choices[chance.Next(choices.Count)];

    JsonObject Joining(ScriptedPlayer sender)
    {
        // The && binds before the ||, so waiting boards with people are always among the choices,
        // and any other board gets in with a chance of 1 in 8.
        Board[] named = [.. world.Server.Boards.All.Where(board => board.IsWaiting && board.People.Count > 0 || chance.Next(8) == 0)];
        var board = named.Length == 0 ? null : Any(named);
        // Half the time this is a free draw that says yes in 2 of 3 cases, otherwise it follows
        // the chosen board. For a VIP board that makes 1/3 + 1/2 = 5/6, for another or none 1/3.
        bool isVip = chance.Next(2) == 0 ? chance.Next(3) > 0 : board?.Terms.IsVip == true;
        // A VIP request always bets 5_000, and other requests bet 500 half the time. The
        // boardMemberId comes from the sender's own board if there is one, so that requests about
        // a fellow player can hit.
        return new()
        {
            ["modeType"] = Any(["quick", "quick", "quick", "quick", "arrow", "classic"]),
            ["betAmount"] = isVip ? 5_000 : Any([0, 500, 500, 500, 5_000, 100_000]),
            ["playerType"] = Any([2, 3, 4, 4]),
            ["isVipBoard"] = isVip,
            ["code"] = $"{board?.Code}",
            ["inviteeId"] = Somebody(),
            ["boardMemberId"] = world.Server.Boards.Of(sender.Account) is { } own ? Any(own.Players).Account.Id : Somebody(),
            ["isSearch"] = chance.Next(2) == 0,
            ["freeUndo"] = chance.Next(2) == 0,
            ["freeSix"] = chance.Next(2) == 0,
            ["mysteryRewardName"] = Any(["", "coins", "diamonds", "dice"]),
            ["mysteryRewardQuantity"] = chance.Next(1000),
        };
    }

    /// <summary>The step that is due at the sender's board, whoever is on turn there.</summary>
    void AddStep(JsonObject request, ScriptedPlayer sender)
    {
        var board = world.Server.Boards.Of(sender.Account);
        request["locationId"] = board?.Turn.Seat ?? 0;
        // The upper bound of Next is exclusive, so the + 1 lets a six be drawn.
        request["number"] = chance.Next(1, Dice.Six + 1);
        request["undoCount"] = board?.Turn.MayUndo == true ? chance.Next(2) : Any([0, 0, 0, 0, 0, 1]);
        // The pattern also fails for null, so a sender without a board leaves here. The request
        // then has no pawn keys, and neither has one sent while something other than a move is
        // due.
        if (board is not { IsStarted: true, IsOver: false, Turn.Due: Due.Move })
            return;
        // The bot chooses for the seat on turn, which need not be the sender's. The same request
        // therefore tests both a proper move and a move out of turn.
        var move = Bot.Choose(board.Position, board.Turn);
        request["locationId"] = move.Seat;
        request["pawnId"] = move.Pawn;
        request["pawnPath"] = Json.List(Moves.Path(board.Position, move));
        request["diceNumberUsed"] = Json.List([move.Value]);
    }

    /// <summary>
    /// The sender's and receiver's seats are drawn apart from each other, so they may be the same
    /// and need not fit the person who sends.
    /// </summary>
    void AddTalk(JsonObject request)
    {
        request["id"] = Somebody();
        request["user"] = Somebody();
        request["fields"] = Any(["", "friends"]);
        request["message"] = Any(["Hello!", "well played"]);
        request["rankType"] = Any(["xp", "earning", "ramadanDaily", "ramadanMonthly"]);
        request["countryId"] = chance.Next(4);
        request["emojiIndex"] = chance.Next(22);
        request["giftIndex"] = chance.Next(9);
        request["senderLocationId"] = chance.Next(Seats.Count);
        request["receiverLocationId"] = chance.Next(Seats.Count);
    }

    /// <summary>
    /// One draw in three gives a resident. The others give one of the people, who may be the
    /// sender.
    /// </summary>
    string Somebody() => chance.Next(3) == 0 ? Any(world.Server.Residents.All).Id : Any(people).Id;
}
