using System.Security.Cryptography;
using Microsoft.AspNetCore.DataProtection;

namespace Engine;

/// <summary>
/// Hides texts with keys that only this user of the computer can read. One damaged key would be the loss of the guest account, so
/// each is there twice.
/// </summary>
sealed class SecretKeys(DataFolder files)
{
    const string Folder = "keys";
    const string Spare = "spare";

    readonly Lock _lock = new();
    IDataProtector? _protector;
    bool _hasSpare;

    public static IEnumerable<string> FilesIn(DataFolder files) => new SecretKeys(files).NamesIn(Folder).Select(name => $"{Folder}/{name}");

    /// <summary>Null where no key can be kept.</summary>
    public string? Hide(string text) => Use(keys => keys.Protect(text));

    /// <summary>Null if it can't be read.</summary>
    public string? Reveal(string hidden) => Use(keys => keys.Unprotect(hidden));

    string? Use(Func<IDataProtector, string> work)
    {
        using var alone = _lock.EnterScope();
        if ((Try(work) ?? (Restore() ? Try(work) : null)) is { } text)
        {
            KeepSpare();
            return text;
        }

        Log.Once("The key that protects the sign-in could not be read or kept.");
        return null;
    }

    string? Try(Func<IDataProtector, string> work)
    {
        try
        {
            _protector ??= DataProtectionProvider
                .Create(new DirectoryInfo(files.PathOf(Folder)), keys => keys.SetApplicationName("zozi"))
                .CreateProtector("preferences");
            return work(_protector);
        }
        catch (Exception fault) when (fault is CryptographicException or FormatException or IOException or UnauthorizedAccessException)
        {
            // A protector remembers the keys that it found, also if it found none.
            _protector = null;
            return null;
        }
    }

    /// <summary>A key never changes, so what is there already is never overwritten by one that was damaged since.</summary>
    void KeepSpare()
    {
        if (_hasSpare)
            return;
        _hasSpare = true;
        foreach (string name in NamesIn(Folder).Where(name => !files.Has($"{Folder}/{Spare}/{name}")))
            Copy($"{Folder}/{name}", $"{Folder}/{Spare}/{name}");
    }

    /// <returns>Whether a key was damaged or missing.</returns>
    bool Restore() => NamesIn($"{Folder}/{Spare}").Count(name => Copy($"{Folder}/{Spare}/{name}", $"{Folder}/{name}")) > 0;

    IEnumerable<string> NamesIn(string folder) => Directory.Exists(files.PathOf(folder))
        ? Directory.GetFiles(files.PathOf(folder), "*.xml").Select(file => Path.GetFileName(file))
        : [];

    /// <returns>Whether that has changed anything.</returns>
    bool Copy(string from, string to) =>
        files.Read(from) is { } key && files.Read(to)?.SequenceEqual(key) != true && files.Write(to, key);
}
