using Avalonia;
using Avalonia.Controls;

namespace Kit;

/// <summary>A page of its own: wall, head with back key and title, content.</summary>
public class Room : Widget
{
    public static readonly StyledProperty<string?> TitleProperty = AvaloniaProperty.Register<Room, string?>(nameof(Title));

    public static readonly StyledProperty<House> HouseProperty = Wall.HouseProperty.AddOwner<Room>();

    public static readonly StyledProperty<double> LampProperty = Wall.LampProperty.AddOwner<Room>();

    public static readonly StyledProperty<Control?> ActionProperty = AvaloniaProperty.Register<Room, Control?>(nameof(Action));

    public static readonly StyledProperty<Control?> SceneryProperty = AvaloniaProperty.Register<Room, Control?>(nameof(Scenery));

    public string? Title
    {
        get => GetValue(TitleProperty);
        set => SetValue(TitleProperty, value);
    }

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

    /// <summary>The icon key at the far end of the head.</summary>
    public Control? Action
    {
        get => GetValue(ActionProperty);
        set => SetValue(ActionProperty, value);
    }

    /// <summary>Lies on the wall, behind head and content: rays, a terrace.</summary>
    public Control? Scenery
    {
        get => GetValue(SceneryProperty);
        set => SetValue(SceneryProperty, value);
    }
}
