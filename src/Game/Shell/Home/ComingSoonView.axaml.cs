/*
 * Builds a placeholder page for a tab: of makes the view, has dress set its house and three
 * pictures, then sets the promise text.
 */
using Avalonia.Controls;

namespace Game;

/// <summary>The page of a tab that has nothing to offer yet.</summary>
public partial class ComingSoonView : UserControl
{
    public ComingSoonView() => InitializeComponent();

    public static ComingSoonView of(Tab tab)
    {
        var view = new ComingSoonView();
        switch (tab)
        {
            // The sole case, so whichever tab is passed gets the Social look and the friends text.
            default:
                view.dress(House.Social, "friends", "head-scarf", "head-beard");
                view.promise.say("Your friends, and a place to talk with them.");
                break;
        }

        return view;
    }

    void dress(House house, string middle, string near, string far)
    {
        page.House = house;
        picture.Source = Art.Picture(middle);
        nearPicture.Source = Art.Picture(near);
        farPicture.Source = Art.Picture(far);
    }
}
