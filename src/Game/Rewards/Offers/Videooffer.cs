namespace Game;

/// <summary>A stage with prizes that a video unlocks. It opens at once, and closes with the calling routine at the latest.</summary>
sealed class Videooffer
{
    readonly Component owner;
    readonly PanelAnimManager<VideoofferView> panel;
    readonly List<Key> keys;
    int? tapped;

    /// <param name="title">In English, as the sentence.</param>
    public Videooffer(Component owner, string title, string sentence, string picture, IEnumerable<Prize> prizes)
    {
        this.owner = owner;
        view.title.say(title);
        view.sentence.say(sentence);
        view.picture.Source = Art.Picture(picture);
        view.noThanksKey.onTap(decline);
        keys = [.. prizes.Select(view.add)];
        foreach (var (index, key) in keys.Index())
            key.onTap(() => tapped = index);

        panel = new(owner, Level.Tray, () => view) { onDismiss = decline };
        Routine.AtEnd(close);
        panel.open();
        owner.Run(() => owner.popInTurn(view.offers.Children));
    }

    public VideoofferView view { get; } = new();

    public void close() => panel.close();

    /// <summary>Waits for the player: the number of the chosen prize, or null for "no thanks".</summary>
    public async Task<int?> choice()
    {
        tapped = null;
        await owner.Until(() => tapped is not null || !panel.isOpen);
        return panel.isOpen ? tapped : null;
    }

    /// <summary>A prize that a video has paid for can't be chosen again.</summary>
    public async Task<bool> watch(int chosen, AdName purpose, Action earn)
    {
        var key = keys[chosen];
        bool isPaid = await Adstep.watch(owner, purpose, earn, [key, view.noThanksKey, .. keys.Where(other => other != key)]);
        if (isPaid)
            VideoofferView.markTaken(key);
        return isPaid;
    }

    void decline()
    {
        if (view.noThanksKey is { IsEnabled: true, IsVisible: true })
            close();
    }
}
