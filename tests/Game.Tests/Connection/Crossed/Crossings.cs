namespace Game.Tests;

/// <summary>
/// All that the client asks of a server, by the name of the event. What joins, leaves, creates or pays is played against the others of
/// its place; the rest says why no late answer can harm it.
/// </summary>
static partial class Crossings
{
    /// <summary>From the home page. The second name tells the ways apart that share an event.</summary>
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
    };
}
