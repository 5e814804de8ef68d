using Avalonia.Controls;

namespace Kit;

/// <summary>Three drums for three winners. Drawn at 525 × 340; it may be smaller, then with a larger FontSize.</summary>
public class Podium : ItemsControl;
