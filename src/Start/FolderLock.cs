using Engine;

namespace Start;

/// <summary>Makes a folder this program's alone. The system lets go when the program ends, however it ends.</summary>
static class FolderLock
{
    /// <summary>Null while another program holds the folder. One that can't be written to is nobody's.</summary>
    public static Stream? Take(DataFolder folder)
    {
        string path = folder.PathOf("lock");
        try
        {
            return new FileStream(path, FileMode.OpenOrCreate, FileAccess.Read, FileShare.None);
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            return fault is IOException && File.Exists(path) ? null : Stream.Null;
        }
    }
}
