namespace Game;

/// <summary>The popup of a package, and the rule that it comes by itself at most once in 24 hours.</summary>
public abstract class Offerpanel : Component
{
    const double secondsBetweenShowings = 24 * 60 * 60;

    readonly PanelAnimManager<OfferView> panel;
    readonly string packageId;

    protected Offerpanel(string packageId)
    {
        this.packageId = packageId;
        panel = new(this, Level.Tray, build) { onDismiss = close };
    }

    protected static StoreManager store => StoreManager.storeManager;

    /// <summary>Without it in the catalogue there is no offer.</summary>
    protected StoreProducts? package => store.packageOf(packageId);

    protected abstract void fill(OfferView view, StoreProducts offered);

    protected abstract void onBuy(StoreProducts offered);

    /// <summary>The 24 hours begin when the popup is queued, whether or not it gets its turn.</summary>
    protected async Task offerOnceADay(Popup name, string momentKey, string analyticsEvent, Func<bool> isSwitchedOn)
    {
        Popups.offer(this, name, () => isSwitchedOn() ? show(analyticsEvent) : Task.CompletedTask);
        await Until(() => store.purchaser.IsInitialized && state.userhaveGameRules);
        if (isSwitchedOn() && package is not null && Storedmoment.isDueAgain(momentKey, secondsBetweenShowings))
            state.queuePopup(name);
    }

    protected async Task show(string? analyticsEvent)
    {
        if (package is not { } offered || panel.isOpen)
            return;
        if (analyticsEvent is not null)
            connection.CallFireBase(analyticsEvent);
        fill(panel.view, offered);
        Run(() => this.popInTurn(panel.view.items.Children));
        await panel.showUntilClosed();
    }

    protected void close() => panel.close();

    OfferView build()
    {
        var view = new OfferView();
        view.buyKey.onTap(() =>
        {
            close();
            onBuy(package!);
        });
        return view;
    }
}
