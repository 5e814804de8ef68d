using System.Security.Cryptography;
using System.Text;
using Wire;

namespace Engine;

/// <summary>
/// One player's folders, one for each server, so that none is ever shown the token or the keys of another. A server that has proved
/// who it is keeps its folder wherever it moves. Any other is known by its address alone, after which the folder is named.
/// </summary>
/// <param name="stem">What the paths of all of them begin with.</param>
public sealed class ServerFolders(string stem)
{
    /// <summary>Where the folder's server last proved who it is. Empty once another stands there.</summary>
    const string AddressFile = "server-address";

    /// <summary>Several servers may share a host and port.</summary>
    const string PathFile = "server-path";

    const int BytesOfPathHash = 8;

    /// <summary>Whether there is a folder for this server, or for another at its host and port.</summary>
    public bool Has(Uri server) => WhoProvedAt(server) is not null || Directory.Exists(PathOf(server));

    /// <summary>Where a name is another server's already, the path's hash stands behind it.</summary>
    public DataFolder Open(Uri server)
    {
        if (WhoProvedAt(server) is { } known)
            return known;
        byte[] path = Encoding.UTF8.GetBytes(server.AbsolutePath.TrimEnd('/') + '/');
        var folder = new DataFolder(PathOf(server));
        while (HasProvedServer(folder) || folder.Read(PathFile)?.SequenceEqual(path) == false)
            folder = new($"{folder.Root}-{Convert.ToHexString(SHA256.HashData(path), 0, BytesOfPathHash)}");
        if (!folder.Has(PathFile))
            folder.Write(PathFile, path);
        return folder;
    }

    /// <summary>The one that was used last comes first.</summary>
    public IEnumerable<DataFolder> AllBut(DataFolder folder) =>
        All().Where(other => other.Root != folder.Root).OrderByDescending(other => File.GetLastWriteTimeUtc(other.PathOf(Preferences.FileName)));

    public static bool HasProvedServer(DataFolder folder) => folder.Has(AddressFile);

    /// <summary>The folder's server has proved who it is, so no other one stands at that address any more.</summary>
    /// <returns>False if that can't be kept.</returns>
    public bool NoteProof(DataFolder folder, Uri server)
    {
        var former = WhoProvedAt(server);
        if (former?.Root == folder.Root)
            return true;
        if (former is not null)
            NoteAbsence(former);
        return folder.Write(AddressFile, Encoding.UTF8.GetBytes(MutualProof.AddressOf(server)));
    }

    /// <summary>The folder's server is not where it was.</summary>
    public static void NoteAbsence(DataFolder folder) => folder.Write(AddressFile, []);

    /// <summary>Its server knows nothing any more of what the folder holds, and can't prove anything by it.</summary>
    public static void ForgetProof(DataFolder folder) => folder.Delete(AddressFile);

    string PathOf(Uri server) => $"{stem}-at-{Uri.EscapeDataString(server.IdnHost)}-{server.Port}";

    DataFolder? WhoProvedAt(Uri server)
    {
        byte[] address = Encoding.UTF8.GetBytes(MutualProof.AddressOf(server));
        return All().FirstOrDefault(folder => folder.Read(AddressFile)?.SequenceEqual(address) == true);
    }

    IEnumerable<DataFolder> All() => new DirectoryInfo(Path.GetDirectoryName(stem)!) is { Exists: true } home
        ? home.GetDirectories($"{Path.GetFileName(stem)}-at-*", new EnumerationOptions()).Select(folder => new DataFolder(folder.FullName))
        : [];
}
