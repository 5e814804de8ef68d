using System.Security.Cryptography;
using System.Text;

namespace Game;

/// <summary>A folder with a file for each item of a catalogue, and beside it the stamp that the item had.</summary>
/// <param name="decode">Gives none for bytes that are not what they should be. It runs beside the game's thread.</param>
public sealed class Clubcache<T>(string folder, string extension, Func<byte[], T?> decode) where T : class
{
    const int longestPlainId = 64;
    const double timeLimit = 10;
    const int mostBytes = 4 * 1024 * 1024;

    /// <summary>None if the file is missing, broken, or bears another stamp.</summary>
    /// <param name="stamp">Without one, a file of any age will do.</param>
    public Task<T?> read(string id, string? stamp)
    {
        var files = Device.Files;
        return GameLoop.Current.Background(() =>
        {
            bool isCurrent = stamp is null || SerializationManager.Load(files, folder, metaOf(id))["updateTime"].Text == stamp;
            return Task.FromResult(isCurrent && files.Read(pathOf(id)) is { } bytes ? decode(bytes) : null);
        });
    }

    /// <summary>Only what could be decoded is kept, and its stamp is written last. Await it in a routine.</summary>
    public async Task<T?> download(string id, string stamp, string address)
    {
        var answer = await Device.Web.SendAsync(new(address) { Seconds = timeLimit, MostBytes = mostBytes });
        if (!answer.IsOk)
            return null;

        var files = Device.Files;
        return await GameLoop.Current.Background(() =>
        {
            var content = decode(answer.Bytes);
            if (content is not null && files.Write(pathOf(id), answer.Bytes))
                SerializationManager.Save(files, folder, metaOf(id), new GiftMeta(stamp), Clubrecords.Default.GiftMeta);
            return Task.FromResult(content);
        });
    }

    /// <summary>The id comes from the server, and must not lead out of the folder.</summary>
    static string nameOf(string id)
    {
        bool isPlain = id.Length <= longestPlainId && id.All(letter => char.IsAsciiLetterOrDigit(letter) || letter is '-' or '_');
        return isPlain ? id : Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes(id)));
    }

    static string metaOf(string id) => nameOf(id) + ".meta";

    string pathOf(string id) => $"{folder}/{nameOf(id)}{extension}";
}
