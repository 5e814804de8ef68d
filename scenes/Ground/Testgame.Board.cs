using Avalonia.Automation;
using Avalonia.Controls;
using Rules;
using Server;

namespace Scenes;

// A game at the board: getting there, arranging it, and playing the own seat by the table's keys.
public sealed partial class Testgame
{
    public const int Bet = 500;

    /// <summary>The values that the own dice will show next. Without any it falls by chance.</summary>
    public Queue<int> NextRolls { get; } = [];

    public Zozigamecontroller Board => Zozigamecontroller.luocontroller ?? throw new InvalidOperationException("No board is open.");

    public Game.TableView Table => Board.table;

    /// <summary>The same board as the server has it.</summary>
    public Server.Board ServerBoard { get; set; } = null!;

    /// <summary>A new guest at a board with residents, at the moment at which the first turn is open.</summary>
    public static Testgame OnBoard(Mode mode = Mode.Classic, int players = 2, bool isTeam = false, int seat = 0, int seed = 1) =>
        AtHome(seed).SitDown(mode, players, isTeam, seat);

    /// <summary>From home: the server seats the player and starts the game, without a search.</summary>
    public Testgame SitDown(Mode mode = Mode.Classic, int players = 2, bool isTeam = false, int seat = 0, Extras? extras = null)
    {
        Act(() =>
        {
            ServerBoard = World.Server.Boards.Open(new BoardTerms(mode, Bet, players, isTeam));
            ServerBoard.Seat(Account, extras, seat);
            ServerBoard.FillWithResidents();
            ServerBoard.Start();
        });
        PassUntil(() => State.board.gameStarted);
        State.userHaveFreeSix = extras?.FreeSix == true;
        PassUntil(() => Zozigamecontroller.luocontroller?.timer.seat is not null);
        return this;
    }

    /// <summary>The game goes on from here: each seat's first pawns on the given squares, all others in their nests.</summary>
    public Testgame Arrange(Turn turn, int[][] pawns, params int[] haveCaptured)
    {
        int Square(int id) =>
            pawns.ElementAtOrDefault(Seats.SeatOf(id))?.Cast<int?>().ElementAtOrDefault(Seats.PawnOf(id)) ?? Squares.FirstNest;
        int[] squares = [.. Enumerable.Range(0, Seats.AllPawns).Select(Square)];
        Act(() => ServerBoard.Arrange(Position.From(squares, ServerBoard.Terms.Mode, ServerBoard.Terms.IsTeam, haveCaptured), turn));
        Pass(.6);
        return this;
    }

    /// <summary>Rolls this value and waits until it is shown.</summary>
    public void Roll(int value)
    {
        PassUntil(() => Board.offered == Due.Roll);
        NextRolls.Enqueue(value);
        Click(Table.seat(Board.ownSeat).die);
        PassUntil(() => !Board.ownDice.isRolling);
    }

    /// <summary>Taps a pawn, and the value if the bubble asks for one.</summary>
    public void Move(int pawnId, int value)
    {
        Click(Table.pawn(pawnId));
        if (Table.bubblePawn is null)
            return;
        string name = Words.of("Move {0}", value);
        Click(Table.bubbleValues.Children.OfType<Button>().Single(key => AutomationProperties.GetName(key) == name));
    }

    /// <summary>Does what the table offers, as a decent player would. False if it offers nothing.</summary>
    public bool PlayStep()
    {
        if (Zozigamecontroller.luocontroller is null)
            return false;
        if (Table.seat(Board.ownSeat).die is { canRoll: true } die)
        {
            Click(die);
        }
        else if (Table.bar.autoSwitch.IsEnabled)
        {
            Click(Table.bar.autoSwitch);
        }
        else if (Board.offered == Due.Move)
        {
            var move = Bot.Choose(Board.position, Board.turn);
            Move(Seats.PawnId(move.Seat, move.Pawn), move.Value);
        }
        else
        {
            return false;
        }

        return true;
    }

    /// <summary>Plays the own seat until something has happened.</summary>
    public void PlayUntil(Func<bool> hasHappened, double atMost = 3600) =>
        PassUntil(() => hasHappened() || (PlayStep() && hasHappened()), atMost);

    /// <summary>Chance in which a test can fix the next rolls of the dice, which has six or seven sides.</summary>
    sealed class LoadedChance(int seed, Queue<int> nextRolls) : Random(seed)
    {
        public override int Next(int maxValue) =>
            maxValue is Dice.Six or Dice.Six + 1 && nextRolls.TryDequeue(out int value) ? value - 1 : base.Next(maxValue);
    }
}
