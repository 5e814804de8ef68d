using Avalonia;

namespace Game;

/// <summary>
/// The questions that a phone would ask by itself. Here they are a card on the page, which holds nobody up:
/// it leaves with the scene, or unanswered after a while.
/// </summary>
public sealed class Deviceprompt : Component
{
    const double secondsToAnswer = 8;
    const double sideMargin = 14;

    /// <summary>Messages and invitations come above this line, so none lies across the question.</summary>
    const double belowBanners = 250;

    readonly PanelAnimManager<Banner> card;

    /// <summary>Asked on a free page, the card gives way to whatever opens next, and comes back afterwards.</summary>
    readonly bool givesWay = pageIsFree;

    readonly Func<bool>? isInPlace;

    double secondsShown;

    Deviceprompt(Banner view, Func<bool>? isInPlace)
    {
        this.isInPlace = isInPlace;
        card = new(this, givesWay ? Level.OnPage : Level.Banner, () => view);
    }

    static bool pageIsFree => Client.window.layers.Top is null;

    bool mayShow => (!givesWay || pageIsFree) && isInPlace?.Invoke() != false;

    /// <param name="isInPlace">While this doesn't hold, the card waits out of sight.</param>
    public static void ask(
        string picture, string question, string no, string yes, Action<bool> answered,
        double top = belowBanners, Func<bool>? isInPlace = null)
    {
        var view = new Banner { Picture = Art.Picture(picture), Text = question, Margin = new Thickness(sideMargin, top, sideMargin, 0) };
        var prompt = GameLoop.Add(new Deviceprompt(view, isInPlace));
        view.sayNo(no, () => prompt.end(() => answered(false)));
        view.sayYes(yes, () => prompt.end(() => answered(true)));
    }

    protected override void Created() => card.show(mayShow);

    protected override void Update(float seconds)
    {
        card.show(mayShow);
        if (card.isOpen)
            secondsShown += seconds;
        if (secondsShown >= secondsToAnswer)
            Destroy();
    }

    void end(Action answer)
    {
        Destroy();
        answer();
    }
}
