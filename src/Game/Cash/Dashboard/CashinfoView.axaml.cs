using Avalonia.Controls;

namespace Game;

/// <summary>A tray of short notes under a picture: the terms, the ways to earn, the usual questions.</summary>
public sealed partial class CashinfoView : UserControl
{
    public CashinfoView() => InitializeComponent();

    public CashinfoView(string header, string pictureName) : this()
    {
        tray.Header = Words.of(header);
        picture.Source = Art.Picture(pictureName);
    }

    public void add(string pictureName, string title, string sentence)
    {
        var note = new CashnoteView();
        note.picture.Source = Art.Picture(pictureName);
        note.title.Text = Words.of(title);
        note.sentence.say(sentence);
        notes.Children.Add(note);
    }
}
