using System.Text.Json.Serialization;

namespace Game;

/// <summary>The last good copy of a catalogue. Text and change time share one file, so that they always belong together.</summary>
sealed partial class Cataloguefile
{
    const string folder = "catalogues";

    readonly DataFolder files = Device.Files;
    readonly string fileName;

    public Cataloguefile(string name)
    {
        fileName = name + ".json";
        var stored = SerializationManager.Load(files, folder, fileName);
        text = stored["text"].Text ?? "";
        time = stored["time"].Text ?? "";
        moveOutOfPreferences(name, name + "refreshtime");
    }

    public string text { get; private set; }

    public string time { get; private set; }

    public void save(string newText, string newTime)
    {
        text = newText;
        time = newTime;
        var copy = new Copy(time, text);
        _ = GameLoop.Current.Background(() => Task.FromResult(write(copy)));
    }

    /// <summary>Earlier versions kept catalogues there. They stay until the file has been written.</summary>
    void moveOutOfPreferences(string textKey, string timeKey)
    {
        var preferences = Device.Preferences;
        if (!preferences.Has(textKey))
            return;
        text = preferences.GetText(textKey);
        time = preferences.GetText(timeKey);
        if (!write(new(time, text)))
            return;
        preferences.Delete(textKey);
        preferences.Delete(timeKey);
    }

    bool write(Copy copy) => SerializationManager.Save(files, folder, fileName, copy, Copies.Default.Copy);

    sealed record Copy(string time, string text);

    [JsonSerializable(typeof(Copy))]
    sealed partial class Copies : JsonSerializerContext;
}
