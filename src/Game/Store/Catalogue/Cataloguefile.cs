using System.Text;
using System.Text.Json.Nodes;

namespace Game;

/// <summary>The last good copy of a catalogue. Text and change time share one file, so that they always belong together.</summary>
sealed class Cataloguefile
{
    readonly DataFolder files = Device.Files;
    readonly string fileName;

    public Cataloguefile(string name)
    {
        fileName = $"catalogues/{name}.json";
        var stored = Payload.Parse(files.Read(fileName));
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
        byte[] bytes = toBytes();
        _ = GameLoop.Current.Background(() => Task.FromResult(files.Write(fileName, bytes)));
    }

    /// <summary>Earlier versions kept catalogues there. They stay until the file has been written.</summary>
    void moveOutOfPreferences(string textKey, string timeKey)
    {
        var preferences = Device.Preferences;
        if (!preferences.Has(textKey))
            return;
        text = preferences.GetText(textKey);
        time = preferences.GetText(timeKey);
        if (!files.Write(fileName, toBytes()))
            return;
        preferences.Delete(textKey);
        preferences.Delete(timeKey);
    }

    byte[] toBytes() => Encoding.UTF8.GetBytes(new JsonObject { ["time"] = time, ["text"] = text }.ToJsonString());
}
