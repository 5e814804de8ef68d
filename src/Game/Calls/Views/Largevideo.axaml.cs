using Avalonia.Controls;

namespace Game;

/// <summary>An enlarged video covers the board alone: the dice and the clock stay in sight.</summary>
public sealed partial class Largevideo : UserControl
{
    const double nameSize = 28;

    public Largevideo()
    {
        InitializeComponent();
        video.frame.FontSize = nameSize;
    }

    /// <summary>Whoever is being filmed sees it, also while another's video is the large one.</summary>
    public void showOwnInset(TableView table, VoiceRoom? room)
    {
        inset.IsVisible = room is { IsCameraOn: true };
        inset.showOwn(table, room);
    }
}
