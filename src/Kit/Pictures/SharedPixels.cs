using Avalonia;
using Avalonia.Media.Imaging;

namespace Kit;

/// <summary>
/// One picture in one size, decoded for its first user. After the last one it stays among the spare ones, until newer ones push it out.
/// The garbage collector does not know how large pixels are, and would free them far too late.
/// </summary>
sealed class SharedPixels(Func<Bitmap?> decode, long bytes)
{
    const int BytesAPixel = 4;
    const long MostSpareBytes = 6 * 1024 * 1024;

    /// <summary>Users come on the game's thread and go on the one that draws.</summary>
    static readonly Lock Gate = new();

    /// <summary>Decoded and without a user, the oldest first.</summary>
    static readonly List<SharedPixels> Spare = [];

    Task<Bitmap?>? _decoding;
    int _users;

    long Bytes => bytes;

    public static long BytesOf(Size size) => (long)(size.Width * size.Height) * BytesAPixel;

    public User Use()
    {
        lock (Gate)
        {
            if (_users++ == 0)
                Spare.Remove(this);
            _decoding ??= Task.Run(decode);
            return new(this, _decoding);
        }
    }

    static void FreeOldest()
    {
        var oldest = Spare[0];
        Spare.RemoveAt(0);
        oldest._decoding!.ContinueWith(decoded => decoded.Result?.Dispose(), TaskScheduler.Default);
        oldest._decoding = null;
    }

    void Release()
    {
        lock (Gate)
        {
            if (--_users > 0)
                return;
            Spare.Add(this);
            while (Spare.Sum(pixels => pixels.Bytes) > MostSpareBytes)
                FreeOldest();
        }
    }

    public sealed class User(SharedPixels shared, Task<Bitmap?> decoding) : IDisposable
    {
        bool _isDisposed;

        /// <summary>Waits until they are decoded.</summary>
        public Bitmap? Pixels => _isDisposed ? null : decoding.Result;

        public void Dispose()
        {
            if (!Interlocked.Exchange(ref _isDisposed, true))
                shared.Release();
        }
    }
}
