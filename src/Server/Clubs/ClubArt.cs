namespace Server;

/// <summary>Hands out the files of art/documents: themes, frames, club pictures, and what gifts are made of.</summary>
public sealed class ClubArt
{
    const string Folder = "/club/art/";

    public ClubArt(GameServer server) => server.Web.GetFile(Folder + "*", Serve);

    public static string PathOf(string file) => Folder + file;

    /// <summary>Null if there is no such file.</summary>
    public static byte[]? Read(string file)
    {
        using var stream = typeof(ClubArt).Assembly.GetManifestResourceStream("Documents/" + file);
        if (stream is null)
            return null;

        byte[] bytes = new byte[stream.Length];
        stream.ReadExactly(bytes);
        return bytes;
    }

    static WebAnswer Serve(WebCall call) =>
        call.File.EndsWith(".webp", StringComparison.Ordinal) && Read(call.File) is { } picture
            ? new(WebAnswer.Ok, "image/webp", picture)
            : WebAnswer.NotFound;
}
