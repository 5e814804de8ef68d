using Avalonia.Controls;

namespace Game;

/// <summary>Keeps the theme of the visited club in the room's background, from the moment at which its picture is there.</summary>
public sealed class Clubtheme(Image clubBackgroundImage) : Clubpart<Clubtheme>
{
    protected override void Created()
    {
        Clubshopmanager.instance.themes.changed += setClubBackGround;
        Clubchatmanager.instance.changed.Listen(this, setClubBackGround);
        setClubBackGround();
    }

    void setClubBackGround()
    {
        if (room is not null)
            clubBackgroundImage.Source = Clubshopmanager.instance.themes.getItemById(room.clubBackgroundImageId);
    }
}
