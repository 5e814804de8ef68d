using Avalonia;
using Avalonia.Controls;
using Rules;

namespace Game;

/// <summary>
/// Board, pawns, seats and game bar, as a game or a lesson wants them shown. It decides nothing and makes no sound,
/// and telling it again what it shows already costs nothing.
/// </summary>
public sealed partial class TableView : UserControl
{
    public const double boardTop = 184;

    const double nudgeReach = 4;

    readonly Tableclock clock;
    readonly SeatPanel[] panels;

    public TableView()
    {
        InitializeComponent();
        clock = GameLoop.Add(new Tableclock(this));
        panels = [.. Enum.GetValues<Seat>().Select(colour => new SeatPanel(colour, clock))];
        corners.Children.AddRange(panels);
        foreach (var panel in panels)
            panel.die.valueShown += () => tellRoll(panel);
        hookPawns();
        RotationManager.setOverAllRotation(this, 0);
        mode = Mode.Classic;
    }

    public int ownSeat => (int)board.OwnSeat;

    public Mode mode
    {
        set => board.Plate.HasArrows = value != Mode.Classic;
    }

    public BoardSkin skin
    {
        get => board.Plate.Skin;
        set => board.Plate.Skin = value;
    }

    public int? seatOnTurn
    {
        get => (int?)board.SeatOnTurn;
        set
        {
            if (value == seatOnTurn)
                return;
            board.SeatOnTurn = (Seat?)value;
            foreach (var (index, panel) in panels.Index())
                panel.isOnTurn = index == value;
            tellTurn();
        }
    }

    Point boardCorner => new(Canvas.GetLeft(board), Canvas.GetTop(board));

    public SeatPanel seat(int index) => panels[index];

    /// <summary>What a phone would do by vibrating.</summary>
    public void nudge()
    {
        if (Settings.vibrationIsOn)
            clock.Run(() => seat(ownSeat).Shake(nudgeReach));
    }

    void advance(double seconds)
    {
        board.Advance(seconds);
        repositionBox();
    }

    /// <summary>The table's share of the frame loop. With it all motions end when the scene does.</summary>
    sealed class Tableclock(TableView table) : Component
    {
        protected override void Update(float seconds)
        {
            table.advance(seconds);
            table.tellOwnTurn();
            if (table.IsEffectivelyVisible && table.seatOnTurn is not null)
                KeepMoving();
        }
    }
}
