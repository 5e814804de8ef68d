namespace Forge;

/// <summary>Where pictures lie: those of the game, those that the server hands out, and the emojis. And the letters.</summary>
static class Folders
{
    // The program lies in artifacts/bin/Forge/<form>.
    static readonly string Root = Path.GetFullPath(Path.Combine(AppContext.BaseDirectory, "../../../.."));
    static readonly string Shipped = Path.Combine(Root, "art");
    static readonly string Emojis = Path.Combine(Root, "artifacts/art/node_modules/@lobehub/fluent-emoji-3d/assets");

    static readonly string Letters = Path.Combine(Root, "artifacts/art/node_modules/@expo-google-fonts/baloo-bhaijaan-2");

    static string _output = Shipped;

    /// <summary>The weights that the game uses, as their package brings them.</summary>
    public static IEnumerable<string> Fonts =>
        from weight in (string[])["600SemiBold", "700Bold", "800ExtraBold"]
        select Path.Combine(Letters, weight, $"BalooBhaijaan2_{weight}.ttf");

    /// <summary>For a trial that leaves the shipped pictures as they are.</summary>
    public static void WriteTo(string folder) => _output = Path.GetFullPath(folder);

    public static string FileOf(string name, bool isDocument) => FileIn(_output, name, isDocument);

    public static string FileOf(string font) => Path.Combine(_output, "letters", Path.GetFileName(font));

    /// <summary>The newest picture of this name, or else the emoji with this code.</summary>
    public static string Find(string name) =>
        PictureIn(_output, name) ?? PictureIn(Shipped, name) ?? Path.Combine(Emojis, $"{name}.webp");

    static string? PictureIn(string folder, string name) =>
        new[] { FileIn(folder, name, isDocument: false), FileIn(folder, name, isDocument: true) }.FirstOrDefault(File.Exists);

    static string FileIn(string folder, string name, bool isDocument) =>
        Path.Combine(folder, isDocument ? "documents" : "pictures", $"{name}.webp");
}
