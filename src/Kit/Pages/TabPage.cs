using Avalonia;
using Avalonia.Controls;

namespace Kit;

/// <summary>A page between the top bar and the bottom bar. Their places stay free when the bars belong to the page below.</summary>
public class TabPage : Widget
{
    public static readonly StyledProperty<House> HouseProperty = Wall.HouseProperty.AddOwner<TabPage>();

    public static readonly StyledProperty<double> LampProperty = Wall.LampProperty.AddOwner<TabPage>();

    public static readonly StyledProperty<Control?> TopBarProperty = AvaloniaProperty.Register<TabPage, Control?>(nameof(TopBar));

    public static readonly StyledProperty<Control?> BottomBarProperty = AvaloniaProperty.Register<TabPage, Control?>(nameof(BottomBar));

    public House House
    {
        get => GetValue(HouseProperty);
        set => SetValue(HouseProperty, value);
    }

    public double Lamp
    {
        get => GetValue(LampProperty);
        set => SetValue(LampProperty, value);
    }

    public Control? TopBar
    {
        get => GetValue(TopBarProperty);
        set => SetValue(TopBarProperty, value);
    }

    public Control? BottomBar
    {
        get => GetValue(BottomBarProperty);
        set => SetValue(BottomBarProperty, value);
    }
}
