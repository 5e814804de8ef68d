using Avalonia.Controls;
using Avalonia.Media;

namespace Game;

/// <summary>The offer after a game: prizes or a machine of chance on a stage, and one key that sets it going for a video.</summary>
public sealed partial class GameendofferView : UserControl
{
    const double winningsSize = 56;

    public GameendofferView() => InitializeComponent();

    public void place(Chancegame game)
    {
        machine.Content = new Viewbox { StretchDirection = StretchDirection.DownOnly, Child = game.toy };
        heaps.IsVisible = game.toy is Wheel or Meter;
        watchKey.say(game.action);
    }

    /// <summary>What was won takes the place of the keys.</summary>
    public void celebrate(IEnumerable<Rewarditem> won)
    {
        winnings.Children.AddRange(won.Select(item => item.asAmount(winningsSize, Chancegame.prizeOf(item).Text)!));
        confetti.IsVisible = true;
        _ = winnings.Pop();
        _ = machine.Swell();
    }
}
