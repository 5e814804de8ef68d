using Avalonia.Controls;
using Avalonia.Media;

namespace Game;

/// <summary>The two looks of the keys that calls and conferences share. Telling a key again what it shows costs nothing.</summary>
static class Callkeys
{
    /// <summary>The table is laid out from the left in both languages; sentences on it are not.</summary>
    public static FlowDirection readingDirection =>
        Words.language == Language.arabic ? FlowDirection.RightToLeft : FlowDirection.LeftToRight;

    public static void showMicrophone(this Key key, bool isOn) =>
        key.show(isOn ? "microphone" : "muted", isOn ? Tone.Go : Tone.Deep, isOn ? "Mute my microphone" : "Unmute my microphone");

    public static void showCamera(this Key key, bool isOn) =>
        key.show("camera", isOn ? Tone.Go : Tone.Deep, isOn ? "Switch my camera off" : "Switch my camera on");

    public static void showSound(this Key key, bool isOn, string name) =>
        key.show(isOn ? "sound" : "silence", isOn ? Tone.Violet : Tone.Rose, isOn ? "Silence {0}" : "Hear {0} again", name);

    static void show(this Key key, string icon, Tone tone, string english, string name = "")
    {
        if (key.Icon is null || key.Tone != tone)
            key.change(icon, tone, english, name);
    }

    static void change(this Key key, string icon, Tone tone, string english, string name)
    {
        key.Icon = Art.Icon(icon);
        key.Tone = tone;
        key.say(ToolTip.TipProperty, () => Words.of(english, name));
    }
}
