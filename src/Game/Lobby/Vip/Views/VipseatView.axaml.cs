using Avalonia.Controls;

namespace Game;

/// <summary>One seat of a VIP board: who sits there, or the key that takes it.</summary>
public sealed partial class VipseatView : UserControl
{
    public VipseatView() => InitializeComponent();

    public VipBoardPlayerRow? player { get; private set; }

    /// <param name="name">What stands below the face.</param>
    public void show(VipBoardPlayerRow? sitting, bool isHost, string? name)
    {
        if (sitting is not null && player is null && IsLoaded)
            face.Pop();
        player = sitting;
        face.showPlayer(sitting?._id, sitting?.image);
        face.IsVisible = sitting is not null;
        face.Opacity = sitting is { hasLeft: true } ? .45 : 1;
        hostMark.IsVisible = isHost && sitting is not null;
        leftMark.IsVisible = sitting is { hasLeft: true };
        freeSeatButton.IsVisible = sitting is null;
        playerName.say(Lettering.TextProperty, () => name ?? Words.of("Empty"));
        playerName.Opacity = sitting is null ? .7 : 1;
    }
}
