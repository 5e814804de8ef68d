namespace Game;

/// <summary>Shows a reward, lets the player collect or double it, and flies it into the purses.</summary>
/// <param name="title">In the player's language.</param>
public sealed class Rewardcard(string title, string picture, IReadOnlyList<Rewarditem> items)
{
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

    /// <summary>What stands on the key that takes the plain reward, in English.</summary>
    public string collectText { get; init; } = "Collect";

    /// <summary>What a tile shows for an item.</summary>
    public Func<Rewarditem, Prize?> prizeOf { get; init; } = item => item.asPrize();

    /// <summary>The analytics event of a tap on the double key.</summary>
    public string? doubleEvent { get; init; }

    /// <summary>The page below shows no purses, so the card stays until the reward has landed in its own.</summary>
    public bool staysUntilLanded { get; init; }

    /// <summary>The player has chosen, and the reward is on its way.</summary>
    public Action? onTaken { get; init; }

    /// <summary>Ends when the reward has landed. Await it in a routine, such as that of a popup.</summary>
    public async Task show(Component owner)
    {
        var panel = new PanelAnimManager<RewardcardView>(owner, Level.Tray, build) { onDismiss = collect };
        Routine.AtEnd(panel.close);
        var paid = purse.holdBack(isPaidAlready ? items : []);
        panel.open();
        owner.Run(() => owner.popInTurn(view.tiles.Children));

        bool isDoubled = await choose(owner);
        var won = isDoubled ? [.. items.Select(item => item.doubled())] : items;
        paid.release();
        var underWay = purse.holdBack(won);
        view.IsHitTestVisible = false;
        onTaken?.Invoke();
        if (isDoubled)
        {
            view.show(won.Select(prizeOf));
            Sounds.sounds.playStarSound();
            _ = view.tiles.Swell();
            await owner.Seconds(secondsToAdmireDouble);
        }

        var flight = underWay.flyFrom(view.tiles);
        if (staysUntilLanded)
            await flight;
        panel.close();
        await flight;
    }

    RewardcardView build()
    {
        view.title.Text = title;
        view.picture.Source = Art.Picture(picture);
        view.show(items.Select(prizeOf));
        view.collectKey.say(collectText);
        view.offerDouble(doubling is not null);
        view.collectKey.onTap(collect);
        view.doubleKey.onTap(() => wantsDouble = true);
        return view;
    }

    void collect() => isCollected |= view.collectKey.IsEnabled;

    /// <summary>True if the reward was doubled. An ad that pays nothing leaves both ways open.</summary>
    async Task<bool> choose(Component owner)
    {
        while (true)
        {
            await owner.Until(() => isCollected || wantsDouble);
            if (isCollected)
                break;
            if (doubleEvent is not null)
                connection.CallFireBase(doubleEvent);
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
