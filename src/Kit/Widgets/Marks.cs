using Avalonia;
using Avalonia.Controls;

namespace Kit;

/// <summary>A picture and a word in one of the looks that a plain ContentControl gets by its class.</summary>
public abstract class Mark : Widget
{
    protected Mark(string look) => Classes.Add(look);

    protected override Type StyleKeyOverride => typeof(ContentControl);

    protected override void OnPropertyChanged(AvaloniaPropertyChangedEventArgs change)
    {
        base.OnPropertyChanged(change);
        if (change.Property == TextProperty)
            Content = string.IsNullOrEmpty(Text) ? null : Text;
    }
}

/// <summary>A running time, an amount or a state, in a small night well.</summary>
public class Chip() : Mark("chip");

/// <summary>A number that calls, at the far upper corner. Without text it is not seen.</summary>
public class Badge() : Mark("badge")
{
    const int Most = 99;

    /// <summary>The text for a number of waiting things: none for 0, "99+" for many.</summary>
    public static string? TextOf(int count) => count <= 0 ? null : count > Most ? $"{Most}+" : $"{count}";
}

/// <summary>The level: a gold star with its number; grey with the class "next".</summary>
public class LevelStar() : Mark("level");

/// <summary>A message of one picture and one sentence.</summary>
public class Toast() : Mark("toast");

/// <summary>A picture with its amount beside it; FontSize sizes both.</summary>
public class Amount : Widget;

/// <summary>What a list shows while it has nothing: a picture and one sentence.</summary>
public class Nothing : Widget;

/// <summary>The hand that points at what to tap next. Its fingertip is at the middle of its upper edge.</summary>
public class PointingHand : Widget;
