using Rules;

namespace Game;

/// <summary>
/// The game on this board. <see cref="position"/> and <see cref="turn"/> are its one truth: a step changes them at once,
/// and the table only follows.
/// </summary>
public sealed partial class Zozigamecontroller : Component
{
    public static Zozigamecontroller? luocontroller { get; private set; }

    readonly List<Routine> turnRoutines = [];

    public Zozigamecontroller()
    {
        dicecontrollerRefrences = [.. Enumerable.Range(0, Seats.Count).Select(seat => new Dicecontroller(this, seat))];
        pawns = [.. Enumerable.Range(0, Seats.AllPawns).Select(id => new Zozipawncontroller(this, id))];
        timer = new Timer(this);
        autoplay = new Autoplay(this);
        quickmode = new Quickmode(this);
        killpawn = new Killpawn(this);
    }

    public TableView table { get; } = new();

    public Position position { get; private set; }

    public Turn turn { get; private set; }

    public IReadOnlyList<Dicecontroller> dicecontrollerRefrences { get; }

    public IReadOnlyList<Zozipawncontroller> pawns { get; }

    public Timer timer { get; }

    public Autoplay autoplay { get; }

    public Quickmode quickmode { get; }

    public Killpawn killpawn { get; }

    /// <summary>The result has come, or the server no longer knows this board.</summary>
    public bool isOver { get; private set; }

    public bool isRunning => state.board.gameStarted && !isOver;

    public int ownSeat => Socketioplayer.instance!.playerId;

    public Dicecontroller ownDice => dicecontrollerRefrences[ownSeat];

    public int playerturnNumber => turn.Seat;

    public Hand playerdicenumbers => turn.Hand;

    public int totalsixallowed => turn.Sixes;

    public int[] gameboardState() => position.ToArray();

    public Zozipawncontroller getkillablepawn(int seat, int pawnIndex) => pawns[Seats.PawnId(seat, pawnIndex)];

    public IEnumerable<Zozipawncontroller> getPawns(int seat) => pawns.Where(pawn => pawn.seat == seat);

    /// <summary>Whose pawns a seat moves: in a team the partner's, once it has finished itself.</summary>
    public int determinwhichIdToUseMineOrTeamMember(int seat) => position.OwnerFor(seat);

    /// <summary>The squares of a move, along the ordinary route or, while the home column is locked, round the loop.</summary>
    public int[] getpawnPath(Move move) => Moves.Path(position, move);

    /// <summary>Starts a routine that belongs to the turn as it stands: <see cref="overtake"/> ends it.</summary>
    public Routine during(Func<Task> steps)
    {
        turnRoutines.RemoveAll(routine => !routine.IsRunning);
        var started = Run(steps);
        turnRoutines.Add(started);
        return started;
    }

    public void later(double seconds, Action step) => during(async () =>
    {
        await Seconds(seconds);
        step();
    });

    /// <summary>The server knows better: whatever this client had begun or offered in the turn ends here.</summary>
    public void overtake()
    {
        turnRoutines.ForEach(routine => routine.Stop());
        turnRoutines.Clear();
        ownDice.forgetRoll();
        disablePlayerEveryMove();
    }

    /// <summary>Takes the server's word for where the game stands.</summary>
    public void take(Position truth, Turn step)
    {
        killpawn.noteExits(position, truth);
        position = truth;
        turn = step;
        table.seatOnTurn = isRunning ? turn.Seat : null;
        dicecontrollerRefrences[turn.Seat].rearrangedicesinQueue();
    }

    /// <summary>The position with these squares; a list that is no board state changes nothing.</summary>
    public Position positionWith(IReadOnlyList<int> squares) =>
        Boardstate.placesOf(squares, [.. state.board.locationIds]) is var places && Position.IsBoardState(places)
            ? Position.From(places, position.Mode, position.IsTeam, Enumerable.Range(0, Seats.Count).Where(position.HasCaptured))
            : position;

    /// <summary>Puts every pawn that the table has elsewhere on its square. One that is on its way there goes on.</summary>
    public void setOnlyPawnsPositions()
    {
        for (int id = 0; id < Seats.AllPawns; id++)
        {
            if (table.destinationOf(id) != position[id])
                table.put(id, position[id]);
        }
    }

    /// <summary>The table before the first roll, for the players who sit at it now.</summary>
    public void setUp()
    {
        var mode = Gametype.modeOf(state.board.modeType);
        take(Position.Start(mode, state.board.isTeam, state.board.locationIds), new Turn(Socketioplayer.findSmallestId()));
        showTable();
    }

    /// <summary>Shows all that follows from the position, at once.</summary>
    public void showTable()
    {
        RotationManager.setOverAllRotation(table, ownSeat);
        table.mode = position.Mode;
        for (int seat = 0; seat < Seats.Count; seat++)
            table.showPawns(seat, state.board.locationIds.Contains(seat));
        table.putAll(gameboardState());
        quickmode.checkforquickMode();
        checkquickWinner();
    }

    public void stopGame()
    {
        isOver = true;
        state.board.takeStatus(Boardstate.waitingRoom);
        resetplayerProperties();
        table.seatOnTurn = null;
    }

    protected override void Created()
    {
        luocontroller = this;
        for (int seat = 0; seat < Seats.Count; seat++)
            table.seat(seat).die.onTap(dicecontrollerRefrences[seat].rollDice, clicks: false);
        table.bar.undoKey.onTap(() => ownDice.onundoClick(), clicks: false);
        table.bar.autoTapped += () => Log.Guard(ownDice.endableToggle);
        table.pawnTapped += id => Log.Guard(pawns[id].makeMove);
        table.valueTapped += (id, value) => Log.Guard(() => pawns[id].chosenMove(value));
        setUp();
    }

    protected override void Update(float seconds)
    {
        Reconnecting.reconnecting!.lookForStall();
        timer.updateTimer();
        ownDice.undoTimer(seconds);
        checkForFreeSixFace();
        autoplay.update();
        table.hintAtRollKey();
        table.followCover();
        for (int seat = 0; seat < Seats.Count; seat++)
            dicecontrollerRefrences[seat].showbotIcon();
    }

    protected override void Destroyed()
    {
        Sounds.sounds.stopAutioOnSound();
        luocontroller = null;
    }
}
