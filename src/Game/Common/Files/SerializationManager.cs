using System.Text;
using System.Text.Json.Serialization.Metadata;
using Avalonia.Media.Imaging;

namespace Game;

/// <summary>Records and pictures in folders of the data folder.</summary>
public static class SerializationManager
{
    /// <summary>False if the disk didn't take it.</summary>
    /// <param name="files">Handed in, so that a record can be saved beside the game's thread.</param>
    public static bool Save<T>(DataFolder files, string directoryName, string itemName, T saveData, JsonTypeInfo<T> shape) =>
        files.Write($"{directoryName}/{itemName}", Encoding.UTF8.GetBytes(Json.write(saveData, shape)));

    /// <summary>Read key by key, as all outside input is. It has no keys when the file is missing or broken.</summary>
    public static Payload Load(DataFolder files, string directoryName, string itemName)
    {
        if (files.Read($"{directoryName}/{itemName}") is not { } bytes)
            return default;
        var record = Payload.Parse(bytes);
        if (!record.IsObject)
            Log.Note("Failed to load Data");
        return record;
    }

    public static void SaveAsset(string directoryName, string itemName, byte[] saveObject) =>
        Device.Files.Write($"{directoryName}/{itemName}", saveObject);

    /// <summary>Null when there is no such picture. A file that is no picture is removed, so that it is fetched again.</summary>
    public static Bitmap? LoadImage(string directoryName, string imageName)
    {
        string file = $"{directoryName}/{imageName}";
        if (Device.Files.Read(file) is not { } bytes)
            return null;
        var picture = PictureLoader.Decode(bytes);
        if (picture is null)
            Device.Files.Delete(file);
        return picture;
    }
}
