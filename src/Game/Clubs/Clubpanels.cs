using Avalonia;
using Avalonia.Controls.Primitives;
using Avalonia.Input;
using Avalonia.Interactivity;
using Avalonia.Media;
using Avalonia.VisualTree;

namespace Game;

/// <summary>What several screens of the clubs are made of.</summary>
public static class Clubpanels
{
    const double iconGrid = 256;

    /// <summary>Tells of each tab that the player chooses, also of a tap on the one that is shown.</summary>
    /// <param name="shown">The screen sets this before it moves the strip itself, so that only the player's choices count.</param>
    public static void onChosen(this TabStrip tabs, Action<int> choose, Func<int> shown)
    {
        tabs.SelectionChanged += (_, _) =>
        {
            if (tabs.SelectedIndex >= 0 && tabs.SelectedIndex != shown())
                chooseWithClick();
        };
        tabs.AddHandler(InputElement.PointerPressedEvent, onPressed, RoutingStrategies.Tunnel);

        void onPressed(object? sender, PointerPressedEventArgs press)
        {
            if ((press.Source as Visual)?.FindAncestorOfType<TabStripItem>(includeSelf: true) is { IsSelected: true })
                chooseWithClick();
        }

        void chooseWithClick() => Log.Guard(() =>
        {
            Sounds.sounds.playButtonClickSound();
            choose(tabs.SelectedIndex);
        });
    }

    /// <summary>The tray that asks for a code, made to ask for words.</summary>
    public static CodeentryView wordEntry(int longest, string keyText, Action<string> submit)
    {
        var view = new CodeentryView();
        view.codeField.Classes.Remove("code");
        view.codeField.ClearValue(Visual.FlowDirectionProperty);
        view.codeField.TextAlignment = TextAlignment.Start;
        view.codeField.MaxLength = longest;
        view.okButton.say(keyText);
        view.okButton.onTap(() => submit(view.codeField.Text ?? ""));
        return view;
    }

    /// <summary>Every list of people in a club leads here.</summary>
    public static void openProfileCard(Person person) => Clubprofilecard.instance.showClubProfileCard(person);

    /// <summary>A face that opens its card.</summary>
    public static Kit.Key faceKey(Person person, double width)
    {
        var face = new Face { Width = width };
        face.showPlayer(person.id, person.picture, person.isVip);
        var key = new Kit.Key { Classes = { "bare" }, Content = face };
        key.sayName("Card of {0}", person.name);
        key.onTap(() => openProfileCard(person));
        return key;
    }

    /// <summary>The small sign behind a name.</summary>
    public static IImage genderMark(int gender)
    {
        var square = new RectangleGeometry(new Rect(0, 0, iconGrid, iconGrid));
        var frame = new GeometryDrawing { Geometry = square, Brush = Brushes.Transparent };
        var sign = new GeometryDrawing { Geometry = Genders.iconOf(gender), Brush = inkOf(gender) };
        return new DrawingImage(new DrawingGroup { Children = { frame, sign } });
    }

    static IBrush inkOf(int gender) => gender switch
    {
        Genders.male => Inks.Man,
        Genders.female => Inks.Woman,
        _ => Inks.Lilac,
    };
}
