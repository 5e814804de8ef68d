/*
 * Maps the name of a request, and the way it is reached, to a function that builds its Crossing
 * for a given game and mode. Three tables split the rows by where the player is: at home, at the
 * table or in the programme. Requests that need no such play stand in Harmless with a reason.
 * Names joins the four into one sequence, so that they can be held against what the client really
 * sends.
 */
namespace Game.Tests;

/// <summary>
/// All that the client asks of a server and is answered to, by the name of the event. What joins, leaves, creates or pays is played against
/// the others of its place; the rest says why no late answer can harm it.
/// </summary>
static partial class Crossings
{
    /// <summary>
    /// WordOf and ExpectBoard compare with this text: it stands for "arrow" on the wire, and
    /// whatever differs from it for "quick".
    /// </summary>
    public const string FirstMode = "Blitz";
    public const string SecondMode = "Quick";

    /// <summary>Each is played for a mode, so that the two of a pair differ. The second name tells the ways apart that share an event.</summary>
    public static readonly Dictionary<(string Request, string Way), Func<Testgame, string, Crossing>> AtHome = new()
    {
        [("joinPublicBoard", "two")] = (game, mode) => Start(game, "2 Players", mode),
        [("joinPublicBoard", "four")] = (game, mode) => Start(game, "4 Players", mode),
        [("createTeam", "")] = CreateTeam,
        [("createPrivateBoard", "")] = (game, mode) => Start(game, "Private", mode),
        [("createPrivateTeamBoard", "")] = (game, mode) => Start(game, "Private", mode, inTeams: true),
        [("joinPrivateBoard", "code")] = (game, mode) => EnterCode(game, "Private", mode),
        [("joinPrivateBoard", "link")] = (game, mode) => EnterCode(game, "Private", mode, isLink: true),
        [("joinTeam", "code")] = (game, mode) => EnterCode(game, "Team Up", mode),
        [("joinTeam", "link")] = (game, mode) => EnterCode(game, "Team Up", mode, isLink: true),
        [("removeTeam", "")] = CancelTeam,
        [("createPrivateBoard", "vip")] = (game, mode) => AskForVipSeat(game, mode, _ => game.HostVipRoom(mode: mode)),
        [("joinPrivateBoard", "vip")] = (game, mode) => AskForVipSeat(game, mode, room => game.JoinVipRoom(room.Code)),
        [("joinRandomVipBoard", "")] = (game, mode) => AskForVipSeat(game, mode, _ => game.Tap("Take any seat")),
        [("leaveBoard", "vip")] = (game, _) => LeaveVipRoom(game),
        [("leaveBoard", "room")] = LeaveRoom,
    };

    /// <summary>
    /// Has the same type as AtHome, which lets Names join the keys. A method with the parameters
    /// (game, mode) can stand here without a lambda. An empty second name means that the event has
    /// a single way in this table.
    /// </summary>
    public static readonly Dictionary<(string Request, string Way), Func<Testgame, string, Crossing>> AtTheTable = new()
    {
        [("requestCall", "")] = Call,
        [("sendGift", "")] = GiveGift,
    };

    /// <summary>
    /// A row added here counts in Names at once, and its event then needs no place in Harmless.
    /// </summary>
    public static readonly Dictionary<(string Request, string Way), Func<Testgame, string, Crossing>> InTheProgramme = new()
    {
        [("purchaseWithDrawPackage", "")] = Withdraw,
    };

    /// <summary>
    /// Requests is one text that Names splits at single spaces. Where it runs over two lines, the
    /// first must end in a space: without it "sendRules" and "sendUserGlobalRanks" would melt into
    /// one name that matches no event. Two spaces in a row would yield an empty name.
    /// </summary>
    public static readonly (string Why, string Requests)[] Harmless =
    [
        ("Each answer holds the whole of what was asked for, and a newer one takes its place.",
            "isFriendBuddy loadLobby nuzoPointDashboard sendBoardState sendBoardStateLite sendLeague sendProfile sendReferrals sendRules "
            + "sendUserGlobalRanks sendUserRamadanRanks sendVideoReward sendVipBoards withDrawHistory withDrawalPackages"),
        ("There is only one of it, so the answer to any request is true for all.",
            "collectLeagueReward deleteAccount deleteUserInformation emailVerification joinNuzoProgram joinRamadanRank openChest openMegicPic "
            + "sendABTestingReward verifyEmail"),
        ("The answer names whom or what it is about.",
            "acceptGameBuddy challengeFriend dicesAdsDetail ejectVipBoardMember rejectGameBuddy removeGameBuddy reportToAdmin requestGameBuddy "
            + "selectDice submitUserAccount updateProfile"),
        ("It has no answer.", "acceptCall callErrorSent cancelCall keepTeamSeat leaveVipBoardsSection rejectCall sendEmoji sendMessage"),
        ("It is a step of the game: a board state puts right whatever went wrong with it.", "movePawn rollDice startGame updateAutoPlay"),
    ];

    /// <summary>
    /// An event comes once for each of its ways, so "joinPrivateBoard" is in here three times: by
    /// code, by link and as a VIP. Who compares this with a list of single names has to remove the
    /// repeats first.
    /// </summary>
    public static IEnumerable<string> Names =>
        AtHome.Keys.Concat(AtTheTable.Keys).Concat(InTheProgramme.Keys).Select(row => row.Request)
            .Concat(Harmless.SelectMany(row => row.Requests.Split(' ')));
}
