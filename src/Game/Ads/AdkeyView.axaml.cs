using Avalonia.Automation;
using Avalonia.Controls;
using Avalonia.Media;

namespace Game;

/// <summary>A small key that gives one thing for a video, and wears a tick once it has.</summary>
public sealed partial class AdkeyView : UserControl
{
    const double hopHeight = 7;

    readonly TranslateTransform hop = new();

    public AdkeyView()
    {
        InitializeComponent();
        ClipToBounds = false;
        RenderTransform = hop;
        Adstep.explain(key);
    }

    /// <param name="name">What a screen reader says, in English.</param>
    public AdkeyView(string name, string pictureName, string text, Tone tone) : this()
    {
        key.say(AutomationProperties.NameProperty, () => $"{Words.of(name)} {text}".TrimEnd());
        key.Tone = tone;
        picture.Source = Art.Picture(pictureName);
        amount.Text = text;
    }

    public void showTaken(bool isTaken = true)
    {
        key.IsEnabled = !isTaken;
        mark.Tone = isTaken ? Tone.Go : Tone.Gold;
        markIcon.Data = Art.Icon(isTaken ? "check" : "video");
    }

    /// <summary>One hop, to catch the eye.</summary>
    public Wait light(Component owner, double seconds) => owner.Tween(seconds, part => hop.Y = -hopHeight * Math.Sin(part * Math.PI));
}
