namespace Game;

/// <summary>Shows a reward, lets the player collect or double it, and flies it into the purses.</summary>
/// <param name="title">In the player's language.</param>
public sealed class Rewardcard(string title, string picture, IReadOnlyList<Rewarditem> items)
{
    const double secondsBetweenTiles = .12;
    const double secondsToAdmireDouble = .8;

    bool isCollected;
    bool wantsDouble;

    public RewardcardView view { get; } = new();

    /// <summary>The purpose of the ad that doubles the reward. Without one, doubling is not offered.</summary>
    public AdName? doubling { get; init; }

    /// <summary>The server has paid the plain reward already, and the balance counts it.</summary>
    public bool isPaidAlready { get; init; }

    /// <summary>Tells the server, exactly once; true: an ad was watched. It may run when the card is gone.</summary>
    public Action<bool>? claim { get; init; }

    /// <summary>Ends when the reward has landed. Await it in a routine, such as that of a popup.</summary>
    public async Task show(Component owner)
    {
        var panel = new PanelAnimManager<RewardcardView>(owner, Level.Tray, build) { onDismiss = collect };
        Routine.AtEnd(panel.close);
        var paid = purse.holdBack(isPaidAlready ? items : []);
        panel.open();
        owner.Run(() => popTiles(owner));

        bool isDoubled = await choose(owner);
        var won = isDoubled ? [.. items.Select(item => item.doubled())] : items;
        paid.release();
        var underWay = purse.holdBack(won);
        view.IsHitTestVisible = false;
        if (isDoubled)
        {
            view.show(won);
            _ = view.tiles.Swell();
            await owner.Seconds(secondsToAdmireDouble);
        }

        var flight = underWay.flyFrom(view.tiles);
        panel.close();
        await flight;
    }

    RewardcardView build()
    {
        view.title.Text = title;
        view.picture.Source = Art.Picture(picture);
        view.show(items);
        view.offerDouble(doubling is not null);
        view.collectKey.onTap(collect);
        view.doubleKey.onTap(() => wantsDouble = true);
        return view;
    }

    void collect() => isCollected |= view.collectKey.IsEnabled;

    async Task popTiles(Component owner)
    {
        var tiles = view.tiles.Children.ToList();
        tiles.ForEach(tile => tile.Opacity = 0);
        foreach (var tile in tiles)
        {
            await owner.Seconds(secondsBetweenTiles);
            tile.Opacity = 1;
            _ = tile.Pop();
        }
    }

    /// <summary>True if the reward was doubled. An ad that pays nothing leaves both ways open.</summary>
    async Task<bool> choose(Component owner)
    {
        while (true)
        {
            await owner.Until(() => isCollected || wantsDouble);
            if (isCollected)
                break;
            if (await Adstep.watch(owner, doubling!.Value, () => take(isDoubled: true), view.doubleKey, view.collectKey))
                return true;
            wantsDouble = false;
        }

        take(isDoubled: false);
        return false;
    }

    void take(bool isDoubled)
    {
        claim?.Invoke(isDoubled);
        if (!isPaidAlready)
            purse.credit(items);
        if (isDoubled)
            purse.credit(items);
    }
}
