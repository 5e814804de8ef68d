namespace Ground;

/// <summary>Files in ways that not every system allows.</summary>
public static class TestFiles
{
    /// <summary>Also while a server writes to it, which Windows refuses to whoever doesn't say so.</summary>
    public static byte[] Read(string path)
    {
        using var file = new FileStream(path, FileMode.Open, FileAccess.Read, FileShare.ReadWrite | FileShare.Delete);
        byte[] bytes = new byte[file.Length];
        file.ReadExactly(bytes);
        return bytes;
    }

    /// <summary>False where this user may make none: Windows leaves it to administrators and developers.</summary>
    public static bool Link(string path, string target)
    {
        try
        {
            return File.CreateSymbolicLink(path, target).LinkTarget is not null;
        }
        catch (IOException)
        {
            return false;
        }
    }
}
