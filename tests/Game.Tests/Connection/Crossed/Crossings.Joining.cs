/*
 * Builds the crossings that take a seat or give one up. Each one bundles a Make that sends the
 * request, a GiveUp that returns home when the request leads nowhere, and an ExpectEnd that says
 * what must be true afterwards. Where something has to exist first, a Prepare sets it up and hands
 * it to Make through a captured local, so Prepare must run before Make. GoBack, ExpectBoard and
 * ExpectHome hold the endings that several crossings share.
 */
using Avalonia.Input;

namespace Game.Tests;

// The ways to a seat, and back from it.
static partial class Crossings
{
    /// <summary>
    /// Carried in Hears by the three crossings that leave a seat: CancelTeam, LeaveVipRoom and
    /// LeaveRoom. Those that take a seat don't set it.
    /// </summary>
    static readonly string[] Whereabouts = ["notInGame", "boardStateSent", "boardStateLiteSent"];

    static Crossing Start(Testgame game, string kind, string mode, bool inTeams = false) => new(
        Make: () =>
        {
            game.SetUp(kind, mode);
            if (inTeams)
                game.Tap("Play in teams of two");
            game.Tap("Start");
        },
        GiveUp: () =>
        {
            // GoBack presses Escape for less than two seconds in all, too short to sit out a
            // pending request, so the wait comes first.
            game.PassUntil(() => Lobby.lobby.mayGiveUp);
            GoBack(game);
        },
        ExpectEnd: () => ExpectBoard(game, mode));

    /// <summary>
    /// A team waits for its partner instead of going to a board, so the steps of Start are kept and
    /// just the ending is replaced.
    /// </summary>
    static Crossing CreateTeam(Testgame game, string mode) => Start(game, "Team Up", mode) with
    {
        ExpectEnd = () =>
        {
            // Server and window must agree: the server has seated the player, and the code of that
            // very seat is on show.
            game.PassUntil(() => game.SeatedAt is { } team && game.Sees($"{team.Code}"));
            game.TapEach("Copy the code");
            // Looks again after a pause, since a late answer could still swap the code or the
            // mode.
            game.Pass(3);
            Assert.True(game.Sees($"{game.SeatedAt!.Code}") && game.Sees(mode));
            game.TapEach("Cancel the team", "Yes");
            ExpectHome(game);
        },
    };

    static Crossing EnterCode(Testgame game, string kind, string mode, bool isLink = false)
    {
        // Filled by Prepare. Code() reads it when Make runs, so the code is that of the board or
        // team just created.
        ScriptedPlayer host = null!;
        string Code() => host.Last(kind == "Private" ? "privateBoardCreated" : "teamCreated")["code"].Text!;
        return new(
            Make: () =>
            {
                if (isLink)
                    game.OpenLink($"http://x/deepLinks/{(kind == "Private" ? "game" : "team")}{Code()}").TapWhenThere("Join");
                else
                    game.EnterCode(kind, Code());
            },
            GiveUp: () =>
            {
                // The two ways fail differently: a link leaves a page with a Back key, a typed
                // code a message.
                game.PassUntil(() => isLink ? game.CanTap("Back") : game.Sees("No answer came"));
                GoBack(game);
            },
            ExpectEnd: () => ExpectBoard(game, mode))
        {
            Prepare = () =>
            {
                host = game.World.Join();
                game.Pass(.2);
                // With two dollar signs a single brace is plain text, so "Blitz" gives
                // {"modeType":"arrow","betAmount":2000}.
                string terms = $$"""{"modeType":"{{WordOf(mode)}}","betAmount":2000}""";
                game.OtherSays(host, kind == "Private" ? "createPrivateBoard" : "createTeam", terms);
            },
        };
    }

    static Crossing CancelTeam(Testgame game, string mode) => new(
        Make: () => game.TapEach("Cancel the team", "Yes"),
        GiveUp: () => game.PassUntil(() => IsHome(game)),
        ExpectEnd: () => ExpectHome(game))
    {
        Prepare = () =>
        {
            game.SetUp("Team Up", mode).Tap("Start");
            game.PassUntil(() => game.CanTap("Cancel the team"));
        },
        Hears = Whereabouts,
    };

    static Crossing AskForVipSeat(Testgame game, string mode, Action<Server.Board> ask)
    {
        // The lambdas share this variable, not its value at the time, so Make sees the room that
        // Prepare has found.
        Server.Board room = null!;
        return new(
            Make: () => ask(room),
            GiveUp: () =>
            {
                game.PassUntil(() => !Viproomsmanager.instance.hostsOrJoins);
                GoBack(game);
            },
            ExpectEnd: () =>
            {
                game.PassUntil(() => game.SeatedAt is { } board && game.Sees($"Room Id:{board.Code}"));
                game.Pass(7);
                Assert.True(game.Sees($"Room Id:{game.SeatedAt!.Code}"));
                // Borrows just the Make of the other crossing; its Prepare would host a further
                // room.
                LeaveVipRoom(game).Make();
                game.PassUntil(() => game.CanTap("Host a room"));
                game.Pass(1);
            })
        {
            Prepare = () => room = game.OpenVipRooms().OtherHostsVipRoom(mode: WordOf(mode)).Room,
        };
    }

    static Crossing LeaveVipRoom(Testgame game) => new(
        Make: () => game.TapEach("Back", "Leave"),
        GiveUp: () =>
        {
            game.PassUntil(() => game.CanTap("Host a room"));
            GoBack(game);
        },
        ExpectEnd: () =>
        {
            game.PassUntil(() => game.CanTap("Host a room"));
            GoBack(game);
            ExpectHome(game);
        })
    {
        Prepare = () => game.OpenVipRooms().HostVipRoom("4 Players"),
        Hears = Whereabouts,
    };

    static bool IsHome(Testgame game) => game.CanTap("Rankings");

    /// <summary>
    /// Any text but FirstMode counts as the second mode, so a mistyped mode becomes "quick".
    /// </summary>
    static string WordOf(string mode) => mode == FirstMode ? "arrow" : "quick";

    static Crossing LeaveRoom(Testgame game, string mode) => new(
        Make: game.Leave,
        GiveUp: () => game.PassUntil(() => IsHome(game)),
        ExpectEnd: () => ExpectHome(game))
    {
        Prepare = () => game.Host(mode),
        Hears = Whereabouts,
    };

    static void GoBack(Testgame game)
    {
        // Stops as soon as home is reached: with two panels open Escape is pressed twice, not four
        // times.
        for (int panel = 0; panel < 4 && !IsHome(game); panel++)
        {
            game.Press(PhysicalKey.Escape);
            game.Pass(.4);
        }

        Assert.True(IsHome(game), string.Join(" | ", game.Names()));
    }

    static void ExpectBoard(Testgame game, string mode)
    {
        game.PassUntil(() => Scenemanager.onBoard);
        // Leaves time for a late answer to move the player elsewhere before the seat is compared.
        game.Pass(7);
        var board = game.SeatedAt;
        Assert.NotNull(board);
        Assert.Equal(mode == FirstMode ? Rules.Mode.Arrow : Rules.Mode.Quick, board.Terms.Mode);
        // The server's seat stands on the left, what the client believes on the right. The last
        // pair checks that the board is still open after the wait.
        Assert.Equal(
            (board.Id, WordOf(mode), board.Terms.Bet, board.Terms.IsTeam, board.Terms.IsPrivate, true),
            (State.board.boardId, State.board.modeType, State.board.currentBestAmount, State.board.isTeam, State.board.isPrivate, Scenemanager.onBoard));
    }

    static void ExpectHome(Testgame game)
    {
        game.PassUntil(() => IsHome(game));
        game.Pass(7);
        // The window alone isn't enough: the server must have freed the seat too.
        Assert.True(IsHome(game) && game.SeatedAt is null);
    }
}
