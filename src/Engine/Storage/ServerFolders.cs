using System.Security.Cryptography;
using System.Text;
using System.Text.RegularExpressions;
using Wire;

namespace Engine;

/// <summary>
/// One player's folders, one for each server, so that none is ever shown the token of another. A server that has signed keeps its folder
/// wherever it moves. Any other is known by its address alone, after which the folder is named.
/// </summary>
/// <param name="stem">What the paths of all of them begin with.</param>
public sealed partial class ServerFolders(string stem)
{
    /// <summary>The public key of the folder's server. The own server's folder has its key there, too.</summary>
    const string KeyFile = "server-key";

    /// <summary>Where the folder's server last signed. Empty once another stands there.</summary>
    const string AddressFile = "server-address";

    /// <summary>Several servers may share a host and port.</summary>
    const string PathFile = "server-path";

    readonly string _stem = Path.GetFullPath(stem);

    /// <summary>For this computer's own server.</summary>
    public DataFolder Own => new(_stem);

    /// <summary>Whether there is a folder for this server, or for another at its host and port.</summary>
    public bool Has(Uri server) => WhoSignedAt(server) is not null || Directory.Exists(PathOf(server));

    public DataFolder Open(Uri server)
    {
        if (WhoSignedAt(server) is { } known)
            return known;
        string name = PathOf(server);
        string path = server.AbsolutePath.TrimEnd('/') + '/';
        var folder = All().FirstOrDefault(folder => $"{folder.Root}-".StartsWith($"{name}-", StringComparison.Ordinal)
            && !folder.Has(AddressFile) && (TextIn(folder, PathFile) ?? path) == path) ?? Create(name);
        Note(folder, PathFile, path);
        return folder;
    }

    /// <summary>
    /// This computer's own server has this key. Where it has taken the place of another, that one may stand elsewhere by now: its account
    /// is kept for a visit there.
    /// </summary>
    public void NoteOwn(string key)
    {
        if (KeyIn(Own) is { } former && former != key)
            Find(former);
        NoteKey(Own, key);
    }

    /// <summary>The folder of the server with this key. Null if <paramref name="opened"/> is another's, and there is none.</summary>
    public DataFolder? FindFor(string key, DataFolder opened)
    {
        string? known = KeyIn(opened);
        bool isOthers = known != key && ServerSignature.ReadKey(known) is not null;
        return known == key || (!isOthers && Preferences.Has(opened, Preferences.Token)) ? opened : Find(key) ?? (isOthers ? null : opened);
    }

    public static string? KeyIn(DataFolder folder) => TextIn(folder, KeyFile);

    public static bool NoteKey(DataFolder folder, string key) => Note(folder, KeyFile, key);

    /// <summary>The folder's server has signed there, so no other one stands at that address any more.</summary>
    /// <returns>False if that can't be kept.</returns>
    public bool NoteServer(DataFolder folder, string key, Uri server)
    {
        if (WhoSignedAt(server) is { } former && former.Root != folder.Root)
            NoteAbsence(former);
        return NoteKey(folder, key) && Note(folder, AddressFile, ServerSignature.AddressOf(server));
    }

    /// <summary>The folder's server is not where it was.</summary>
    public static void NoteAbsence(DataFolder folder) => folder.Write(AddressFile, []);

    /// <summary>Null for an unknown server. What this computer's own one knows is copied first, since at home another may take its place.</summary>
    DataFolder? Find(string key)
    {
        var found = All().FirstOrDefault(folder => KeyIn(folder) == key);
        if (found is null && KeyIn(Own) == key)
        {
            found = Create(_stem);
            Preferences.Copy(Own, found);
            NoteKey(found, key);
        }

        return found;
    }

    static string? TextIn(DataFolder folder, string file) => folder.Read(file) is { } text ? Encoding.UTF8.GetString(text) : null;

    static bool Note(DataFolder folder, string file, string text) => TextIn(folder, file) == text || folder.Write(file, Encoding.UTF8.GetBytes(text));

    /// <summary>Where the name is another server's already, random digits stand behind it.</summary>
    static DataFolder Create(string name) => new(Directory.Exists(name) ? $"{name}-{RandomNumberGenerator.GetHexString(16)}" : name);

    /// <summary>What follows the stem. Copies that somebody makes are called otherwise. Earlier versions added digits several times.</summary>
    [GeneratedRegex(@"^(-at-[\w.%-]+-\d{2,5}|-[0-9A-F]{16})(-[0-9A-F]{16})*$")]
    private static partial Regex OwnName();

    string PathOf(Uri server) => $"{_stem}-at-{Uri.EscapeDataString(server.IdnHost)}-{server.Port}";

    DataFolder? WhoSignedAt(Uri server) => All().FirstOrDefault(folder => TextIn(folder, AddressFile) == ServerSignature.AddressOf(server));

    /// <summary>In an order in which a folder comes before its copies.</summary>
    IEnumerable<DataFolder> All() => new DirectoryInfo(Path.GetDirectoryName(_stem)!) is { Exists: true } home
        ? from folder in home.GetDirectories($"{Path.GetFileName(_stem)}*", new EnumerationOptions())
          where OwnName().IsMatch(folder.FullName[_stem.Length..])
          orderby folder.FullName.Length
          select new DataFolder(folder.FullName)
        : [];
}
