using Avalonia;

namespace Kit;

/// <summary>A page between the top bar and the bottom bar. The bars belong to the page below; their places stay free.</summary>
public class TabPage : Widget
{
    public static readonly StyledProperty<House> HouseProperty = Wall.HouseProperty.AddOwner<TabPage>();

    public static readonly StyledProperty<double> LampProperty = Wall.LampProperty.AddOwner<TabPage>();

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
}
