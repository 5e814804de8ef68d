using Engine;
using Game;
using Kit;
using Rules;

namespace Start;

/// <summary>
/// For the bench: a board on which one pawn walks round and round, and nothing else moves. At a real one chance decides how much does,
/// so no run could be compared with the next.
/// </summary>
sealed class WalkTimings : Component
{
    const int Walker = 0;

    static readonly int[] Round = [.. Enumerable.Range(0, Squares.TrackLength), 0];

    readonly TableView _table = new();

    public static bool AreWanted => Environment.GetEnvironmentVariable("ZOZI_BENCH") == "walk";

    /// <summary>In place of the scene that is up.</summary>
    public static void Begin() => GameLoop.Current.ChangeScene(() => GameLoop.Add(new WalkTimings()));

    protected override void Created()
    {
        for (int seat = 0; seat < Seats.Count; seat++)
        {
            _table.seat(seat).isShown = true;
            _table.showPawns(seat, areShown: true);
        }

        _table.put(Walker, Round[0]);
        this.mount(new Avalonia.Controls.Panel { Children = { new Wall(), _table } });
        Run(async () =>
        {
            while (true)
                await _table.walk(Walker, Round);
        });
    }
}
