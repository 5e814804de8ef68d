namespace Game;

/// <summary>A request for a seat, and how it is waited for.</summary>
/// <param name="eventName">A server refuses it under the same name with "Error" behind it.</param>
/// <param name="write">Called when it can go out, since it names what ads have earned.</param>
public sealed record Joinrequest(string eventName, Func<string> write)
{
    /// <summary>How it is written when it is repeated. Null: it is sent once.</summary>
    public Func<string>? writeAgain { get; init; }

    /// <summary>The code of the board; empty for a new one.</summary>
    public string code { get; init; } = "";

    public Joinstage waitsAs { get; init; }

    public bool needsFriends { get; init; }

    /// <summary>Whoever follows the link says what became of it.</summary>
    public bool isLink { get; init; }

    public bool isVip { get; init; }

    public static readonly Joinrequest anyVipSeat =
        new("joinRandomVipBoard", () => Json.write(new Joinrandomvipboard(), Lobbyrecords.Default.Joinrandomvipboard)) { isVip = true };

    public static Joinrequest publicBoard(Gameterms terms)
    {
        string write() =>
            Json.write(new Joinpublicboard(terms.players, 0, terms.modeType, terms.betAmount, []), Lobbyrecords.Default.Joinpublicboard);
        return new("joinPublicBoard", write) { writeAgain = repeat(terms, terms.players), waitsAs = Joinstage.versus };
    }

    public static Joinrequest team(Gameterms terms)
    {
        string eventName = terms.isPrivate ? "createPrivateTeamBoard" : "createTeam";
        string accessType = terms.isPrivate ? "" : "public";
        return new(eventName, () => teamOf(accessType, terms.modeType, terms.betAmount))
        {
            writeAgain = repeat(terms, Rules.Seats.Count, accessType),
            waitsAs = Joinstage.creating,
        };
    }

    /// <param name="inviteeId">The player who is challenged to this board, if any.</param>
    public static Joinrequest privateBoard(Gameterms terms, string inviteeId)
    {
        string write() => Json.write(new PrivateGame(terms.modeType, terms.betAmount, "", inviteeId), Lobbyrecords.Default.PrivateGame);
        return new("createPrivateBoard", write)
        {
            writeAgain = repeat(terms, playerType: 0, inviteeId: inviteeId),
            waitsAs = Joinstage.creating,
            needsFriends = state.socialAccount is not null,
        };
    }

    public static Joinrequest seatByCode(int code, bool isVip = false)
    {
        string write() => Json.write(new PrivateGame("", 0, $"{code}", "", isVipBoard: isVip), Lobbyrecords.Default.PrivateGame);
        return new("joinPrivateBoard", write) { code = $"{code}", needsFriends = true, isVip = isVip };
    }

    public static Joinrequest seatInTeam(string code) => new("joinTeam", () => teamOf("", "", 0, code)) { code = code };

    public static Joinrequest vipBoard(Gameterms terms)
    {
        string write() => Json.write(
            new PrivateGamevipboard(terms.modeType, terms.betAmount, true, terms.players), Lobbyrecords.Default.PrivateGamevipboard);
        return new("createPrivateBoard", write) { isVip = true };
    }

    /// <summary>Unlike a typed code, a link is followed until the server answers.</summary>
    public Joinrequest asLink() => this with { writeAgain = write, needsFriends = false, isLink = true };

    static string teamOf(string accessType, string modeType, int betAmount, string code = "") =>
        Json.write(new(accessType, modeType, betAmount, code), Lobbyrecords.Default.Team);

    /// <summary>The one form in which all are repeated.</summary>
    static Func<string> repeat(Gameterms terms, int playerType, string accessType = "", string inviteeId = "") => () => Json.write(
        new Gamejoinrequest(playerType, 0, terms.modeType, terms.betAmount, accessType, inviteeId, []),
        Lobbyrecords.Default.Gamejoinrequest);
}
