using Avalonia.Controls;

namespace Game;

public sealed partial class Xpbanner : UserControl
{
    public Xpbanner() => InitializeComponent();

    public int seat { get; init; }

    public string kind { get; init; } = "";

    /// <summary>Counted from the seat into the board.</summary>
    public int line { get; init; }
}
