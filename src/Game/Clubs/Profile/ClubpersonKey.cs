/*
 * Builds a person's row once, from the record it is given, with the number as its place, and wraps
 * it in a key that opens the profile card. Nothing is updated later, so a changed person or place
 * needs a new ClubpersonKey.
 */
using Avalonia.Automation;
using Avalonia.Controls;

namespace Game;

/// <summary>The row of a member or a visitor, which opens their card.</summary>
public sealed class ClubpersonKey : Decorator
{
    const double faceWidth = 48;

    public ClubpersonKey(Clubvisitors person, int number)
    {
        var face = new Face { Width = faceWidth };
        face.showPlayer(person.userId, person.image, person.isVip);
        var row = new Standing
        {
            Place = $"{number}",
            [Slab.ToneProperty] = Tone.Violet,
            Lead = face,
            Text = person.name,
            Flag = Clubpanels.genderMark(person.gender),
            IsOwn = person.userId == connection.getuserId(),
        };
        var key = new Key { Classes = { "bare" }, Content = row };
        // The key holds a control and no text, so assistive tools get the name from here.
        AutomationProperties.SetName(key, person.name);
        key.onTap(() => Clubpanels.openProfileCard(new(person.userId, person.name, person.image, person.isVip)));
        Child = key;
    }
}
