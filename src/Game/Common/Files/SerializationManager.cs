using Avalonia.Media.Imaging;

namespace Game;

/// <summary>Pictures in folders of the data folder.</summary>
public static class SerializationManager
{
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
