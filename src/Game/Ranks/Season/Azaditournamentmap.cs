namespace Game;

/// <summary>The map on which the clouds give way as far as all players together have come.</summary>
public sealed class Azaditournamentmap : Component
{
    const double coverPerSecond = .5;

    readonly PanelAnimManager<MilesView> azadiMapImage;
    Routine? uncovering;

    public Azaditournamentmap() => azadiMapImage = new(this, Level.Room, () => new MilesView()) { onDismiss = clsoeMap };

    /// <summary>Shrinks the cover from whole to this part of the road.</summary>
    public static async Task uncover(Component owner, MilesMap map, double totalFill)
    {
        map.Cover = 1;
        if (totalFill < 1)
            await owner.Tween((1 - totalFill) / coverPerSecond, part => map.Cover = double.Lerp(1, totalFill, part));
    }

    public void showMap()
    {
        var lists = state.ranks.seasonLists;
        var view = azadiMapImage.view;
        string conquered = Matchmaking.getBetAmuntInKM((float)lists.concuredMiles);
        view.totalMilesCovered.Text = Words.of("{0} miles/{1} miles", conquered, Matchmaking.getBetAmuntInKM((float)lists.totalMiles));
        azadiMapImage.open();
        double gone = lists.totalMiles > 0 ? Math.Clamp(lists.concuredMiles / lists.totalMiles, 0, 1) : 0;
        uncovering?.Stop();
        uncovering = Run(() => uncover(this, view.map, totalFill: 1 - gone));
    }

    void clsoeMap() => azadiMapImage.close();
}
