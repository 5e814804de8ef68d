/*
 * Drives a random crowd through the game server and checks the books after each deed. The test
 * fills the crowd by Arrive, and Act draws deeds from requests and games to restarts and
 * maintenance. Most pass through Checked, which compares the world before and after. At the end
 * the games are played out, everybody is deleted, and no timer or row may remain. The seed sets
 * the size of the crowd and feeds both the world and the random numbers.
 */
using Rules;

namespace Server.Tests;

/// <summary>A crowd does all that the wire allows, in any order, and after each deed the books must be right.</summary>
public sealed partial class CrowdTests : IDisposable
{
    const int Deeds = 2500;
    /// <summary>
    /// In seconds of the test clock: four hours, or 14,400.
    /// </summary>
    const double LongestGame = 4 * 3600;

    /// <summary>Residents keep seats warm only for those who are alone on the server.</summary>
    static readonly int[] Sizes = [1, 3, 6, 7, 8];

    readonly CountingClock _clock = new();
    readonly List<ScriptedPlayer> _people = [];
    /// <summary>
    /// Device ids, tokens and identity keys, none of which may turn up in a message or in the log.
    /// </summary>
    readonly List<string> _secrets = [];
    readonly List<string> _story = [];
    ServerWorld _world = null!;
    Random _chance = null!;
    Mischief _mischief = null!;
    int _countedGames;

    /// <summary>
    /// Five seeds are enough to meet each size once, because seeds 1 to 5 pick the sizes 3, 6, 7, 8
    /// and 1.
    /// </summary>
    public static TheoryData<int> Seeds => [.. Enumerable.Range(1, Environment.GetEnvironmentVariable("ZOZI_LONG_RUN") == "1" ? 300 : 5)];

    BoardHall Hall => _world.Server.Boards;

    public void Dispose() => _world.Dispose();

    /// <summary>
    /// The closing steps build on each other: games must end before the timers can rest, and only
    /// then are the accounts deleted and the tables examined.
    /// </summary>
    [Theory]
    [MemberData(nameof(Seeds))]
    public void Whatever_people_do_no_coin_is_lost_or_invented_and_nothing_stays_behind(int seed)
    {
        _world = new(null, _clock, seed * Deeds);
        _chance = new(seed);
        _mischief = new(_world, _chance, _people);
        while (_people.Count < Sizes[seed % Sizes.Length])
            Arrive();

        for (int deed = 0; deed < Deeds; deed++)
            Act(_mischief.Any(_people));

        // A run in which no game was finished would have tested no payment of a prize.
        Assert.NotEqual(0, _countedGames);
        LetGamesEnd();
        AssertNoClockRuns();
        DeleteEverybody();
        AssertNothingIsLeft();
    }

    void Arrive()
    {
        // Two secrets are added per arrival, so the number in the device id is never used twice.
        // The newcomer is referred by the last in the list, which gives CollectReferrals something
        // to collect; the first has no referrer.
        var person = _world.Join($"the-secret-device-{_secrets.Count}", referralId: _people.LastOrDefault()?.Id ?? "");
        _world.Set(person.Account, Reward.Coins(person.Account.Coins * _mischief.Any([1, 10])));
        _world.MakeMember(person.Account);
        _secrets.AddRange([person.DeviceId, person.Token]);
        _people.Add(person);
    }

    /// <summary>
    /// The arms are tried from the top, and one whose condition fails lets the roll fall through. A
    /// roll of 280 skips to the endgame on a started board, ejects a member in a waiting VIP room,
    /// and otherwise claims an ad. From 225 on the person is signed in, since the arm for
    /// connecting has taken all others.
    /// </summary>
    void Act(ScriptedPlayer person)
    {
        Action deed = _chance.Next(1000) switch
        {
            < 2 => () => Checked("maintenance", Maintain),
            < 8 => () => Checked("restart", _world.Restart),
            < 11 => () => Wait(400),
            < 200 => () => Wait(_chance.NextDouble() * 5),
            < 210 => () => Checked("web", () => _world.Server.Answer(_mischief.Call())),
            < 225 => () => Checked("second connection", person.Connect),
            _ when !person.IsSignedIn => () => Checked("connection", person.Connect),
            < 228 => () => Replace(person),
            < 240 => () => Checked("cut", person.Cut),
            < 245 => () => Checked("goodbye", person.Disconnect),
            < 260 => () => Checked("frame", () => person.SendFrame(_mischief.Frame())),
            < 272 => () => TendProfile(person),
            < 290 when Hall.Of(person.Account) is { IsStarted: true } board => () => Checked("skip", () => SkipToEndgame(board)),
            < 330 when Hall.Of(person.Account) is { IsWaiting: true, Terms.IsVip: true } => () => Ask(person, "ejectVipBoardMember"),
            < 350 => () => ClaimForAd(person),
            >= 920 => () => Socialize(person),
            < 550 when Hall.Of(person.Account) is { IsStarted: true } board => () => Step(board, person),
            _ => () => Ask(person, _mischief.Name()),
        };
        deed();
    }

    /// <summary>Requests that were on their way still arrive, and the clients that are sent away forget their boards.</summary>
    void Maintain()
    {
        _world.Server.Commands.BeginMaintenance();
        foreach (var person in _people.Where(person => person.IsSignedIn))
            person.Emit(_mischief.Name(), _mischief.Request(person));
        // Asked while maintenance still lasts, when the late requests have been sent: none of them
        // may have left anybody with a stake.
        Assert.All(_people, person => Assert.Null(Hall.StakeOf(person.Account)));
        _world.Server.Commands.EndMaintenance();
    }

    /// <summary>
    /// Cuts a long wait into pieces of at most 20 seconds, so that a fault is found near the moment
    /// it arises. A wait of 50 seconds becomes 20, 20 and 10.
    /// </summary>
    void Wait(double seconds)
    {
        const double longestUnchecked = 20;
        for (; seconds > 0; seconds -= longestUnchecked)
            Checked("time", () => _world.Pass(Math.Min(seconds, longestUnchecked)));
    }

    /// <summary>Few games of such a crowd would get as far as a finisher by themselves.</summary>
    void SkipToEndgame(Board board)
    {
        int[] seats = [.. board.Players.Select(player => player.Seat)];
        // Nothing to skip when the game is over or somebody has already finished.
        if (board.IsOver || seats.Any(board.Position.HasFinished))
            return;
        var match = new Match(board.Position, board.Turn, seats, [], board.Players.Where(board.HasLeft).Select(player => player.Seat));
        (Position Position, Turn Turn)? lastTurn = null;
        while (match.Finishers.Count == 0)
        {
            if (match.Turn.Due == Due.Roll)
                match.Roll(Dice.Roll(_chance, match.Turn.Sixes, match.Turn.Hand.Count));
            else if (match.Turn.Due == Due.Move)
                match.Move(Bot.Choose(match.Position, match.Turn));
            else
                match.Pass();
            // Remembers the latest moment at which a turn was quite fresh and nobody had finished.
            // The board is later set to the start of the turn that brings the first finisher, so
            // the finish itself is still played on the server.
            lastTurn = match.Turn == new Turn(match.Turn.Seat) && match.Finishers.Count == 0 ? (match.Position, match.Turn) : lastTurn;
        }

        // Without such a moment the value is null, the pattern does not match, and the board stays
        // as it was.
        if (lastTurn is var (position, turn))
            board.Arrange(position, turn);
    }

    /// <summary>
    /// Asks for the player on turn if that is a signed-in member of the crowd. Otherwise the
    /// bystander asks, perhaps out of turn. When a move is due, one request in four is a roll all
    /// the same.
    /// </summary>
    void Step(Board board, ScriptedPlayer bystander)
    {
        var onTurn = _people.Find(person => person.IsSignedIn && person.Id == board.PlayerAt(board.Turn.Seat)!.Account.Id);
        Ask(onTurn ?? bystander, board.Turn.Due == Due.Move && _chance.Next(4) > 0 ? "movePawn" : "rollDice");
    }

    void Ask(ScriptedPlayer person, string name)
    {
        string request = _mischief.Request(person);
        // The started boards that this request must leave alone. Both lists are made before
        // sending, for a late evaluation would compare the boards with themselves.
        var foreign = Hall.All.Where(board => board.IsStarted && !MayChange(board, person, name)).ToList();
        var before = foreign.Select(board => (board.Position, board.Turn)).ToList();

        Checked($"{person.Id} {name} {request[..Math.Min(request.Length, 500)]}", () => person.Emit(name, request), person);

        Require(before.SequenceEqual(foreign.Select(board => (board.Position, board.Turn))), "somebody acted for another");
        if (name == "movePawn")
            person.Emit("sendBoardStateLite");
    }

    /// <summary>
    /// Leaving is allowed at any time on one's own board, but rolling and moving only to the player
    /// on turn. Any other request may change no started board.
    /// </summary>
    bool MayChange(Board board, ScriptedPlayer person, string name) =>
        Hall.StakeOf(person.Account) == board
        && (name == "leaveBoard" || name is "rollDice" or "movePawn" && board.PlayerOf(person.Account)!.Seat == board.Turn.Seat);

    /// <summary>
    /// The person leaves the list first, because CheckWallet would look for the saved row of an
    /// account that is gone.
    /// </summary>
    void Delete(ScriptedPlayer person)
    {
        _people.Remove(person);
        Checked("deletion", () => person.Emit(_mischief.Any(["deleteAccount", "deleteUserInformation"])));
        Require(_world.Server.Tokens.Owner(person.Token) is null, "a deleted account can be opened");
    }

    /// <summary>
    /// With a crowd of one the list is empty between these two calls, so nothing may be drawn from
    /// it there.
    /// </summary>
    void Replace(ScriptedPlayer person)
    {
        Delete(person);
        Arrive();
    }

    /// <summary>Everybody looks in once more, which wakes a sleeping board, and goes away.</summary>
    void LetGamesEnd()
    {
        foreach (var person in _people)
        {
            Checked("connection", person.Connect);
            Checked("cut", person.Cut);
        }

        // Measured on the test clock, so a game that hangs fails here instead of keeping the loop
        // going for ever.
        var limit = _world.Server.Now.AddSeconds(LongestGame);
        do
        {
            Require(_world.Server.Now < limit, "a game never ends");
            Wait(60);
        }
        while (Hall.All.Any(board => board.IsStarted));
    }

    void DeleteEverybody()
    {
        foreach (var person in _people.ToList())
        {
            // LetGamesEnd has cut everybody off, and a deletion is a request that needs a
            // connection.
            Checked("connection", person.Connect);
            Delete(person);
        }
    }
}
