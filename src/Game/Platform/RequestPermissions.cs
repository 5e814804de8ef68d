namespace Game;

/// <summary>Tells the player once why the game wants camera and microphone, and then asks for them.</summary>
public sealed class RequestPermissions : Component
{
    const string displayedKey = "permissioninfopaneldisplayed";

    readonly PanelAnimManager<Question> forvideocallInfopanel;

    RequestPermissions() => forvideocallInfopanel = new(this, Level.Question, build) { onDismiss = closePermissionPanel };

    /// <summary>False when this installation has shown the panel before, even if it was never answered.</summary>
    public static bool offerOnce()
    {
        if (Device.Preferences.GetInt(displayedKey) != 0)
            return false;
        Device.Preferences.SetInt(displayedKey, 1);
        GameLoop.Add(new RequestPermissions()).forvideocallInfopanel.open();
        return true;
    }

    Question build()
    {
        var panel = new Question { Picture = Art.Picture("video") };
        panel.say("Video credits are for calls at the table. For those the game needs your camera and your microphone.");
        panel.sayYes("Continue", closePermissionPanel);
        return panel;
    }

    void closePermissionPanel()
    {
        forvideocallInfopanel.close();
        Deviceprompt.ask(
            "microphone", Words.of("May Zozi Nuzo use your camera and microphone?"), Words.of("Not now"), Words.of("Allow"),
            Devicesettings.answer);
    }
}
