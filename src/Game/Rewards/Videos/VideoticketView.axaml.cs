/*
 * Makes the ticket for one rewarded video in two steps. First `of` fills in number, picture,
 * amount and tone from the reward. Then one of the three state methods adjusts that same view and
 * returns it, so the calls chain. The order matters, because `asWatched` and `asReady` replace the
 * tone that `of` has set, while `asLocked` keeps it.
 */
using Avalonia.Controls;

namespace Game;

/// <summary>One video: torn off and dark, golden and ready, or waiting in its prize's colour.</summary>
public sealed partial class VideoticketView : UserControl
{
    const double watchedOpacity = .55;

    public VideoticketView() => InitializeComponent();

    public static VideoticketView of(int adNumber, Rewarditem reward)
    {
        var view = new VideoticketView();
        // Counted from zero, so advert 0 is shown as 1.
        view.number.Text = $"{adNumber + 1}";
        var prize = reward.asPrize();
        // A reward that is no prize gets the gift picture and is spoken by its plain text.
        view.picture.Source = prize?.Picture ?? Art.Picture("gift");
        view.amount.Text = reward.text;
        Adstep.explain(view.ReadyToPlay);
        view.ReadyToPlay.sayName("Watch a video for {0}", prize?.InWords ?? reward.text);
        view.ticket.Tone = reward.kind?.tone ?? Tone.Violet;
        return view;
    }

    public VideoticketView asWatched()
    {
        Height = 72;
        ticket.Tone = Tone.Night;
        Watched.IsVisible = true;
        picture.Opacity = watchedOpacity;
        amount.Opacity = watchedOpacity;
        number.Opacity = watchedOpacity;
        return this;
    }

    public VideoticketView asReady()
    {
        Height = 128;
        ticket.Margin = default;
        ticket.Tone = Tone.Gold;
        ReadyToPlay.IsVisible = true;
        light.IsVisible = true;
        amount.FontSize = 48;
        return this;
    }

    public VideoticketView asLocked()
    {
        Height = 86;
        Locked.IsVisible = true;
        halo.IsVisible = true;
        return this;
    }
}
