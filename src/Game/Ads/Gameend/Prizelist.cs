/*
 * Wins the player the whole list: the rows given at construction fill the tiles, decide hands back
 * the same list unchanged, and play only opens the chest for show.
 */
using Avalonia.Controls;

namespace Game;

/// <summary>No chance at all: a chest, and all that lies before it is won.</summary>
sealed class Prizelist : Chancegame
{
    const double secondsToRattle = .45;
    const double blow = 8;

    readonly IReadOnlyList<Rewarditem> rewardList;
    readonly PrizelistView view = new();

    public Prizelist(IReadOnlyList<Rewarditem> rows)
    {
        rewardList = rows;
        view.show(rows.Select(prizeOf));
    }

    public override AdName purpose => AdName.GameendvariantA;

    public override string action => "Claim";

    public override Control toy => view;

    public override bool paysList => true;

    public override Task idle(Component owner) => owner.popInTurn(view.tiles.Children);

    public override IReadOnlyList<Rewarditem> decide() => rewardList;

    public override async Task play(Component owner)
    {
        // The shaking is not awaited, so the crack and the open picture come .45 seconds after it
        // starts.
        _ = view.chest.Quake(blow);
        await owner.Seconds(secondsToRattle);
        Sounds.sounds.playToySound(Clip.Crack);
        view.chest.Source = Art.Picture("grand-chest-open");
    }
}
