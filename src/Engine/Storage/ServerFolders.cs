using System.Security.Cryptography;
using System.Text;
using System.Text.RegularExpressions;
using Wire;

namespace Engine;

/// <summary>
/// One player's folders, one for each server, so that none is ever shown the token of another. A server that has signed keeps its folder
/// wherever it moves. Any other is known by its address alone, after which the folder is named.
/// </summary>
/// <param name="stem">The path of the folder for this computer's own server. Those of all others begin with it.</param>
public sealed partial class ServerFolders(string stem)
{
    /// <summary>The public key of the folder's server. The own server's folder has its key there, too.</summary>
    const string KeyFile = "server-key";

    /// <summary>Where the folder's server last signed. Empty once another stands there.</summary>
    const string AddressFile = "server-address";

    /// <summary>Several servers may share a host and port.</summary>
    const string PathFile = "server-path";

    readonly string _stem = Path.GetFullPath(stem);

    /// <summary>Whether there is a folder for this server, or for another at its host and port.</summary>
    public bool Has(Uri server) => WhoSignedAt(server) is not null || Directory.Exists(PathOf(server));

    public DataFolder Open(Uri server)
    {
        if (WhoSignedAt(server) is { } known)
            return known;
        string name = PathOf(server);
        byte[] path = Encoding.UTF8.GetBytes(server.AbsolutePath.TrimEnd('/') + '/');
        var folder = All().FirstOrDefault(folder => $"{folder.Root}-".StartsWith($"{name}-", StringComparison.Ordinal)
            && !folder.Has(AddressFile) && folder.Read(PathFile)?.SequenceEqual(path) != false) ?? Create(name);
        Note(folder, PathFile, path);
        return folder;
    }

    /// <summary>The folder for this computer's own server. One that has moved away keeps the account that it knows.</summary>
    /// <param name="key">Null if nothing tells which server it is, and empty if there is none yet.</param>
    public DataFolder OpenOwn(byte[]? key)
    {
        var usual = new DataFolder(_stem);
        return key is null ? usual : FindFor(key, usual) ?? Create(_stem);
    }

    /// <summary>The folder of the server with this key. Null if <paramref name="opened"/> is another's, and there is none.</summary>
    public DataFolder? FindFor(byte[] key, DataFolder opened)
    {
        byte[]? known = KeyIn(opened);
        if (known?.SequenceEqual(key) == true)
            return opened;

        // A damaged key is nobody's.
        bool isOthers = known is not null && ServerSignature.Read(known) is not null;
        if (!isOthers && Preferences.Has(opened, Preferences.Token))
            return opened;
        return All().OrderByDescending(folder => File.GetLastWriteTimeUtc(folder.PathOf(Preferences.FileName)))
            .FirstOrDefault(folder => KeyIn(folder)?.SequenceEqual(key) == true) ?? (isOthers ? null : opened);
    }

    public static byte[]? KeyIn(DataFolder folder) => folder.Read(KeyFile);

    public static bool NoteKey(DataFolder folder, byte[] key) => Note(folder, KeyFile, key);

    /// <summary>The folder's server has signed there, so no other one stands at that address any more.</summary>
    /// <returns>False if that can't be kept.</returns>
    public bool NoteServer(DataFolder folder, byte[] key, Uri server)
    {
        if (WhoSignedAt(server) is { } former && former.Root != folder.Root)
            NoteAbsence(former);
        return NoteKey(folder, key) && Note(folder, AddressFile, Encoding.UTF8.GetBytes(ServerSignature.AddressOf(server)));
    }

    /// <summary>The folder's server is not where it was.</summary>
    public static void NoteAbsence(DataFolder folder) => folder.Write(AddressFile, []);

    static bool Note(DataFolder folder, string file, byte[] content) => folder.Read(file)?.SequenceEqual(content) == true || folder.Write(file, content);

    /// <summary>Where the name is another server's already, random digits stand behind it.</summary>
    static DataFolder Create(string name) => new(Directory.Exists(name) ? $"{name}-{RandomNumberGenerator.GetHexString(16)}" : name);

    /// <summary>
    /// What follows the stem. A copy that somebody has made is called otherwise. Earlier versions added more digits for each new server.
    /// </summary>
    [GeneratedRegex(@"^(-at-[\w.%-]+-\d{2,5})?(-[0-9A-F]{16})*$")]
    private static partial Regex OwnName();

    string PathOf(Uri server) => $"{_stem}-at-{Uri.EscapeDataString(server.IdnHost)}-{server.Port}";

    DataFolder? WhoSignedAt(Uri server)
    {
        byte[] address = Encoding.UTF8.GetBytes(ServerSignature.AddressOf(server));
        return All().FirstOrDefault(folder => folder.Read(AddressFile)?.SequenceEqual(address) == true);
    }

    /// <summary>In an order in which a folder comes before its copies.</summary>
    IEnumerable<DataFolder> All() => new DirectoryInfo(Path.GetDirectoryName(_stem)!) is { Exists: true } home
        ? from folder in home.GetDirectories($"{Path.GetFileName(_stem)}*", new EnumerationOptions())
          where OwnName().IsMatch(folder.FullName[_stem.Length..])
          orderby folder.FullName.Length
          select new DataFolder(folder.FullName)
        : [];
}
