using Avalonia;
using Avalonia.Controls;

namespace Game;

/// <summary>
/// The questions that a phone would ask by itself. Here they are a card on the page, which holds nobody up:
/// it waits for its answer, and leaves with the scene.
/// </summary>
public sealed class Deviceprompt : Component
{
    const double sideMargin = 14;

    /// <summary>Messages and invitations come above this line, so none lies across the question.</summary>
    const double belowBanners = 250;

    const double secondsToMakeRoom = .3;

    readonly Banner view;
    readonly PanelAnimManager<Banner> card;

    /// <summary>Asked on a free page, the card gives way to whatever opens next, and comes back afterwards.</summary>
    readonly bool givesWay = pageIsFree;

    readonly Func<bool>? isInPlace;

    /// <summary>A part of the page that makes room for the card, which then hides nothing.</summary>
    readonly Control? place;

    Deviceprompt(Banner view, Func<bool>? isInPlace, Control? place)
    {
        this.view = view;
        this.isInPlace = isInPlace;
        this.place = place;
        card = new(this, givesWay ? Level.OnPage : Level.Banner, () => view);
    }

    static bool pageIsFree => Client.window.layers.Top is null;

    bool mayShow => (!givesWay || pageIsFree) && isInPlace?.Invoke() != false;

    /// <param name="isInPlace">While this doesn't hold, the card waits out of sight.</param>
    /// <param name="place">An empty part of the page, which becomes as high as the card for as long as that is there.</param>
    public static void ask(
        string picture, string question, string no, string yes, Action<bool> answered,
        Func<bool>? isInPlace = null, Control? place = null)
    {
        var view = new Banner { Picture = Art.Picture(picture) };
        view.say(question);
        var prompt = GameLoop.Add(new Deviceprompt(view, isInPlace, place));
        view.sayNo(no, () => prompt.end(() => answered(false)));
        view.sayYes(yes, () => prompt.end(() => answered(true)));
    }

    protected override void Created()
    {
        moveTo(belowBanners);
        card.show(mayShow);
        if (place is not null)
            Run(() => lieIn(place));
    }

    protected override void Update(float seconds) => card.show(mayShow);

    void moveTo(double top) => view.Margin = new Thickness(sideMargin, top, sideMargin, 0);

    async Task lieIn(Control room)
    {
        Routine.AtEnd(() => room.IsVisible = false);
        room.IsVisible = true;
        double share = 0;
        Run(async () => await Tween(secondsToMakeRoom, part => share = part));
        await EachFrame(() =>
        {
            room.Height = view.Bounds.Height * share;
            Client.window.UpdateLayout();
            moveTo(room.TranslatePoint(default, Client.window.layers)?.Y ?? belowBanners);
        });
    }

    void end(Action answer)
    {
        Destroy();
        answer();
    }
}
