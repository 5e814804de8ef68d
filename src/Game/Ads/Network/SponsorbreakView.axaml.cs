using Avalonia.Controls;

namespace Game;

/// <summary>The full page that stands in for a video: a poster for a feature of the game, a countdown, and a key that leaves.</summary>
public sealed partial class SponsorbreakView : UserControl
{
    public SponsorbreakView() => InitializeComponent();

    public void show(Housead ad)
    {
        headline.say(ad.headline);
        line.say(ad.line);
        this.Explain(() => $"{Words.of(ad.headline)}. {Words.of(ad.line)}");
        star.Source = Art.Picture(ad.pictures[0]);
        foreach (var (place, picture) in company.Children.OfType<Decorator>().Zip(ad.pictures.Skip(1)))
            place.Child = new Image { Source = Art.Picture(picture) };
    }

    /// <summary>The star first.</summary>
    public List<Control> pictures() => [star, .. company.Children.OfType<Decorator>().Select(place => place.Child!)];

    public void showTime(double left, double whole)
    {
        countdown.Value = countdown.Maximum * left / whole;
        secondsLeft.Text = $"{Math.Ceiling(left)}";
    }

    public void showEnd(bool hasPaid)
    {
        secondsLeft.IsVisible = false;
        tick.IsVisible = true;
        leaveKey.IsVisible = true;
        leaveKey.IsDefault = true;
        leaveKey.Tone = Tone.Go;
        leaveKey.Icon = Art.Icon(hasPaid ? "check" : "close");
        leaveKey.say(hasPaid ? "Get reward" : "Continue");
        leaveKey.Focus();
        _ = leaveKey.Pop();
    }
}
