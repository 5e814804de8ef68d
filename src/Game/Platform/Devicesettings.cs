using Avalonia.Controls.Primitives;

namespace Game;

/// <summary>What a phone keeps on the game's page of its settings: whether camera and microphone may be used, and how.</summary>
public sealed class Devicesettings : Component
{
    public const string answerKey = "cameraAndMicrophoneAllowed";
    public const string microphoneKey = "audiopermissiongraunted";
    public const string cameraKey = "camerapermissiongraunted";
    public const string conferenceVideoKey = "conferenceWithVideo";
    const string headphonesKey = "usesHeadphones";

    readonly PanelAnimManager<DevicesettingsView> panel;

    Devicesettings() => panel = new(this, Level.Question, build) { onDismiss = Destroy };

    public static bool wasAsked => Device.Preferences.Has(answerKey) || Device.Preferences.Has(microphoneKey);

    /// <summary>A club room asks for the microphone alone.</summary>
    public static bool wasAskedForCamera => Device.Preferences.Has(answerKey) || Device.Preferences.Has(cameraKey);

    public static bool allowsMicrophone => isAllowed(microphoneKey);

    public static bool allowsCamera => isAllowed(cameraKey);

    public static bool usesHeadphones => Device.Preferences.GetInt(headphonesKey) == 1;

    /// <summary>Which of the two conferences the next board for three or four has.</summary>
    public static bool hasConferenceVideo => Device.Preferences.GetInt(conferenceVideoKey) == 1;

    public static void OpenSettings() => GameLoop.Add(new Devicesettings()).panel.open();

    /// <summary>To the question for both devices. A no takes back nothing that was allowed before.</summary>
    public static void answer(bool allows)
    {
        (string key, bool isAllowed)[] devices = [(microphoneKey, allows || allowsMicrophone), (cameraKey, allows || allowsCamera)];
        Device.Preferences.SetInt(answerKey, allows ? 1 : 0);
        foreach (var (key, isAllowed) in devices)
            Device.Preferences.SetInt(key, isAllowed ? 1 : 0);
    }

    public static void allowMicrophone() => Device.Preferences.SetInt(microphoneKey, 1);

    static bool isAllowed(string key) => Device.Preferences.GetInt(Device.Preferences.Has(key) ? key : answerKey) == 1;

    static void connect(ToggleButton button, string key, bool isOn)
    {
        button.IsChecked = isOn;
        button.onTap(() => Device.Preferences.SetInt(key, button.IsChecked == true ? 1 : 0));
    }

    DevicesettingsView build()
    {
        var view = new DevicesettingsView();
        connect(view.microphoneSwitch, microphoneKey, allowsMicrophone);
        connect(view.cameraSwitch, cameraKey, allowsCamera);
        connect(view.headphonesSwitch, headphonesKey, usesHeadphones);
        connect(view.conferenceSwitch, conferenceVideoKey, hasConferenceVideo);
        view.doneKey.onTap(Destroy);
        return view;
    }
}
