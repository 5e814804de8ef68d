using System.Security.Cryptography;
using System.Text;
using Avalonia;
using Avalonia.Media.Imaging;
using SkiaSharp;

namespace Engine;

/// <summary>
/// Gets a picture from anywhere: memory, disk, network, base64 text. Addresses come from other players, so only http and https
/// are followed, within limits on size and time. Every failure gives null, for which the caller keeps its placeholder.
/// </summary>
public sealed class PictureLoader(GameLoop loop, Web web, DataFolder files)
{
    const int Widest = 256;
    const int MostBytes = 4 * 1024 * 1024;
    const long MostPixels = 4096 * 4096;
    const int MostInMemory = 120;
    const int MostOnDisk = 1000;
    const int WritesBetweenCleanups = 100;
    const string Folder = "pictures";
    const double Seconds = 10;

    /// <summary>A player may put a new picture under the old address.</summary>
    static readonly TimeSpan FreshFor = TimeSpan.FromDays(1);

    readonly OrderedDictionary<string, Task<Bitmap?>> _known = [];

    /// <summary>One at a time: a small file may hold so many pixels that a page of them would take a gigabyte.</summary>
    readonly SemaphoreSlim _decoding = new(1);

    int _writes;

    /// <summary>Complete at once for a picture in memory. Many who ask for one address share one download.</summary>
    public Task<Bitmap?> LoadAsync(string? address)
    {
        if (address is null || !Web.IsHttp(address))
            return Task.FromResult<Bitmap?>(null);
        if (!_known.Remove(address, out var picture) || picture is { IsCompleted: true, Result: null })
            picture = loop.Background(() => FetchAsync(address));
        _known.Add(address, picture);
        if (_known.Count > MostInMemory)
            _known.RemoveAt(0);
        return picture;
    }

    /// <summary>The picture at this address is known to have changed.</summary>
    public void Forget(string address)
    {
        _known.Remove(address);
        if (Web.IsHttp(address) && FileOf(address) is { } file)
            files.Delete(file);
    }

    /// <summary>A picture from its bytes or from their base64 text, scaled down if it is wider than asked for.</summary>
    public static Bitmap? Decode(byte[] bytes, int widest = Widest)
    {
        try
        {
            if (Unpack(bytes) is not var (file, size) || (long)size.Width * size.Height > MostPixels)
                return null;
            using var stream = new MemoryStream(file);
            return size.Width > widest ? Bitmap.DecodeToWidth(stream, widest) : new Bitmap(stream);
        }
        catch (Exception)
        {
            return null;
        }
    }

    /// <summary>A picture's file, out of its base64 text if it came as one, and the size that it claims.</summary>
    /// <exception cref="FormatException">The bytes are neither.</exception>
    public static (byte[] File, PixelSize Size)? Unpack(byte[] bytes)
    {
        byte[] file = SizeOf(bytes) is null ? FromBase64(Encoding.ASCII.GetString(bytes)) : bytes;
        return SizeOf(file) is { } size ? (file, size) : null;
    }

    /// <summary>
    /// The local server has another port at each start, and its pictures lie on this disk anyway.
    /// A fragment only tells what was loaded before from what is loaded now.
    /// </summary>
    static string? FileOf(string address) => new Uri(address) is { IsLoopback: false } uri
        ? $"{Folder}/{Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes(uri.GetLeftPart(UriPartial.Query))))}"
        : null;

    static byte[] FromBase64(string text) => Convert.FromBase64String(text[(text.IndexOf(',') + 1)..].Trim().Trim('"'));

    /// <summary>Read from the head alone: a small file may claim a picture that would fill the memory.</summary>
    static PixelSize? SizeOf(byte[] bytes)
    {
        using var data = SKData.CreateCopy(bytes);
        using var codec = SKCodec.Create(data);
        return codec is null ? null : new PixelSize(codec.Info.Width, codec.Info.Height);
    }

    async Task<Bitmap?> FetchAsync(string address)
    {
        string? file = FileOf(address);
        var stored = file is not null && files.Read(file) is { } bytes ? await DecodeInTurnAsync(bytes) : null;
        if (stored is not null && loop.Time.GetUtcNow() - File.GetLastWriteTimeUtc(files.PathOf(file!)) < FreshFor)
            return stored;

        var answer = await web.SendAsync(new(address) { Seconds = Seconds, MostBytes = MostBytes });
        if (!answer.IsOk || await DecodeInTurnAsync(answer.Bytes) is not { } picture)
            return stored;
        if (file is not null)
            Store(file, answer.Bytes);
        return picture;
    }

    async Task<Bitmap?> DecodeInTurnAsync(byte[] bytes)
    {
        await _decoding.WaitAsync();
        var picture = Decode(bytes);
        _decoding.Release();
        return picture;
    }

    /// <summary>A picture that is still looked at is written anew each day, so the oldest files are those that nobody misses.</summary>
    void Store(string file, byte[] bytes)
    {
        if (files.Write(file, bytes) && Interlocked.Increment(ref _writes) % WritesBetweenCleanups == 1)
            files.KeepNewest(Folder, MostOnDisk);
    }
}
